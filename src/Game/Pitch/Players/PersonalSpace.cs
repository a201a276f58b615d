using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Maths;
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

    private readonly Man[] men = new Man[22];

    public required ITeamGame Game { get; init; }
    public required Team[] Teams { get; init; }

    private struct Man
    {
        public SoccerPlayer Player;
        public Vector3 Place;
        public BodyPose? Body;
        /// <summary>Squared, to whoever stands nearest.</summary>
        public float Nearest;

        public void Notice(in Man other, float squared)
        {
            if (squared >= Nearest) return;
            Nearest = squared;
            if (Body != null) Body.Beside = other.Place;
        }

        public void Move(Vector3 by) => Player.Position = Place += by;
    }

    protected override void LateUpdate()
    {
        if (!Game.IsPlaying) return;
        Span<Man> here = Gather();
        for (int i = 0; i < here.Length; i++)
            for (int k = i + 1; k < here.Length; k++)
                KeepApart(ref here[i], ref here[k]);
    }

    private Span<Man> Gather()
    {
        int count = 0;
        foreach (Team team in Teams)
            foreach (SoccerPlayer? p in team.Players)
            {
                if (p is null or { IsDummy: true }) continue;
                BodyPose? body = p.Object.Get<Animator>()?.Body;
                if (body != null) body.Beside = null;
                men[count++] = new Man { Player = p, Place = p.Position, Body = body, Nearest = ArmLength * ArmLength };
            }
        return men.AsSpan(0, count);
    }

    private static void KeepApart(ref Man one, ref Man other)
    {
        Vector3 way = (other.Place - one.Place).Flat();
        float squared = way.LengthSquared();
        if (squared is >= LyingWidth * LyingWidth or < 1e-4f) return;
        one.Notice(other, squared);
        other.Notice(one, squared);
        AbstractController a = one.Player.Controller, b = other.Player.Controller;
        bool bothLie = a.IsOnTheGround && b.IsOnTheGround;
        (float width, float firmness) = bothLie ? (LyingWidth, LyingFirmness) : (Width, Firmness);
        if (squared >= width * width || (!bothLie && (a.IsSlideFull() || b.IsSlideFull()))) return;
        float distance = MathF.Sqrt(squared);
        Vector3 aside = way * ((width - distance) / distance * firmness / 2);
        one.Move(-aside);
        other.Move(aside);
    }
}
