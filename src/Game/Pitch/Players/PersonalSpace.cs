using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>Footballers are solid: who runs into somebody is turned aside, and both lose a step. Sliding legs pass below,
/// but two on the ground lie beside each other.</summary>
public sealed class PersonalSpace : Component
{
    private const float Width = 1.45f;
    /// <summary>Part of the overlap that is gone after one frame: a shoulder, not a wall.</summary>
    private const float Firmness = 0.55f;

    private const float LyingWidth = 2.8f, LyingFirmness = 0.15f;
    /// <summary>So near, each takes care of the other with his arms.</summary>
    private const float ArmLength = 2.4f;

    private readonly List<SoccerPlayer> players = new(22);
    private readonly List<Vector3> places = new(22);
    private readonly List<BodyPose?> bodies = new(22);
    /// <summary>Squared, to whoever is nearest.</summary>
    private readonly float[] nearest = new float[22];

    public required ITeamGame Game { get; init; }
    public required Team[] Teams { get; init; }

    protected override void LateUpdate()
    {
        if (!Game.IsPlaying) return;
        players.Clear();
        places.Clear();
        bodies.Clear();
        Array.Fill(nearest, ArmLength * ArmLength);
        foreach (Team team in Teams)
            foreach (SoccerPlayer? p in team.Players)
            {
                if (p is null or { IsDummy: true }) continue;
                players.Add(p);
                places.Add(p.Position);
                BodyPose? body = p.Object.Get<Animator>()?.Body;
                if (body != null) body.Beside = null;
                bodies.Add(body);
            }
        for (int i = 0; i < players.Count; i++)
            for (int k = i + 1; k < players.Count; k++)
            {
                float x = places[k].X - places[i].X, z = places[k].Z - places[i].Z, squared = x * x + z * z;
                if (squared is >= LyingWidth * LyingWidth or < 1e-4f) continue;
                Notice(i, k, squared);
                Notice(k, i, squared);
                AbstractController a = players[i].Controller, b = players[k].Controller;
                bool bothLie = a.IsOnTheGround && b.IsOnTheGround;
                (float width, float firmness) = bothLie ? (LyingWidth, LyingFirmness) : (Width, Firmness);
                if (squared >= width * width || (!bothLie && (a.IsSlideFull() || b.IsSlideFull()))) continue;
                float distance = MathF.Sqrt(squared);
                Vector3 aside = new Vector3(x, 0, z) * ((width - distance) / distance * firmness / 2);
                players[i].Position = places[i] -= aside;
                players[k].Position = places[k] += aside;
            }
    }

    private void Notice(int man, int other, float squared)
    {
        if (squared >= nearest[man]) return;
        nearest[man] = squared;
        if (bodies[man] is { } body) body.Beside = places[other];
    }
}
