using System.Globalization;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>What looks wrong about a goalkeeper while a shot on target comes, from the kick until the ball is past him or in his hands.</summary>
internal sealed class Keeping(MatchWatch match)
{
    // Metres.
    private const float Through = 0.2f; // from the ball's centre to his trunk: nearer, it seems to go through him
    private const float Moves = 0.25f; // a movement that everybody notices
    private const float AtHim = 0.6f; // from his nearest bone: he has turned the ball aside
    private const float Beyond = 1; // from his middle: a ball that passes nearer needs no dive
    // Degrees.
    private const float Turned = 115; // from his chest to the ball: he shows it his back
    private const float TurnedOver = 100; // round his own spine, in a dive
    private const float Aslant = 45; // from the shortest way to the ball's path to the line in which he dives
    private const float Above = 45; // from upright: he can't turn to a ball that is so high above him
    private const float Lying = 40; // from upright: his body shows where he dives
    // Seconds.
    private const float Longest = 2.5f, Afterwards = 0.5f;
    private const float AtOnce = 0.06f; // a shot that is past him so soon goes into an empty goal
    private const float Touched = 0.05f; // before and after a touch, ball and body belong together

    private const float Touch = 4; // units a second by which a touch changes the ball's way

    private static readonly Sightings Found = new();
    private static readonly List<string> shots = [], leaps = [];
    private static int goals;
    private static double played;

    private readonly Dives dives = new(Found, leaps);
    private Shot? shot;
    private bool hadOwner;
    private Vector3 pace;

    private sealed class Shot(Man keeper, double at)
    {
        public readonly Man Keeper = keeper;
        public readonly double At = at;
        public readonly Vector3 Place = keeper.Place;
        /// <summary>He is busy with another shot, so his body can't go with this one.</summary>
        public readonly bool IsDown = keeper.Player.Controller is { IsDownForMates: true };
        public readonly Vector3[] Limbs = [.. Keeping.Limbs.Select(keeper.Joint)];
        public readonly List<(double Time, (float Hands, float Trunk, float Others) Gap)> Gaps = [];
        public readonly List<double> Touches = [];
        public double? Passed, Dives;
        public float Off, Turn, MostTurned, LeastTurned, Moved, Aside, Overhead;
        /// <summary>Degrees, towards the shooter or, if negative, back towards his goal.</summary>
        public float Leans;
        public Vector3 Front = ChestOf(keeper), Ball;
        public bool IsSaved, IsIn;
        public string State = "";
    }

    private static readonly Bone[] Limbs = [Bone.HandL, Bone.HandR, Bone.FootL, Bone.FootR, Bone.ShinL, Bone.ShinR, Bone.Neck, Bone.Pelvis];

    public void Watch(Game game, double now, float dt)
    {
        match.LookAtAll();
        Ball ball = game.Ball;
        if (game.IsPlaying) played += dt;
        if (hadOwner && ball is { HasOwner: false, IsShot: true, PreviousOwner: SoccerPlayer shooter } && game.IsPlaying)
        {
            if (shot != null) Judge(shot);
            Man? keeper = match.Men.FirstOrDefault(m => m.Player.Type == FieldObjectType.Goalkeeper && m.Player.ParentTeam != shooter.ParentTeam);
            shot = keeper == null ? null : new Shot(keeper, now) { Ball = ball.SeenAt };
            pace = ball.Movement.Body.Velocity;
        }
        hadOwner = ball.HasOwner;
        foreach (Man man in match.Men)
            if (man.Player.Type == FieldObjectType.Goalkeeper) dives.Watch(man, game, now);
        if (shot == null) return;
        Follow(shot, ball, now);
        bool isDecided = shot.IsSaved || (ball.HasOwner && ball.Owner != shot.Keeper.Player);
        if (!isDecided && now - shot.At < Longest && (shot.Passed is not { } passed || now - passed < Afterwards)) return;
        Judge(shot);
        shot = null;
    }

    private static void LookAtBody(Shot s, Ball ball, double now)
    {
        Man keeper = s.Keeper;
        float unit = keeper.Animator.Body.Unit;
        Vector3 chest = keeper.Joint(Bone.Chest), front = ChestOf(keeper), spine = SpineOf(keeper), toBall = ball.SeenAt - chest;
        bool flies = keeper.Player.Controller is { IsDownForMates: true } || keeper.State == "catch_easy_jump";
        if (flies) s.Dives ??= now;
        float turn = Mathx.Angle(s.Front - spine * Vector3.Dot(s.Front, spine), front);
        if (flies && Mathx.Angle(spine, Vector3.UnitY) > Lying && now - (s.Passed ?? now) < 0.1) s.Turn += Vector3.Dot(Vector3.Cross(s.Front, front), spine) < 0 ? -turn : turn;
        (s.MostTurned, s.LeastTurned, s.Front) = (MathF.Max(s.MostTurned, s.Turn), MathF.Min(s.LeastTurned, s.Turn), front);
        if (s.Passed != null) return;
        s.State = keeper.State;
        if (toBall.Length() > 2 * unit && Mathx.Angle(toBall, Vector3.UnitY) > Above) s.Off = MathF.Max(s.Off, Mathx.Angle(front, toBall));
        for (int i = 0; i < Limbs.Length; i++) s.Moved = MathF.Max(s.Moved, (keeper.Joint(Limbs[i]) - s.Limbs[i]).Length() / unit);
        s.Overhead = MathF.Max(keeper.Joint(Bone.HandL).Y, keeper.Joint(Bone.HandR).Y) - keeper.Joint(Bone.Head).Y;
    }

    private void Follow(Shot s, Ball ball, double now)
    {
        Man keeper = s.Keeper;
        float unit = keeper.Animator.Body.Unit;
        Vector3 before = pace, from = s.Ball;
        (pace, s.Ball) = (ball.Movement.Body.Velocity, ball.SeenAt);
        if ((pace - before).Length() > Touch) s.Touches.Add(now);
        s.IsIn |= MathF.Abs(ball.Position.X) > PitchMeasures.HalfLength && MathF.Abs(ball.Position.Z) < PitchMeasures.GoalHalfWidth
            && ball.Position.Y < PitchMeasures.GoalHeight;
        bool isTurnedAside = ball.WasReflected && Flesh.ToBall(keeper.Animator, ball.SeenAt, withHands: true).Length() < AtHim;
        s.IsSaved |= s.Passed == null && (ball.Owner == keeper.Player || isTurnedAside);
        LookAtBody(s, ball, now);
        if (!s.IsSaved && !s.IsIn) s.Gaps.Add((now, Flesh.ToBall(keeper.Animator, from, ball.SeenAt)));
        if (s.Passed != null || Vector3.Dot(keeper.Player.Position - ball.Position, pace) > 0) return;
        s.Passed = now;
        Vector3 spine = SpineOf(keeper), along = before.Flat().Normalized();
        if (s.Dives != null && Mathx.Angle(spine, Vector3.UnitY) > Lying) s.Leans = MathF.Asin(Vector3.Dot(spine.Flat().Normalized(), -along)) * Mathx.Rad2Deg;
        s.Aside = (ball.Position - keeper.Player.Position).Flat().Length() / unit;
    }

    private static void Judge(Shot s)
    {
        if ((!s.IsIn && !s.IsSaved) || s.Passed - s.At < AtOnce) return;
        const float far = 9;
        (float Hands, float Trunk, float Others) none = (far, far, far);
        var faults = new List<string>();
        var untouched = s.Gaps.Where(g => !s.Touches.Exists(touch => Math.Abs(touch - g.Time) < Touched)).Select(g => g.Gap)
            .DefaultIfEmpty(none).ToList();
        float toHands = s.Gaps.Select(g => g.Gap.Hands).DefaultIfEmpty(far).Min(), near = untouched.Min(g => g.Trunk);
        float toBody = MathF.Min(near, untouched.Min(g => g.Others)), turned = s.MostTurned - s.LeastTurned;
        if (near < Through) faults.Add("goes through his trunk");
        if (s.Off > Turned && !s.IsDown) faults.Add("shows it his back");
        if (MathF.Abs(s.Leans) > Aslant && !s.IsDown) faults.Add(s.Leans > 0 ? "dives towards the shooter" : "dives back into his goal");
        if (turned > TurnedOver) faults.Add("turns over in the air");
        if (s.IsIn && toBody < toHands && !s.IsDown) faults.Add("it passes his body, not his hands");
        if (s.IsIn && s.Aside > Beyond)
        {
            if (s.Moved < Moves) faults.Add("stands still");
            else if (s.Dives == null) faults.Add(s.Overhead > 0 ? "lifts his arms on the spot" : "doesn't dive");
            else if (s.Dives > s.Passed) faults.Add("dives when it is past");
        }
        string outcome = s.IsIn ? "in" : "saved";
        if (s.IsIn) goals++;
        foreach (string fault in faults) Found.See($"{outcome}: {fault}", s.Keeper, s.Passed ?? s.At);
        shots.Add(string.Create(CultureInfo.InvariantCulture, $"{s.Keeper.Name}@{s.At:0.00} {(s.Passed ?? s.At) - s.At:0.00} s, "
            + $"passes {s.Aside:0.0} m aside, hands {toHands:0.00}, trunk {near:0.00}, body {toBody:0.00} m, back {s.Off:0}°, "
            + $"turns {turned:0}°, leans {s.Leans:0}°, moved {s.Moved:0.0} m, {outcome} in {s.State}: {string.Join(", ", faults)}"));
    }

    private static Vector3 SpineOf(Man man) => (man.Joint(Bone.Neck) - man.Joint(Bone.Pelvis)).Normalized();
    private static Vector3 ChestOf(Man man) => Vector3.Cross(SpineOf(man), man.Joint(Bone.UpperArmL) - man.Joint(Bone.UpperArmR)).Normalized();

    public static void Tell()
    {
        Console.WriteLine($"{shots.Count} shots on target, {goals} of them in");
        Found.Print(played);
        foreach (string one in shots.Concat(leaps)) Console.WriteLine(one);
    }
}
