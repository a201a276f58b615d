using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>How often a player near the ball is drawn sideways faster than he could step, so that he seems to jump.</summary>
internal sealed class Leaps(MatchWatch match)
{
    /// <summary>Frames of a moment; metres that everybody sees; and metres round the ball in which everybody looks.</summary>
    private const int Moment = 6;
    private const float Seen = 0.29f; // metres that everybody sees
    private const float AtTheBall = 12; // metres around the ball that viewers watch closely

    private static readonly Findings Found = new("centimetres");
    private static double inPlay;
    private static int count;

    private readonly Dictionary<Man, Track> tracks = [];

    private sealed class Track
    {
        public readonly Vector3[] Aside = new Vector3[Moment];
        public int Known;
        /// <summary>Counts each jump only once.</summary>
        public double Until;
    }

    public void Watch(Game game, double now, float dt)
    {
        match.LookAtAll();
        if (!game.IsPlaying)
        {
            tracks.Clear();
            return;
        }
        inPlay += dt;
        foreach (Man man in match.Men)
        {
            if (!tracks.TryGetValue(man, out Track? track)) track = tracks[man] = new Track();
            Vector3 aside = man.Animator.Body.Aside, before = track.Aside[track.Known % Moment];
            track.Aside[track.Known++ % Moment] = aside;
            float leap = (aside - before).Length() / Skeleton.UnitsPerMetre;
            if (leap < Seen || track.Known <= Moment || now < track.Until || !game.Camera.Sees(man.Player.Position)) continue;
            if ((man.Player.Position - game.Ball.Position).Flat().Length() > AtTheBall * Skeleton.UnitsPerMetre) continue;
            track.Until = now + Moment * dt;
            count++;
            Found.Note(man.State + (man.Player.IsPlayerControlled ? ", user" : ""), leap * 100, now, man.Name);
        }
    }

    public static void Tell()
    {
        Console.WriteLine($"{inPlay:0} s of play; drawn aside by more than {Seen} m within {Moment} frames: "
            + $"{count / inPlay * 60:0.0} times a minute");
        Found.Print();
    }
}
