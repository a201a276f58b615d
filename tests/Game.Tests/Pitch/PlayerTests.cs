/*
 * Checks the rules of ball and player on a RefereedPitch: passes, tackles, keepers' hands, own
 * goals, throw-ins, balls that go out, equality of players and set pieces. The constructor fetches
 * the ball and both teams and takes two steps, then each test adds the players it needs. Kicks,
 * throws and tackles come in two calls, one that starts the action and a Finish call that carries
 * it out, and the tests look at the state between or after them. Time passes only through Step or
 * Tick, and the referee's decisions are read from the Reports of the game.
 */
using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Physics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class PlayerTests
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so pitch, ball and teams are
    /// fresh and no report is left from another case.
    /// </summary>
    private readonly RefereedPitch pitch = new();
    private readonly Ball ball;
    private readonly Team home, away;

    public PlayerTests()
    {
        ball = pitch.Ball;
        (home, away) = (pitch.Game.Teams[0], pitch.Game.Teams[1]);
        pitch.Step(2);
    }

    [Fact]
    public void A_pass_leaves_at_its_release_and_books_the_passer_as_assister()
    {
        SoccerPlayer passer = pitch.AddPlayer(home, 8, new Vector3(0, 0.2f, 0)), mate = pitch.AddPlayer(home, 9, new Vector3(30, 0.2f, 0));
        passer.GiveBall(ball);
        passer.PassBall(mate, false, default);
        // The pass has only begun: the passer is locked and the mate is marked as receiver, but
        // the ball may not be caught until FinishPassing lets it go.
        Assert.Equal((true, PlayerState.Passing, true), (passer.IsLocked, passer.State, mate.IsPasee));
        Assert.False(ball.CanCatch(mate));
        passer.FinishPassing();
        Assert.Equal((false, PlayerState.Idle, false), (passer.IsLocked, passer.State, ball.HasOwner));
        Assert.Equal(30, ball.Target.X, 1.2f);
        pitch.Step(30);
        mate.GiveBall(ball);
        // The new owner takes the ball, yet the passer stays on record as the one before him. That
        // is what an assist is read from.
        Assert.Same(passer, ball.PreviousOwner);
        Assert.Same(ball, mate.Ball);
        Assert.Null(passer.Ball);
    }

    [Theory]
    [InlineData(1.99f, true)]
    [InlineData(2.01f, false)]
    public void A_standing_tackle_reaches_two_units(float distance, bool wins)
    {
        SoccerPlayer carrier = pitch.AddPlayer(home, 8, new Vector3(0, 0.2f, 0)), tackler = pitch.AddPlayer(away, 4, default);
        carrier.GiveBall(ball);
        for (int i = 0; i < 20; i++) carrier.Tick(1 / 60f); // the protection of a new carrier runs out
        // The distance is measured across the grass. The tackler is put at height 3, and at 1.99
        // units a height difference of 0.2 would already make the straight line longer than 2, so
        // height must not count.
        tackler.Position = ball.Position with { Y = 3 } + Vector3.UnitX * distance;
        tackler.SetTackleTarget(carrier);
        tackler.TacklePlayer(false);
        tackler.FinishTackling(false);
        Assert.Equal(wins, !carrier.HasBall);
        if (wins) Assert.Same(ball, tackler.Ball);
    }

    [Theory]
    [InlineData(90, false, false, true, "a shot inside his area goes into his hands")]
    [InlineData(90, true, true, false, "a pass of his own team stays at his feet")]
    [InlineData(90, true, false, true, "what a team-mate has only won in a duel is no pass")]
    [InlineData(50, false, false, false, "outside his area he may not use his hands")]
    public void A_keeper_catches_what_touches_his_hands(float x, bool fromMate, bool passed, bool hands, string why)
    {
        SoccerPlayer keeper = pitch.AddPlayer(away, 12, new Vector3(x, 0.2f, 0), solid: false);
        keeper.Type = FieldObjectType.Goalkeeper;
        SceneObject gloves = keeper.Object.AddChild("hands");
        gloves.Layer = Layers.GoalkeeperHands;
        gloves.Add(new Collider { Shape = new Shape.Box(new Vector3(1, 8, 4)), IsTrigger = true });
        pitch.Place(new Vector3(x - 20, 0, 0));
        // Who touched the ball last decides whether this is a team-mate's ball. A player is added
        // for that only if the side has no Brankar, and he stands 40 units aside, out of the line
        // of the shot.
        ball.PreviousOwner = (fromMate ? away : home).Brankar ?? pitch.AddPlayer(fromMate ? away : home, 7, new Vector3(0, 0.2f, 40));
        ball.SetIsPassed(passed);
        ball.SwipeShoot(Vector3.UnitX, 0.4f, 400, false);
        pitch.Step(40);
        // The keeper gets the ball in all four cases. Only the place where he holds it, hands or
        // feet, depends on the case.
        Assert.True(keeper.HasBall, why);
        Assert.True(keeper.BallInHands == hands, why);
        Assert.Empty(pitch.Game.Reports);
    }

    [Theory, InlineData(FieldObjectType.FieldPlayer, "own goal for Home"), InlineData(FieldObjectType.Goalkeeper, "goal for Home")]
    public void A_defender_can_score_an_own_goal_but_a_beaten_keeper_cannot(FieldObjectType type, string report)
    {
        SoccerPlayer defender = pitch.AddPlayer(away, 4, new Vector3(94, 0.2f, 0));
        defender.Type = type;
        pitch.Place(new Vector3(75, 0, 0.25f));
        // Without this collider the ball isn't picked up on its way, so that it bounces off the
        // defender's body.
        ball.ObtainCollider!.Enabled = false;
        ball.PreviousOwner = pitch.AddPlayer(home, 9, new Vector3(60, 0.2f, 40));
        ball.SwipeShoot(Vector3.UnitX, 0, 400, false);
        for (int i = 0; i < 60 && !ball.WasReflected; i++) pitch.Step();
        Assert.True(ball.WasReflected);
        // The touch alone makes him the previous owner, also when he is the keeper. The different
        // report must therefore come from his type.
        Assert.Same(defender, ball.PreviousOwner);
        // The rebound could go anywhere, so the ball is sent over the goal line by hand. The
        // record of who touched it last stays as it is.
        ball.Movement.Body.Velocity = new Vector3(40, 5, 0);
        ball.Position = new Vector3(97, 1, 3);
        pitch.Step(30);
        Assert.Equal([report], pitch.Game.Reports);
    }

    [Fact]
    public void After_a_throw_in_no_line_counts_until_the_ball_is_well_inside()
    {
        pitch.Place(new Vector3(0, 0, 60));
        ball.PassTo(new Vector3(0, 0, 80), 1, false, true, false);
        for (int i = 0; i < 120 && pitch.Game.Reports.Count == 0; i++) pitch.Step();
        Assert.Equal(["touch line"], pitch.Game.Reports);
        Assert.False(ball.canBeAut);

        SoccerPlayer thrower = pitch.AddPlayer(home, 3, new Vector3(0, 0.2f, 66));
        thrower.GiveBall(ball);
        thrower.ThrowBall(new Vector3(0, 0.2f, 40));
        Assert.False(thrower.CanBeTackled);
        thrower.FinishThrowing();
        // He stands beyond the touch line at z = 66, so the ball must cross it to come in. The
        // flag therefore stays down at the release and rises only on the way to z = 40.
        Assert.False(ball.canBeAut);
        pitch.Step(60);
        Assert.True(ball.canBeAut);
    }

    [Theory]
    [InlineData(0, 68, "touch line")]
    [InlineData(-103, 30, "behind Left")]
    public void A_ball_that_went_out_while_no_line_counted_is_reported_later(float x, float z, string report)
    {
        pitch.Place(new Vector3(x, 0, z));
        pitch.Step();
        ball.BlockAut(true);
        ball.ResetFlags(true);
        // The single step above may already have reported the ball. Clearing the list makes sure
        // that the one report expected below came after the flags were reset.
        pitch.Game.Reports.Clear();
        pitch.Step(150);
        Assert.Equal([report], pitch.Game.Reports);
    }

    [Fact]
    public void Side_and_shirt_tell_players_apart_not_the_object()
    {
        // These are two objects with the same team, shirt and position. Since the opponent shares
        // shirt and position too, only the side can tell him apart.
        SoccerPlayer one = pitch.AddPlayer(home, 7, default), same = pitch.AddPlayer(home, 7, default);
        SoccerPlayer other = pitch.AddPlayer(away, 7, default);
        Assert.True(one == same);
        Assert.False(one == other);
        Assert.False(one.Equals(null));
    }

    [Theory]
    [InlineData(GameState.Match, 0)]
    [InlineData(GameState.Corner, 1)]
    public void Shots_need_the_ball_but_set_pieces_only_the_whistle(GameState state, int kicks)
    {
        SoccerPlayer taker = pitch.AddPlayer(home, 10, new Vector3(97, 0.2f, -63));
        pitch.Place(new Vector3(99, 0, -64));
        (pitch.Game.State, pitch.Game.StandardSide) = (state, FieldSide.Right);
        // He was never given the ball, which just lies near him. In open play the call must
        // therefore do nothing, while at a corner it starts the kick.
        taker.ShootBall();
        Assert.Equal(kicks == 1, taker.IsLocked);
        taker.FinishShooting();
        Assert.Equal(kicks == 1, ball.IsMoving);
        // The corner is taken at (99, -64), so the target must lie further in, both from the goal
        // line and from the touch line.
        if (kicks == 1) Assert.True(ball.Target is { X: < 99, Z: > -60 }, $"the corner flies to {ball.Target}");
    }
}
