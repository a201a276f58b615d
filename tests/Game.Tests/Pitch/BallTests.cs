/*
 * Kicks a ball about a refereed pitch and compares what the game says with what the ball does:
 * where the marker lies, what the referee reports and what the goal predicts for its keeper. The
 * tests step the world themselves until the ball lands, leaves or lies still, and judge by its
 * position. Random kicks come from fixed seeds, so a shot named in a failure can be repeated. The
 * figures written to the output show how near a result is to its limit.
 */
using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;
using Corvane.Engine.Physics;
using Corvane.Engine.Scenes;
using Xunit.Abstractions;

namespace Corvane.Dravolin.Tests;

public class BallTests(ITestOutputHelper output)
{
    private sealed class Landing : Component
    {
        /// <summary>
        /// Null until the ball touches the ground. Only the first touch is kept, so later bounces
        /// don't move it, and the test clears it before each kick.
        /// </summary>
        public Vector3? Point;

        protected override void OnCollision(in Collision collision)
        {
            if (collision.Other.Object.Layer == Layers.Ground) Point ??= collision.Point;
        }
    }

    private static Vector3 Somewhere(RandomSource random) => new(random.Range(-70f, 70f), 0, random.Range(-45f, 45f));

    /// <summary>A ball squeezed between two boxes never quite comes to rest, and a level would wait for it for ever.</summary>
    [Fact]
    public void A_ball_that_trembles_on_the_spot_counts_as_still()
    {
        var pitch = new RefereedPitch();
        Ball ball = pitch.Ball;
        pitch.Place(new Vector3(20, 0, 0));
        ball.ShootTo(new Vector3(24, 0, 0), 0.1f);
        for (int i = 0; i < 600 && ball.IsMoving; i++)
        {
            // After 60 frames the velocity is overwritten with 2 units per second, back and forth.
            // The ball never slows down but moves only about 0.03 units a frame, so speed alone
            // can't tell that it is still.
            if (i > 60) ball.Object.Get<SphereBody>()!.Velocity = new Vector3(i % 2 == 0 ? 2 : -2, 0, 0);
            pitch.World.Step(1 / 60f);
        }
        Assert.False(ball.IsMoving);
    }

    [Theory]
    [InlineData("pass")]
    [InlineData("shot")]
    [InlineData("throw")]
    [InlineData("angle")]
    [InlineData("swipe")]
    public void Kicks_come_down_where_the_marker_says(string kind)
    {
        var pitch = new RefereedPitch();
        (Ball ball, RandomSource random) = (pitch.Ball, new RandomSource(3));
        var landing = ball.Object.Add(new Landing());
        float worst = 0;
        for (int i = 0; i < 200; i++)
        {
            Vector3 from = Somewhere(random) * 0.3f, target;
            // Draws again until the target is 8 to 60 units away. The start is scaled by 0.3,
            // which keeps it within 21 units of the centre along X and 13.5 along Z.
            do target = Somewhere(random); while (Vector3.Distance(from, target) is < 8 or > 60);
            pitch.Place(from);
            from = ball.Position;
            Vector3 way = target - from;
            switch (kind)
            {
                case "pass": ball.PassTo(target, random.Range(0.6f, 1), false, true, false); break;
                case "shot": ball.ShootTo(target, random.Range(0.1f, 0.5f)); break;
                case "throw": ball.PassTo(target, 1, true, true, false); break;
                // This kick takes angles and the swipe takes a direction, so neither is told the
                // target. That is why the landing is compared with ball.Target, the marker, and
                // not with the target drawn above.
                case "angle": ball.FreeKickShoot(new Vector2(random.Range(0, 360), random.Range(8, 22)), random.Value * 0.4f); break;
                case "swipe": ball.SwipeShoot(way.Flat().Normalized(), random.Range(0, 0.3f), 2000, false); break;
            }
            landing.Point = null;
            for (int k = 0; k < 400 && landing.Point == null; k++) pitch.Step();
            bool endsOutside = MathF.Abs(ball.Target.X) > PitchMeasures.HalfLength || MathF.Abs(ball.Target.Z) > PitchMeasures.HalfWidth;
            if (endsOutside) continue; // it hits the boards or the net first
            float off = Vector3.Distance(landing.Point!.Value.Flat(), ball.Target.Flat());
            // The error is a share of the distance: 0.6 units off after 30 is 2%, within the limit
            // of 3%.
            worst = MathF.Max(worst, off / Vector3.Distance(from.Flat(), ball.Target.Flat()));
        }
        output.WriteLine($"{kind}: at worst {worst:P2} of the distance");
        Assert.True(worst < 0.03f, $"{kind}: {worst:P1}");
    }

    [Fact]
    public void Every_shot_gets_one_right_report_and_none_leaves_the_goal_through_its_net()
    {
        var pitch = new RefereedPitch();
        (Ball ball, RandomSource random) = (pitch.Ball, new RandomSource(21));
        var counts = new SortedDictionary<string, int>();
        for (int i = 0; i < 5000; i++)
        {
            // Shots alternate between the ends. Even ones go towards positive X, where a goal
            // counts for Home, and their previous owner is the keeper of team 0.
            int end = i % 2 == 0 ? 1 : -1;
            pitch.Place(new Vector3(end * random.Range(60f, 97f), 0, random.Range(-40f, 40f)));
            ball.PreviousOwner = pitch.Game.Teams[end > 0 ? 0 : 1].Brankar;
            // At posts and bar, into the corners, wide, over and far aside.
            var aim = new Vector3(end * PitchMeasures.HalfLength, random.Range(0.3f, 9), random.Range(-14f, 14f));
            if (i % 10 == 0) aim.Z *= 6;
            Vector3 way = (aim - ball.Position).Flat().Normalized();
            // Has to precede the shot, since the direction passed to SwipeShoot is flat and
            // carries nothing of the height aimed at.
            ball.Movement.SetShotHeightLerpValues(aim.Y * 0.5f, aim.Y * 0.8f);
            ball.SwipeShoot(way, random.Value, random.Range(100f, 4000f), false);

            string right = WhereItLeaves(pitch, $"shot {i}") switch
            {
                "goal" => end > 0 ? "goal for Home" : "goal for Away",
                "behind" => end > 0 ? "behind Right" : "behind Left",
                var elsewhere => elsewhere,
            };
            // Joining the reports makes a second one visible: "goal for Home, goal for Home"
            // doesn't equal the expected text. A shot that stays in play must give an empty text
            // on both sides.
            string report = string.Join(", ", pitch.Game.Reports.Where(r => r != "stopped"));
            Assert.True(report == right, $"shot {i}: reported '{report}', was '{right}', ends at {ball.Position}");
            // Only for the tally, after the report has been checked: the ball was in the goal but
            // came to rest in front of the line.
            if (right.StartsWith("goal") && MathF.Abs(ball.Position.X) < PitchMeasures.HalfLength) right = "out again";
            counts[right] = counts.GetValueOrDefault(right) + 1;
        }
        output.WriteLine(string.Join("; ", counts));
    }

    /// <summary>
    /// Follows the ball until it lies still and says which line it crossed first, judged by its position alone. From inside a goal it must not get
    /// out through the net.
    /// </summary>
    private static string WhereItLeaves(RefereedPitch pitch, string shot)
    {
        // The whole ball has to be over, so its centre must pass the line by one radius.
        const float overLine = PitchMeasures.HalfLength + PitchMeasures.BallRadius, overTouch = PitchMeasures.HalfWidth + PitchMeasures.BallRadius;
        string left = "";
        for (int k = 0; k < 700 && pitch.Ball.IsMoving; k++)
        {
            pitch.World.Step(Clock.DefaultFixedStep);
            Vector3 p = pitch.Ball.Position;
            bool isBehind = MathF.Abs(p.X) > overLine;
            // The first crossing decides and is never overwritten. After a goal, later steps only
            // check that the ball, while behind the line, stays within the bounds of the net.
            if (left == "" && isBehind)
                left = MathF.Abs(p.Z) < PitchMeasures.GoalHalfWidth && p.Y < PitchMeasures.GoalHeight ? "goal" : "behind";
            else if (left == "" && MathF.Abs(p.Z) > overTouch) left = "touch line";
            else if (left == "goal" && isBehind)
                Assert.True(MathF.Abs(p.Z) < 10.7f && p.Y < 7.2f && MathF.Abs(p.X) < 104.6f, $"{shot} went through the net at {p}");
        }
        return left;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_goal_predicts_when_and_where_a_shot_passes_its_keeper(bool penalty)
    {
        var pitch = new RefereedPitch();
        (Ball ball, RandomSource random) = (pitch.Ball, new RandomSource(8));
        Branka goal = pitch.Stadium.Branka(1);
        goal.Brankar!.Position = goal.BrankarSpot;
        int right = 0;
        const int shots = 300;
        for (int i = 0; i < shots; i++)
        {
            pitch.Place(penalty ? pitch.Stadium.BallPenaltyPoint(1) : new Vector3(random.Range(50f, 80f), 0, random.Range(-20f, 20f)));
            Branka.Prediction said = default;
            // Listens for one kick only: subscribed just before it and removed right after, so
            // that no handler of an earlier shot is called again. Penalties are predicted from
            // angle and power, with the angle converted to degrees, other shots from the velocity.
            void Predict(Vector3 from, Vector3 velocity, float angle, float power) =>
                said = penalty ? goal.PredictTrajectoryByData(from, velocity, angle * Mathx.Rad2Deg, power) : goal.PredictTrajectory(from, velocity);
            PhysicsBallMovement.BallTrajectory += Predict;
            if (penalty) ball.PenaltyShoot(new Vector2(random.Range(-27f, 27f), random.Range(5f, 22f)), random.Range(0.4f, 1), left: false);
            else ball.ShootTo(new Vector3(99, 0.3f, random.Range(-12f, 12f)), random.Range(0.4f, 1));
            PhysicsBallMovement.BallTrajectory -= Predict;

            // A shot that only rolls in the end isn't predicted: the keeper runs for it.
            (float time, float nearest, float when) = (0, float.MaxValue, 0);
            // Finds the moment when the ball comes nearest to the predicted point, to compare both
            // distance and time. Without a prediction the loop is skipped, nearest keeps its
            // maximum and the two checks are left out.
            while (said.CezBranu && ball.IsMoving && ball.Position.X < PitchMeasures.HalfLength)
            {
                pitch.World.Step(Clock.DefaultFixedStep);
                time += Clock.DefaultFixedStep;
                if (Vector3.Distance(said.HitPos, ball.Position) is var away && away < nearest) (nearest, when) = (away, time);
            }
            if (nearest < float.MaxValue)
            {
                Assert.True(nearest < 1.2f, $"shot {i} passes {nearest} from {said.HitPos}");
                Assert.Equal(when, said.Time, 0.06f);
            }
            // Gives the ball another 60 steps to cross the line and be reported. A prediction is
            // right if goal and report agree, also when there is neither.
            pitch.Step(60);
            if (said.IsGoal == pitch.Game.Reports.Exists(r => r.StartsWith("goal", StringComparison.Ordinal))) right++;
        }
        output.WriteLine($"{right} of {shots} judged right");
        // At least 282 of the 300 must be right.
        Assert.InRange(right, shots * 0.94, shots); // the rest touches a post
    }
}
