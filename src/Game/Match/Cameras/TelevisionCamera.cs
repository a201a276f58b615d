using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>
/// Films open play from the main stand. It looks ahead of the ball, keeps the place where a pass will come down in the
/// picture, widens for long balls, and near a goal turns towards it. All of that follows from the ball's place without a
/// step: the three cameras of open play share one picture, and the change between them is not seen.
/// </summary>
public sealed class TelevisionCamera(TelevisionPicture picture) : VirtualCamera
{
    public override View Film(float dt)
    {
        View view = picture.Film(Time.Frame, dt);
        (Object.Position, Object.Rotation) = (view.Position, view.Rotation);
        return view;
    }
}

/// <summary>What television shows. Asked twice in a frame it says the same; after a while off the air it begins anew.</summary>
/// <param name="companion">Whom the user wants to see beside the ball: to whom he would pass, or his own man on the way to it.</param>
public sealed class TelevisionPicture(TargetGroup group, Func<SoccerPlayer?> companion)
{
    private const float Height = 27, Away = 40, Lens = 36;
    /// <summary>Where the near stand's roof ends.</summary>
    private const float RoofEdge = -84;
    /// <summary>With a long ball the picture follows and widens at once: both any faster, and together they jerk.</summary>
    private const float FollowTime = 0.38f, WidenTime = 0.55f;
    private const float LeadTime = 0.36f, ZoomTime = 0.7f, ZoomToNetTime = 0.4f, MateTime = 0.06f;
    /// <summary>A ball that comes so far in one frame was put there.</summary>
    private const float Jump = 3;
    /// <summary>What is comfortably seen to either side of the middle.</summary>
    private const float HalfSeen = 23;
    /// <summary>So far the picture moves towards whoever would get a pass.</summary>
    private const float MostToMate = 20;
    /// <summary>A wish that jumps, as with each kick, must not jerk the camera.</summary>
    private const float SoftStart = 0.1f;
    private const float Widest = 1.5f, BelowMiddle = 10;
    /// <summary>So near the camera comes when a shot flies, and when the ball lies in the net.</summary>
    private const float CloseUp = 0.48f, DramaTime = 0.4f, AwayTime = 0.25f;
    /// <summary>Seconds before the goal line from which a ball that would pass near the goal is a shot.</summary>
    private const float ShotFrom = 1.1f;
    /// <summary>Beyond it one would look at the stand.</summary>
    private const float MostX = 89;

    // The picture's middle is the ball and a lead. What it leads to changes in a moment, so the lead glides by itself.
    private Vector3 focus, focusVelocity, lead, leadVelocity, lastBall;
    private Vector3 mate, mateVelocity, lift, liftVelocity;
    private Vector3 zoom = Vector3.One, zoomVelocity, drama, dramaVelocity, away, awayVelocity;
    private Vector3 softLead;
    private float softWide;
    private long lastFrame = -2;
    private View view;

    public View Film(long frame, float dt)
    {
        if (frame == lastFrame) return view;
        bool begun = frame == lastFrame + 1;
        lastFrame = frame;
        Vector3 ball = Ball.Instance?.Position ?? group.Middle(default);
        Vector3 middle = group.Middle(ball);
        Vector3 moved = begun ? ball - lastBall : default;
        if (moved.LengthSquared() > Jump * Jump)
        {
            lead -= moved.Flat();
            moved = default;
        }
        Vector3 speed = dt > 0 ? moved / dt : default;
        lastBall = ball;

        // The nearer the goal, the more it belongs in the picture.
        float end = MathF.Sign(ball.X) * PitchMeasures.HalfLength, near = Smooth(Mathx.InverseLerp(30, 72, MathF.Abs(ball.X)));
        // Played back from there, it is over.
        bool playedBack = Ball.Instance is { HasOwner: false, IsMoving: true } played && MathF.Abs(played.Target.X) < MathF.Abs(ball.X) - 6;
        Glide(ref away, ref awayVelocity, new Vector3(playedBack ? 0.8f : 0), AwayTime, dt);
        near *= 1 - Mathx.Clamp01(away.X);
        Vector3 wish = middle.Flat();
        wish.X += Math.Clamp(speed.X * 0.45f, -9, 9) * (1 - near * 0.6f);
        wish.Z += Math.Clamp(speed.Z * 0.25f, -4, 4);
        Vector3 toMate = companion()?.Position - ball ?? default;
        Glide(ref mate, ref mateVelocity, toMate, MateTime, dt);
        wish += new Vector3(Math.Clamp(mate.X / 2, -MostToMate, MostToMate), 0, Math.Clamp(mate.Z / 3, -6, 6));
        wish.X = Mathx.Lerp(wish.X, (ball.X + end) / 2, near * 0.75f);
        wish.Z = Mathx.Lerp(wish.Z, ball.Z * 0.72f, near);

        float spread = MathF.Abs(ball.X - wish.X);
        if (Ball.Instance is { HasOwner: false, IsMoving: true } free)
        {
            Vector3 landing = free.Target;
            wish = Vector3.Lerp(wish, ((ball + landing) / 2).Flat(), 0.5f);
            spread = MathF.Max(spread, MathF.Abs(landing.X - ball.X) / 2 + 4);
        }
        if (companion() != null) wish = TakeIn(ball + mate, ball, wish, ref spread);
        // A shot: ball and goal, as large as both fit in, and then the net.
        Glide(ref drama, ref dramaVelocity, new Vector3(IsShot(ball, speed) ? 1 : 0), DramaTime, dt);
        float excited = Mathx.Clamp01(drama.X);
        var mouth = new Vector3(end, 0, ball.Z * 0.5f);
        wish = Vector3.Lerp(wish, ((ball + mouth) / 2).Flat(), excited);
        wish.X = Math.Clamp(wish.X, -MostX - 13 * excited, MostX + 13 * excited); // so near, no stand is seen
        wish.Z = Math.Clamp(wish.Z, -57, 50);
        // A ball in the net does not pull the picture into the stand.
        Vector3 anchor = ball.Flat() with { X = Math.Clamp(ball.X, -MostX, MostX) };
        // A high ball lifts the eyes, and already while it rises.
        float rise = MathF.Max(0, speed.Y), high = MathF.Max(0, ball.Y + 0.8f * rise * rise / (2 * -FootballMath.BallGravity.Y) - 7);
        float wide = Math.Clamp(MathF.Max(spread / HalfSeen, 1.12f + high / 70), 1.12f, Widest);

        wide = Mathx.Lerp(wide, Math.Clamp((MathF.Abs(ball.X - end) / 2 + 8) / HalfSeen, CloseUp, wide), excited);

        if (!begun)
        {
            (focus, focusVelocity, lead, leadVelocity) = (wish, default, wish - anchor, default);
            (lift, zoom, zoomVelocity, softLead, softWide) = (default, new Vector3(wide), default, lead, wide);
        }
        float soft = 1 - MathF.Exp(-dt / SoftStart);
        softLead = Vector3.Lerp(softLead, wish - anchor, soft);
        softWide = Mathx.Lerp(softWide, wide, soft);
        Glide(ref lead, ref leadVelocity, softLead, LeadTime, dt);
        Glide(ref focus, ref focusVelocity, anchor + lead, FollowTime, dt);
        Glide(ref lift, ref liftVelocity, new Vector3(0, 0.5f + high * 0.75f, 0), LeadTime, dt);
        Glide(ref zoom, ref zoomVelocity, new Vector3(softWide), softWide > zoom.X ? WidenTime : Mathx.Lerp(ZoomTime, ZoomToNetTime, excited), dt);

        // A few degrees towards the goal show its mouth instead of its post.
        float turn = MathF.Sign(focus.X) * 13 * Smooth(Mathx.InverseLerp(25, 80, MathF.Abs(focus.X)));
        Vector3 back = Vector3.Transform(new Vector3(0, Height, -Away) * zoom, Mathx.Turn(turn));
        Vector3 eye = focus + InFrontOfStand(back);
        return view = new View(eye, Mathx.LookRotation(focus + lift - eye), Lens);
    }

    /// <summary>
    /// Nobody plays from outside the picture: it widens for him, moves as far as the ball allows, and keeps him above its lower edge.
    /// </summary>
    private static Vector3 TakeIn(Vector3 man, Vector3 ball, Vector3 wish, ref float spread)
    {
        const float most = Widest * HalfSeen;
        float way = MathF.Sign(man.X - wish.X), missing = MathF.Max(0, MathF.Abs(man.X - wish.X) - most);
        float room = MathF.Max(0, most + way * (ball.X - wish.X)); // before the ball leaves it on the other side
        wish.X += way * MathF.Min(missing, room);
        spread = MathF.Max(spread, MathF.Abs(man.X - wish.X) + 5);
        return wish with { Z = MathF.Min(wish.Z, man.Z + BelowMiddle) };
    }

    private static bool IsShot(Vector3 ball, Vector3 speed)
    {
        if (MathF.Abs(ball.X) > PitchMeasures.HalfLength) return MathF.Abs(ball.Z) < PitchMeasures.GoalHalfWidth && ball.Y < PitchMeasures.GoalHeight;
        if (Ball.Instance is not { HasOwner: false, IsPassed: false }) return false;
        float time = speed.X == 0 ? -1 : (MathF.Sign(speed.X) * PitchMeasures.HalfLength - ball.X) / speed.X;
        return time is > 0 and < ShotFrom && MathF.Abs(ball.Z + speed.Z * time) < 2 * PitchMeasures.GoalHalfWidth;
    }

    /// <summary>Over the near touch line the camera climbs instead of backing into the seats.</summary>
    private Vector3 InFrontOfStand(Vector3 back)
    {
        const float Rounding = 24; // a limit met head-on would jerk
        float limit = RoofEdge - focus.Z, meet = MathF.Max(Rounding - MathF.Abs(back.Z - limit), 0);
        float z = MathF.Max(back.Z, limit) + meet * meet / (4 * Rounding);
        return new Vector3(back.X, MathF.Sqrt(back.Y * back.Y + back.Z * back.Z - z * z), z);
    }

    /// <summary>A critically damped spring. Unlike a clamped one it never stops dead when its target turns round.</summary>
    private static void Glide(ref Vector3 at, ref Vector3 velocity, Vector3 to, float time, float dt)
    {
        float pull = 2 / time;
        velocity += ((to - at) * pull - velocity * 2) * (pull * dt);
        at += velocity * dt;
    }

    private static float Smooth(float t) => t * t * (3 - 2 * t);
}
