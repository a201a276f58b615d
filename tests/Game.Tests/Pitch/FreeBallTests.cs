using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Tests;

/// <summary>A loose ball belongs to the user's player if he can get there first.</summary>
public class FreeBallTests
{
    [Theory]
    [InlineData(12, 3.5f, true), InlineData(12, -3.5f, true), InlineData(12, 9, false), InlineData(-6, 1, false)]
    public void Steering_roughly_at_the_ball_takes_it(float ahead, float aside, bool takesIt)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        player.SetPosition(Vector3.Zero, true);
        player.SetAngle(90);
        pitch.PlaceBall(new Vector3(ahead, 0, aside));
        pitch.World.Input.SetKey(Key.Right, true);
        pitch.World.Input.SetKey(Key.J, true);
        Assert.Equal(takesIt, pitch.RunUntil(() => player.HasBall, 2));
    }

    /// <summary>Whichever key is held, the player takes the ball first.</summary>
    [Theory]
    [InlineData(null), InlineData(Key.Left), InlineData(Key.Right)]
    public void A_player_takes_a_ball_that_lies_beside_him(Key? held)
    {
        PlayedMatch match = Alone(out SoccerPlayer mine);
        if (held is { } key) match.World.Input.SetKey(key, true);
        match.Run(0.2f);
        Put(match, mine.Position + new Vector3(2.5f, 0, 2.5f));
        Assert.True(match.RunUntil(() => mine.HasBall, 1), $"{match}, he is at {mine.Position}");
    }

    /// <summary>Holding tackle asks for the ball, even while it is still in the air.</summary>
    [Fact]
    public void Holding_tackle_steps_under_the_opponents_long_ball()
    {
        PlayedMatch match = Alone(out SoccerPlayer mine);
        SoccerPlayer rival = match.Theirs.Players[5]!;
        match.GiveBall(rival);
        Vector3 place = mine.Position + new Vector3(5, 0, 5);
        match.World.Input.SetKey(Key.L, true);
        rival.PassBall(place, lifted: true);
        match.Until("the pass", () => !match.Ball.HasOwner, 2);
        Assert.True(match.RunUntil(() => mine.HasBall, 4), $"{match}, he is at {mine.Position}");
    }

    /// <summary>He meets the ball on its way, sprints if that helps, and doesn't run along beside it, whoever has touched it last.</summary>
    [Theory]
    [InlineData(false, 10), InlineData(true, 10), InlineData(false, 16), InlineData(true, 16)]
    public void Holding_tackle_runs_to_where_a_rolling_ball_can_be_had(bool isOurs, float pace)
    {
        PlayedMatch match = Alone(out SoccerPlayer mine);
        match.GiveBall(isOurs ? match.Mine.Players[3]! : match.Theirs.Players[5]!);
        match.Ball.Owner!.GiveBall(null);
        Put(match, mine.Position + new Vector3(-12, 0, 9));
        match.Ball.Movement.Body.Velocity = new Vector3(pace, 0, 0);
        match.World.Input.SetKey(Key.L, true);
        Assert.True(match.RunUntil(() => mine.HasBall, 2), $"{match}, he is at {mine.Position}, the ball at {match.Ball.Position}");
    }

    /// <summary>The receiver stands right behind the user's player, whose leg gets to the ball first.</summary>
    [Theory]
    [InlineData(1.6f), InlineData(2.4f)]
    public void No_pass_rolls_past_the_users_feet_to_the_opponent_beside_him(float away)
    {
        PlayedMatch match = Alone(out SoccerPlayer mine);
        (SoccerPlayer passer, SoccerPlayer rival) = (match.Theirs.Players[5]!, match.Theirs.Players[6]!);
        passer.SetPosition(new Vector3(away, 0, -18), true);
        match.GiveBall(passer);
        match.World.Input.SetKey(Key.L, true);
        passer.PassBall(new Vector3(away, 0, 4), lifted: false);
        match.Until("the pass", () => !match.Ball.HasOwner, 2);
        match.RunUntil(() => match.Ball.HasOwner, 2, () =>
        {
            mine.SetPosition(Vector3.Zero, true);
            rival.SetPosition(new Vector3(away + 0.6f, 0, 1), true);
        });
        Assert.True(mine.HasBall, $"{match}, the ball is at {match.Ball.Position}");
    }

    /// <summary>
    /// After a tackle a player has to wait a second before he can win the ball back, unless it lies at his feet and nobody comes for it.
    /// </summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_tackled_player_soon_takes_back_a_ball_that_nobody_wants(bool isWanted)
    {
        PlayedMatch match = Alone(out SoccerPlayer mine);
        SoccerPlayer rival = match.Theirs.Players[5]!;
        match.GiveBall(mine);
        match.Run(0.4f);
        mine.SetIsTackled();
        mine.GiveBall(null);
        mine.Controller.Stagger(slide: false);
        Put(match, mine.Position + mine.Object.Forward * 2);
        double from = match.World.Time.Now, took = 0;
        match.RunUntil(() => mine.HasBall, 2, () =>
        {
            if (isWanted) rival.SetPosition(match.Ball.Position + new Vector3(0, 0, 2.2f), true);
            if (!mine.HasBall) took = match.World.Time.Now - from;
        });
        Assert.InRange(took, isWanted ? 0.95 : 0.5, isWanted ? 2.1 : 0.94);
    }

    /// <summary>Opponents in lessons have no AI, so one who gets a high pass keeps it instead of heading it on to nobody.</summary>
    [Fact]
    public void An_opponent_in_a_lesson_keeps_a_pass_to_his_head()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer passer = pitch.ControlledPlayer!, rival = pitch.Away.Players[2]!;
        passer.GiveBall(pitch.Ball);
        passer.GiveBall(null);
        pitch.Ball.SetIsPassed(true);
        pitch.Ball.Position = rival.Position + new Vector3(0, 3.3f, 0);
        rival.GiveBall(pitch.Ball);
        Assert.True(rival.HasBall);
    }

    private static PlayedMatch Alone(out SoccerPlayer mine)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer user = mine = match.Game.ControlledPlayer!;
        match.Ball.Owner?.GiveBall(null);
        foreach (SoccerPlayer? other in match.Mine.Players.Concat(match.Theirs.Players))
            if (other != user && other!.Type == FieldObjectType.FieldPlayer) other.SetPosition(new Vector3(60, 0, other.Position.Z), true);
        user.SetPosition(Vector3.Zero, true);
        return match;
    }

    private static void Put(PlayedMatch match, Vector3 place)
    {
        match.Ball.Stop();
        match.Ball.SetPosition(place with { Y = PitchMeasures.BallRadius }, true);
    }
}
