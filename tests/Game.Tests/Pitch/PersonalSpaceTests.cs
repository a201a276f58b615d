/*
 * Checks how PersonalSpace keeps two players apart, both where they stand in the game and where
 * their bodies are drawn. The tests share no state: they create a TrainingPitch, add a
 * PersonalSpace that knows both teams, put two players in place and run the pitch, most often with
 * a callback that samples them frame by frame. Several callbacks also set the positions again, so
 * that the game holds the men close and only the drawing can part them. The drawn place is read
 * from the pelvis joint, the place in the game from Position.
 */
using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Animation;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

public class PersonalSpaceTests
{
    [Theory]
    [InlineData(0, false), InlineData(90, false), InlineData(200, false), InlineData(90, true)]
    public void Men_who_run_at_each_other_pass_without_touching_and_arrive(float yaw, bool mates)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        pitch.Home.Object.Add(new PersonalSpace { Game = pitch, Teams = [pitch.Home, pitch.Away] });
        SoccerPlayer one = pitch.Home.Players[2]!, other = (mates ? pitch.Home : pitch.Away).Players[3]!;
        // Half of the path. One starts at -way and the other at way, 24 units apart, and they swap
        // places, so their straight lines lead right through each other at the centre.
        Vector3 way = Mathx.Direction(yaw) * 12;
        one.SetPosition(-way, true);
        other.SetPosition(way, true);
        one.Controller.MovePlayerTo(way, false, isDirection: false);
        other.Controller.MovePlayerTo(-way, false, isDirection: false);
        float nearest = float.MaxValue;
        pitch.Run(4, () => nearest = MathF.Min(nearest, Vector3.Distance(one.Position, other.Position)));
        // The lower bound is the room they must leave each other. The upper one proves that they
        // met at all: had both stayed where they started, nearest would be 24.
        Assert.InRange(nearest, 2.2f, 10);
        Assert.True(Vector3.Distance(one.Position, way) < 2.5f, $"he stands at {one.Position}");
        Assert.True(Vector3.Distance(other.Position, -way) < 2.5f, $"the other stands at {other.Position}");
    }

    /// <summary>Otherwise both would keep their distance, and the ball would lie between them for ever.</summary>
    [Theory]
    [InlineData(0), InlineData(35), InlineData(60), InlineData(90)]
    public void One_of_two_opponents_takes_a_ball_that_lies_between_them(float yaw)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        pitch.Home.Object.Add(new PersonalSpace { Game = pitch, Teams = [pitch.Home, pitch.Away] });
        SoccerPlayer one = pitch.Home.Players[2]!, other = pitch.Away.Players[3]!;
        // The ball lies at the centre, 1.55 units from either man, so neither has an advantage and
        // they start 3.1 units apart.
        Vector3 way = Mathx.Direction(yaw) * 1.55f;
        pitch.Ball.LieAt(new Vector3(0, 0.25f, 0));
        one.SetPosition(-way, true);
        other.SetPosition(way, true);
        Assert.True(pitch.RunUntil(() => pitch.Ball.HasOwner, 4, () =>
        {
            // Both are sent to the ball again in each frame, so neither can settle the duel by
            // losing interest in it.
            one.SetFocusTarget(pitch.Ball, indicators: false);
            other.SetFocusTarget(pitch.Ball, indicators: false);
        }), $"they stand at {one.Position:0.0} and {other.Position:0.0}");
    }

    /// <summary>
    /// The camera looks along the z axis, so one would cover the other. The player with the ball moves aside by half a body at most.
    /// </summary>
    [Fact]
    public void A_player_right_behind_the_carrier_is_drawn_beside_him()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        pitch.Home.Object.Add(new PersonalSpace { Game = pitch, Teams = [pitch.Home, pitch.Away] });
        SoccerPlayer carrier = pitch.Home.Players[2]!, other = pitch.Away.Players[3]!;
        carrier.SetPosition(default, true);
        carrier.GiveBall(pitch.Ball);
        pitch.Run(1, () =>
        {
            // Both are put back in each frame, so nothing can part them in the game and the gap
            // measured below comes from the drawing.
            carrier.SetPosition(default, true);
            other.SetPosition(new Vector3(0.1f, 0, 2.6f), true);
            (_, _) = (Seen(carrier), Seen(other));
        });
        Assert.InRange(Seen(carrier), -1.2f, 0.4f);
        // In the game they are 0.1 apart along x. Drawn, the other must be at least 1 further to
        // the positive side.
        Assert.InRange(Seen(other) - Seen(carrier), 1, 2.8f * PitchMeasures.Stature);
        // The last argument is a tolerance: his place in the game may differ by 0.2 at most,
        // because being drawn aside must not move him there.
        Assert.Equal(0.1f, other.Position.X, 0.2f);

        static float Seen(SoccerPlayer man) => man.Object.ToWorld(man.Object.Get<Animator>()!.Body.Joint(Bone.Pelvis)).X;
    }

    /// <summary>However close the game puts them, and while they lean, lunge or slide.</summary>
    [Theory]
    [InlineData(0, false), InlineData(90, false), InlineData(45, true)]
    public void No_two_bodies_are_drawn_in_one_place(float yaw, bool tackles)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        pitch.Home.Object.Add(new PersonalSpace { Game = pitch, Teams = [pitch.Home, pitch.Away] });
        SoccerPlayer carrier = pitch.Home.Players[2]!, other = pitch.Away.Players[3]!;
        carrier.SetPosition(default, true);
        carrier.GiveBall(pitch.Ball);
        float nearest = float.MaxValue, seconds = 0;
        pitch.Run(1.2f, () =>
        {
            carrier.SetPosition(default, true);
            other.SetPosition(Mathx.Direction(yaw) * 1.2f, true);
            // The time is added only in the next line, so it is 0 in the first frame alone and the
            // tackle starts just once.
            if (tackles && seconds == 0) other.Controller.TackleAnim(false);
            // The first 0.4 seconds don't count. They leave the bodies time to part, since the
            // game holds the two only 1.2 units from each other.
            if ((seconds += pitch.World.Time.DeltaTime) > 0.4f) nearest = MathF.Min(nearest, (Hips(carrier) - Hips(other)).Flat().Length());
        });
        Assert.InRange(nearest, 0.9f * PitchMeasures.Stature, 3 * PitchMeasures.Stature);
    }

    /// <summary>He crosses the view at full speed, so that each is suddenly drawn on the other side.</summary>
    [Theory]
    [InlineData(1), InlineData(-1)]
    public void Two_who_change_sides_are_not_drawn_through_each_other(int side)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        pitch.Home.Object.Add(new PersonalSpace { Game = pitch, Teams = [pitch.Home, pitch.Away] });
        SoccerPlayer one = pitch.Home.Players[2]!, other = pitch.Away.Players[3]!;
        // He is at the first point after 0.6 seconds and at the second after 1.3, about 9.6 units
        // in 0.7 seconds. A fifth of the way along he crosses x = 0 at z = 2.8, where the sides
        // change. His line comes as near as 2.2 units to the man at the centre.
        Vector3 from = new(1.5f * side, 0, 4), to = new(-6 * side, 0, -2);
        float nearest = float.MaxValue, seconds = 0;
        pitch.Run(1.5f, () =>
        {
            seconds += pitch.World.Time.DeltaTime;
            one.SetPosition(default, true);
            other.SetPosition(Vector3.Lerp(from, to, Mathx.InverseLerp(0.6f, 1.3f, seconds)), true);
            nearest = MathF.Min(nearest, (Hips(one) - Hips(other)).Flat().Length());
        });
        Assert.InRange(nearest, 0.9f * PitchMeasures.Stature, 3 * PitchMeasures.Stature);
    }

    /// <summary>A slide takes whoever stands in its way off balance, also if it only grazes his foot.</summary>
    [Theory]
    [InlineData(1.6f, true), InlineData(5, false)]
    public void Who_is_met_by_a_slide_stumbles(float beside, bool stumbles)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        pitch.Home.Object.Add(new PersonalSpace { Game = pitch, Teams = [pitch.Home, pitch.Away] });
        SoccerPlayer stands = pitch.Home.Players[2]!, slides = pitch.Away.Players[3]!;
        stands.SetPosition(default, true);
        slides.SetPosition(new Vector3(beside, 0, -6), true);
        // With the same yaw for both, the slide runs along the z axis from -6 and passes the
        // standing man at the distance given by beside.
        slides.Object.Yaw = stands.Object.Yaw = 0;
        slides.Controller.TackleAnim(true);
        bool isShaken = false;
        // The flag is collected over the frames, as the stumble may be over before the run ends.
        pitch.Run(1, () => isShaken |= stands.Body!.IsShaken);
        Assert.Equal(stumbles, isShaken);
    }

    /// <summary>
    /// World position of the pelvis, which follows the pose and the drawing, whereas Position
    /// wouldn't show a lean or a shift. The player's object needs an Animator.
    /// </summary>
    private static Vector3 Hips(SoccerPlayer man) => man.Object.ToWorld(man.Object.Get<Animator>()!.Body.Joint(Bone.Pelvis));
}
