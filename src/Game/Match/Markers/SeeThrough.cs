using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>
/// Whoever stands before the ball, or before a mate whom the user steers, turns to glass for that moment: one plays with what is behind
/// him. Nothing here changes a match.
/// </summary>
/// <param name="selector">While it shows the user's man, play is on.</param>
public sealed class SeeThrough(Ball ball, PlayerSelector selector) : Component
{
    /// <summary>So clear he gets; the seconds until then, and back: he does not flicker when the ball is lost again at once.</summary>
    private const float Clearest = 0.5f, Turns = 0.1f, TurnsBack = 0.18f;
    /// <summary>Half of a man's breadth with his arms, and how tall he is. For a ball he turns a little before it is behind him.</summary>
    private const float HalfWide = 0.75f, Tall = 3.5f, ForBall = 1;
    /// <summary>Heights at which his legs end: between them one sees a ball, and who is about to get it stays.</summary>
    private const float Knees = 0.9f, Hips = 1.5f;
    /// <summary>Shares of the ball or the user's man: less nobody misses, and with more hidden one looks for him.</summary>
    private const float Hardly = 0.35f, Mostly = 0.7f;
    /// <summary>From so much farther into the picture something is behind him.</summary>
    private const float Behind = 0.3f;
    /// <summary>
    /// Where a man can hide anything at all: so far across the picture and into it from where the game has him, wherever he is drawn.
    /// </summary>
    private const float Beside = 5, Deep = 15;

    protected override void FollowPicture()
    {
        if (World.Stage.Camera is not { } camera || Time.DeltaTime <= 0) return;
        BallOwner? steered = selector.Marked;
        FigureRenderer? his = steered?.Object.Get<FigureRenderer>();
        Vector3? seen = selector.IsShown ? ball.Object.Find("picture")?.Position : null; // it is drawn before legs beside it
        IReadOnlyList<Renderer> all = World.Stage.Renderers;
        for (int i = 0; i < all.Count; i++)
        {
            if (all[i] is not FigureRenderer man) continue;
            float hides = 0;
            // Who has the ball shows it beside him.
            if (man != his && man.Object.Get<BallOwner>() is { HasBall: false } player)
            {
                Vector3 eye = camera.Object.Position;
                if (seen is { } place && MayHide(eye, player, place)) hides = new Sight(eye, man).HidesBall(place);
                // Opponents stay: one must see whom one tackles.
                if (his != null && player.ParentTeam == steered!.ParentTeam && MayHide(eye, player, steered.Position))
                    hides = MathF.Max(hides, new Sight(eye, man).Hides(his));
            }
            float wanted = Clearest * Mathx.InverseLerp(Hardly, Mostly, hides);
            float seconds = wanted > man.Glassy ? Turns : TurnsBack;
            man.Glassy = Mathx.MoveTowards(man.Glassy, wanted, Time.DeltaTime * Clearest / seconds);
        }
    }

    /// <remarks>PERF: how somebody stands is costly to know, and nearly everybody is far from what he might hide.</remarks>
    private static bool MayHide(Vector3 eye, BallOwner man, Vector3 place)
    {
        Vector3 into = (place - eye).Flat().Normalized(), way = (place - man.Position).Flat();
        return MathF.Abs(Vector3.Dot(way, Vector3.Cross(Vector3.UnitY, into))) < Beside && Vector3.Dot(way, into) is > -Beside and < Deep;
    }

    /// <summary>Past one man.</summary>
    private readonly struct Sight(Vector3 eye, FigureRenderer man)
    {
        private readonly Vector3 feet = man.Feet, into = (man.Feet - eye).Flat().Normalized();
        /// <summary>The eye looks down by so much for each unit of the way.</summary>
        private readonly float falls = (eye.Y - man.Feet.Y) / MathF.Max(1, (man.Feet - eye).Flat().Length());

        public float HidesBall(Vector3 ball)
        {
            (float deep, float aside, float height) = Find(ball);
            return deep > Behind && height < Tall ? Mathx.Clamp01(1 - aside / ForBall) * Mathx.InverseLerp(Knees, Hips, height) : 0;
        }

        /// <summary>How much of another man.</summary>
        public float Hides(FigureRenderer other)
        {
            (float deep, float aside, float height) = Find(other.Feet + FigureRenderer.Towards(eye, other.Feet, other.Nearer).Flat());
            return deep > Behind ? Mathx.Clamp01(1 - height / Tall) * Mathx.Clamp01(1 - aside / (2 * HalfWide)) : 0;
        }

        /// <summary>So much farther into the picture, so far aside, and at what height of the man the eye looks past him to it.</summary>
        private (float Deep, float Aside, float Height) Find(Vector3 place)
        {
            Vector3 way = place - feet;
            float deep = Vector3.Dot(way, into);
            return (deep, MathF.Abs(Vector3.Dot(way, Vector3.Cross(Vector3.UnitY, into))), way.Y + deep * falls);
        }
    }
}
