using System.Numerics;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

/// <summary>Which player the user controls.</summary>
public class SwitchingTests
{
    [Theory]
    [InlineData(false), InlineData(true)]
    public void The_switch_key_gives_the_player_in_the_carriers_way(bool passes)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer chaser = pitch.Home.Players[2]!, defender = pitch.Home.Players[3]!, carrier = pitch.Away.Players[1]!;
        foreach ((SoccerPlayer man, float x) in new[] { (pitch.ControlledPlayer!, 20f), (chaser, 5), (defender, passes ? -30 : -7), (carrier, 0) })
            man.SetPosition(new Vector3(x, 0, x / 2), true);
        carrier.GiveBall(pitch.Ball);
        if (passes)
        {
            carrier.PassBall(new Vector3(-35, 0, 0));
            Assert.True(pitch.RunUntil(() => !pitch.Ball.HasOwner, 1));
        }
        Assert.Equal(defender, Switch());
        if (passes) return;
        Assert.Equal(chaser, Switch());
        Assert.Equal(defender, Switch());

        SoccerPlayer? Switch()
        {
            pitch.World.Input.SetKey(Key.K, true);
            pitch.Run(0.1f);
            pitch.World.Input.SetKey(Key.K, false);
            pitch.Run(0.1f);
            return pitch.ControlledPlayer;
        }
    }

    /// <summary>The carrier has just run past a team-mate who still stands there. The user looks at him, not at one who waits farther away.</summary>
    [Fact]
    public void The_switch_key_gives_the_player_next_to_the_ball()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(2);
        SoccerPlayer carrier = match.Theirs.Players[7]!, me = match.Game.ControlledPlayer!;
        SoccerPlayer[] mates = [.. match.Mine.Players.Skip(1).OfType<SoccerPlayer>().Where(p => p != me)];
        Vector3 ahead = Vector3.UnitX * match.Theirs.FieldSide.Attack();
        match.GiveBall(carrier);
        match.RunUntil(() => false, 0.6f, Stay);
        mates[0].Controller.LoseDuel();
        match.World.Input.SetKey(Key.K, true);
        match.RunUntil(() => false, 0.05f, Stay);
        Assert.True(mates[0] == match.Game.ControlledPlayer, $"{match}: he gets {Array.IndexOf(mates, match.Game.ControlledPlayer)}");

        void Stay()
        {
            carrier.Lock(true);
            carrier.SetPosition(Vector3.Zero, true);
            carrier.SetAngle(90 * ahead.X);
            me.SetPosition(ahead - new Vector3(0, 0, 4), true);
            mates[0].SetPosition(ahead + new Vector3(0, 0, 4), true);
            mates[1].SetPosition(11 * ahead, true);
            mates[2..].LineUpAt(-70 * ahead.X);
        }
    }

    /// <summary>Even if he already has the best player, and all others would be too late. Then he gets the first one again.</summary>
    [Theory]
    [InlineData(-25), InlineData(60)]
    public void The_switch_key_always_gives_another_player(float other)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer mine = pitch.ControlledPlayer!, carrier = pitch.Away.Players[1]!;
        foreach ((SoccerPlayer man, float x) in new[] { (mine, 5f), (pitch.Home.Players[2]!, 65), (pitch.Home.Players[3]!, other), (carrier, 0) })
            man.SetPosition(new Vector3(x, 0, x / 2), true);
        carrier.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        pitch.World.Strike(Key.K);
        Assert.Equal(pitch.Home.Players[3], pitch.ControlledPlayer);
        pitch.World.Strike(Key.K);
        Assert.Equal(mine, pitch.ControlledPlayer);
    }

    /// <summary>A press gives the one who gets there first, and further presses never give a third one.</summary>
    [Fact]
    public void A_free_ball_between_two_players_switches_only_between_them()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer mine = pitch.ControlledPlayer!, mate = pitch.Home.Players[2]!, third = pitch.Home.Players[3]!;
        pitch.Away.Players.LineUpAt(80);
        foreach ((SoccerPlayer man, float x) in new[] { (mine, 20f), (mate, -7), (third, 45) }) man.SetPosition(new Vector3(x, 0, 0), true);
        pitch.PlaceBall(default);
        pitch.World.Strike(Key.K);
        Assert.Equal(mate, pitch.ControlledPlayer);
        mate.SetPosition(new Vector3(-7, 0, 0), true);
        pitch.World.Strike(Key.K);
        Assert.Equal(mine, pitch.ControlledPlayer);
    }

    /// <summary>A press still means the other one of the two, not one who waits farther back.</summary>
    [Theory, InlineData(2), InlineData(4)]
    public void The_same_holds_when_an_opponent_reaches_the_ball_first(float theirs)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer mine = pitch.ControlledPlayer!, mate = pitch.Home.Players[2]!, third = pitch.Home.Players[3]!;
        pitch.Away.Players.LineUpAt(80);
        foreach ((SoccerPlayer man, Vector3 place) in new[] { (mine, new Vector3(9, 0, 0)), (mate, new(7, 0, 8)), (third, new(-25, 0, 0)) })
            man.SetPosition(place, true);
        pitch.Away.Players[1]!.SetPosition(new Vector3(0, 0, theirs), true);
        pitch.PlaceBall(default);
        pitch.World.Strike(Key.K);
        Assert.Equal(mate, pitch.ControlledPlayer);
    }

    /// <summary>The user watches the ball and means the player whom he sees there, even if another one waits between it and the goal.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void The_switch_key_gives_the_player_where_the_opponents_pass_goes(bool lifted)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer near = pitch.Home.Players[2]!, deep = pitch.Home.Players[3]!, passer = pitch.Away.Players[1]!, receiver = pitch.Away.Players[2]!;
        foreach ((SoccerPlayer man, Vector3 place) in new[] { (pitch.ControlledPlayer!, new Vector3(20, 0, -20)), (near, new(-14, 0, 5)),
            (deep, new(-45, 0, 0)), (passer, new(20, 0, 0)), (receiver, new(-20, 0, 0)) }) man.SetPosition(place, true);
        passer.GiveBall(pitch.Ball);
        pitch.Run(0.6f);
        passer.PassBall(receiver.Position, lifted);
        Assert.True(pitch.RunUntil(() => !pitch.Ball.HasOwner, 1));
        pitch.Run(0.2f);
        pitch.World.Strike(Key.K);
        Assert.Equal(near, pitch.ControlledPlayer);
    }

    /// <summary>The opponents pass the ball around while he holds tackle or just runs. The ring must not follow every pass.</summary>
    [Theory, InlineData("holder"), InlineData("stubborn")]
    public void The_ring_does_not_jump_from_player_to_player(string style)
    {
        const float aMoment = 2.4f;
        PlayedMatch match = new PlayedMatch().KickOff();
        match.World.Create("user").Add(Bot.OfStyle(style));
        SoccerPlayer? steered = null;
        List<double> changes = [];
        for (int i = 0; i < 90; i++)
        {
            match.GoOn();
            match.RunUntil(() => false, 1, () =>
            {
                if (!match.Game.IsPlaying || match.Ball.Owner?.ParentTeam == match.Mine) changes.Clear();
                else if (steered != match.Game.ControlledPlayer) changes.Add(match.World.Time.Now);
                steered = match.Game.ControlledPlayer;
                Assert.True(changes.Count < 3 || changes[^1] - changes[^3] > aMoment, $"{match}");
            });
        }
    }

    /// <summary>
    /// The team-mate wins the ball and gets the ring at that moment, and must not pass it away. But if the key is held on, or tackle was held until
    /// then, the user has seen that he has the ball.
    /// </summary>
    [Theory]
    [InlineData(0.05f, 0.1f, false, false), InlineData(0.5f, 0.1f, false, true), InlineData(0.05f, 0.25f, false, true), InlineData(0.05f, 0.1f, true, true)]
    public void A_press_on_switch_is_no_pass_if_a_team_mate_has_just_won_the_ball(float late, float held, bool tackles, bool passes)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer mate = pitch.Home.Players[3]!, carrier = pitch.Away.Players[1]!;
        carrier.GiveBall(pitch.Ball);
        pitch.World.Input.SetKey(Key.L, tackles);
        pitch.Run(0.5f);
        carrier.GiveBall(null);
        mate.GiveBall(pitch.Ball);
        pitch.SwitchControlledPlayer(mate, false, false);
        pitch.Run(late);
        pitch.World.Input.SetKey(Key.L, false);
        pitch.Run(0.05f);
        pitch.World.Input.SetKey(Key.K, true);
        pitch.Run(held);
        pitch.World.Input.SetKey(Key.K, false);
        Assert.Equal(passes, pitch.RunUntil(() => !mate.HasBall, 1));
    }

    /// <summary>His tackle has knocked the ball to a team-mate. The hints still say "switch", so he gets this player, who keeps the ball.</summary>
    [Theory]
    [InlineData(0.2f), InlineData(0.3f)]
    public void A_press_on_switch_after_a_won_tackle_gives_whoever_gets_the_ball_and_plays_no_pass(float late)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer tackler = match.Mine.Players[6]!, mate = match.Mine.Players[8]!, carrier = match.Theirs.Players[8]!;
        match.Theirs.Players.Skip(1).LineUpAt(70 * ahead);
        match.Mine.Players.Skip(1).LineUpAt(-60 * ahead);
        match.Mine.Players[9]!.SetPosition(new Vector3(12 * ahead, 0, 12), true);
        mate.SetPosition(new Vector3(14 * ahead, 0, 0), true);
        carrier.SetPosition(default, true);
        match.GiveBall(carrier);
        match.Game.SwitchControlledPlayer(tackler, ignoreTimer: true, force: true);
        match.Run(0.1f);
        carrier.Controller.Stagger(true, default);
        carrier.GiveBall(null);
        match.Ball.CountTouchOf(tackler);
        match.Ball.PassTo(mate.Position - new Vector3(4 * ahead, 0, 0), 0.5f, updateStats: false);
        match.Ball.WonFrom = carrier;
        match.Run(late);
        match.Press(Key.K);
        Assert.Equal(mate, match.Game.ControlledPlayer);
        match.Until("he gets it", () => mate.HasBall, 2);
        match.Run(0.5f);
        Assert.True(mate.HasBall);
    }

    /// <summary>The ring moved at the moment of the press, and the previous player slides.</summary>
    [Theory]
    [InlineData(0.1f, true), InlineData(0.4f, false)]
    public void A_slide_pressed_as_the_ring_moves_is_for_the_previous_player(float late, bool isHis)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer before = pitch.ControlledPlayer!, after = pitch.Home.Players[3]!, carrier = pitch.Away.Players[1]!;
        foreach ((SoccerPlayer man, float x) in new[] { (before, 5f), (pitch.Home.Players[2]!, 25), (after, -9), (carrier, 0) })
            man.SetPosition(new Vector3(x, 0, x / 2), true);
        carrier.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        pitch.SwitchControlledPlayer(after, false, false);
        pitch.Run(late);
        pitch.World.Strike(Key.J);
        Assert.Equal(isHis ? before : after, pitch.ControlledPlayer);
    }

    /// <summary>A saved ball lies right in front of the opponents' line. Without any key pressed, he must not cause a goal kick.</summary>
    [Fact]
    public void A_player_who_takes_a_ball_automatically_does_not_run_over_the_goal_line()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer me = pitch.ControlledPlayer!;
        float line = PitchMeasures.HalfLength;
        pitch.Away.Players.LineUpAt(-60);
        pitch.Away.Players[1]!.GiveBall(pitch.Ball);
        pitch.Run(0.1f);
        pitch.Away.Players[1]!.GiveBall(null);
        me.SetPosition(new Vector3(line - 30, 0, 16), true);
        pitch.Ball.LieAt(new Vector3(line - 0.5f, 0, 16));
        me.RunToBall(pitch.Ball.Position, allowSprint: true);
        Assert.True(pitch.RunUntil(() => me.HasBall, 4));
        pitch.Run(1.5f);
        Assert.InRange(pitch.Ball.Position.X, 0, line);
    }

    /// <summary>At a rebound, the ring has just moved to the player who is there, and he shoots.</summary>
    [Fact]
    public void A_shot_pressed_as_the_ring_moves_to_a_free_ball_is_for_the_new_player()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer before = pitch.ControlledPlayer!, after = pitch.Home.Players[3]!, rival = pitch.Away.Players[1]!;
        float goal = PitchMeasures.HalfLength * pitch.Home.FieldSide.Attack();
        foreach ((SoccerPlayer man, float off) in new[] { (before, 20.5f), (pitch.Home.Players[2]!, 90), (after, 19), (rival, 13) })
            man.SetPosition(new Vector3(goal * (1 - off / PitchMeasures.HalfLength), 0, man == before ? 3 : 0), true);
        rival.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        rival.GiveBall(null);
        rival.SetPosition(Vector3.Zero, true);
        pitch.SwitchControlledPlayer(after, false, false);
        pitch.Run(0.05f);
        pitch.World.Strike(Key.L, after: 0.05f);
        Assert.Equal(after, pitch.ControlledPlayer);
    }

    /// <summary>
    /// First the players between the carrier and the goal, the closest one first. Those who run behind him help less, even if they are closer.
    /// </summary>
    [Fact]
    public void Each_further_press_gives_the_next_player_in_the_way()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(2); // the camera moves away from the kick-off; visible players come first
        SoccerPlayer carrier = match.Theirs.Players[7]!;
        int ahead = match.Theirs.FieldSide.Attack();
        SoccerPlayer me = match.Game.ControlledPlayer!;
        SoccerPlayer[] mine = [me, .. match.Mine.Players.Skip(1).OfType<SoccerPlayer>().Where(p => p != me)];
        float[] places = [8, 11, 14, -12, -12, -70, -70, -70, -70, -70];
        carrier.SetPosition(Vector3.Zero, true);
        match.GiveBall(carrier);
        Wait(0.6f); // right after his team had the ball, the key would still mean a pass
        foreach (SoccerPlayer next in mine[1..3])
        {
            match.World.Input.SetKey(Key.K, true);
            Wait(0.05f);
            match.World.Input.SetKey(Key.K, false);
            Assert.Equal(next, match.Game.ControlledPlayer);
            Wait(0.2f);
        }

        void Wait(float seconds) => match.RunUntil(() => false, seconds, Stay);

        void Stay()
        {
            carrier.Lock(true);
            carrier.SetAngle(90 * ahead); // his direction decides who stands in the way
            for (int i = 0; i < mine.Length; i++) mine[i].SetPosition(new Vector3(places[i] * ahead, 0, i < 3 ? 0 : 6 * i - 24), true);
        }
    }

    /// <summary>Nobody can win that ball, so the user chooses whom to mark.</summary>
    [Fact]
    public void The_switch_key_gives_another_player_while_their_goalkeeper_holds_the_ball()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.GiveBall(match.Theirs.Players[5]!);
        match.Run(1);
        match.GiveBall(match.Theirs.Brankar!, toHands: true);
        match.Run(0.3f);
        SoccerPlayer me = match.Game.ControlledPlayer!, keeper = match.Theirs.Brankar!;
        me.SetPosition(keeper.Position * 0.85f, true);
        match.Mine.Players.Skip(1).First(man => man != me)!.SetPosition(keeper.Position * 0.7f + new Vector3(0, 0, 12), true);
        match.Run(0.1f);
        match.World.Input.SetKey(Key.K, true);
        match.Run(0.05f);
        Assert.NotEqual(me, match.Game.ControlledPlayer);
    }

    /// <summary>
    /// The opponents' goalkeeper kicks the ball over half the pitch. The ring stays with a visible player, and the one who gets the ball is visible
    /// at once. While the camera moves, both may be outside for a moment.
    /// </summary>
    [Fact]
    public void The_ring_stays_on_the_screen_during_a_long_kick()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer keeper = match.Theirs.Brankar!;
        match.Run(1);
        SoccerPlayer before = match.Game.ControlledPlayer!;
        before.SetPosition(keeper.Position * 0.7f, true);
        match.GiveBall(keeper, toHands: true);
        match.Run(0.5f);
        keeper.ShootBall(Vector3.Zero, fromGround: false);
        match.Until("the kick", () => !match.Ball.HasOwner, 3);
        match.RunUntil(() => match.Game.ControlledPlayer != before, 2);
        SoccerPlayer now = match.Game.ControlledPlayer!;
        Assert.NotEqual(before, now);
        Assert.True(match.Game.Camera.Sees(now.Position) || !match.Game.Camera.Sees(before.Position), "the ring has left the picture");
        match.Run(0.1f);
        Assert.Equal(now, match.Game.ControlledPlayer);
        Assert.True(match.Game.Camera.Sees(now.Position), "the picture has not followed");
    }

    [Fact]
    public void A_player_where_the_keepers_kick_lands_stays_the_users()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer keeper = match.Theirs.Brankar!, me = match.Mine.Players[8]!;
        match.Run(1);
        Vector3 place = keeper.Position * 0.4f;
        match.Mine.Players.Skip(1).LineUpAt(place.X * 0.4f);
        me.SetPosition(place with { Z = 0 }, true);
        match.Game.SwitchControlledPlayer(me, ignoreTimer: true, force: true);
        match.GiveBall(keeper, toHands: true);
        keeper.ShootBall(me.Position, fromGround: false);
        match.Until("the kick", () => !match.Ball.HasOwner, 3);
        Assert.False(match.RunUntil(() => match.Game.ControlledPlayer != me, 0.5f));
    }

    /// <summary>It is the one whom the user would have chosen. If he presses switch at that moment, he doesn't lose him again.</summary>
    [Fact]
    public void When_an_opponent_gets_the_ball_far_away_a_close_player_takes_over()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(0.15f); // the ring has moved with the first pass
        SoccerPlayer mine = match.Game.ControlledPlayer!;
        SoccerPlayer carrier = match.Theirs.Players.Skip(1).MaxBy(p => Vector3.Distance(p!.Position, mine.Position)
            - match.Mine.Players.Skip(1).Min(mate => Vector3.Distance(p.Position, mate!.Position)))!;
        match.GiveBall(carrier);
        // The camera has to get there first, and the opponents must not pass on meanwhile.
        match.RunUntil(() => match.Game.Camera.Sees(carrier.Position), 1, () => carrier.Lock(true));
        Assert.True(match.RunUntil(() => IsNear(match.Game.ControlledPlayer!), 1, () => carrier.Lock(true)), $"nobody near: {match}");
        SoccerPlayer now = match.Game.ControlledPlayer!;
        Assert.NotEqual(mine, now);
        match.Press(Key.K);
        Assert.Equal(now, match.Game.ControlledPlayer);

        bool IsNear(SoccerPlayer man) => Vector3.Distance(man.Position, carrier.Position) < Vector3.Distance(mine.Position, carrier.Position) - 10;
    }

    /// <summary>Early enough for the user to run there himself.</summary>
    [Fact]
    public void A_loose_ball_gives_the_player_who_gets_there_first()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer mine = match.Game.ControlledPlayer!;
        match.Ball.Owner?.GiveBall(null);
        SoccerPlayer mate = match.Mine.Players.Skip(1).Where(p => p != mine && p != match.Ball.PreviousOwner && match.Game.Camera.Sees(p!.Position))
            .MaxBy(p => match.Theirs.Players.Min(o => Vector3.Distance(o!.Position, p!.Position)))!;
        match.Ball.Stop();
        match.Ball.SetPosition((mate.Position + new Vector3(5, 0, 0)) with { Y = PitchMeasures.BallRadius }, true);
        match.Run(0.1f);
        Assert.Equal(mate, match.Game.ControlledPlayer);
    }

    /// <summary>
    /// Tackle is held while the carrier passes. If the user's player can still get there, he keeps him. If not, the player next to the new carrier
    /// continues the chase at once.
    /// </summary>
    [Theory]
    [InlineData(false, 40), InlineData(true, 40), InlineData(false, 18), InlineData(true, 18)]
    public void A_held_tackle_only_continues_with_another_player_if_his_own_comes_too_late(bool swipe, float away)
    {
        PlayedMatch match = new PlayedMatch(swipe: swipe).KickOff();
        match.Run(1);
        SoccerPlayer mine = match.Game.ControlledPlayer!, mate = match.Mine.Players.Skip(1).First(p => p != mine)!;
        SoccerPlayer first = match.Theirs.Players[6]!, second = match.Theirs.Players[7]!;
        int ahead = match.Theirs.FieldSide.Attack();
        match.Mine.Players.Skip(1).LineUpAt(-40 * ahead);
        mine.SetPosition(new Vector3(9 * ahead, 0, 0), true);
        first.SetPosition(Vector3.Zero, true);
        match.GiveBall(first);
        Hold(true);
        match.Run(0.35f);
        Assert.Equal(mine, match.Game.ControlledPlayer);
        match.Run(0.5f);

        // Neither too far away nor already passed. Without input, the user's player would stay with his opponent.
        second.SetPosition(mine.Position + new Vector3(-2 * ahead, 0, away), true);
        mate.SetPosition(second.Position + new Vector3(5 * ahead, 0, 0), true);
        match.GiveBall(second);
        SoccerPlayer next = away > 30 ? mate : mine;
        bool goes = false;
        match.RunUntil(() => false, 0.2f, () => goes |= next.IsFocusing || next.State == PlayerState.Tackling);
        Assert.Equal(next, match.Game.ControlledPlayer);
        Assert.True(goes);
        Hold(false);

        void Hold(bool down)
        {
            if (swipe) match.World.Input.SetFinger(1, new Vector2(900, 400), down); else match.World.Input.SetKey(Key.L, down);
        }
    }

    /// <summary>
    /// He chases one carrier, who passes in the other direction. The arrow was meant for the previous player, and must not lead the new one away from
    /// the ball.
    /// </summary>
    [Fact]
    public void A_held_tackle_keeps_the_new_player_at_the_ball_although_the_arrow_points_away()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer mine = match.Game.ControlledPlayer!, mate = match.Mine.Players.Skip(1).First(p => p != mine)!;
        SoccerPlayer first = match.Theirs.Players[6]!, second = match.Theirs.Players[7]!;
        int ahead = match.Theirs.FieldSide.Attack();
        match.Mine.Players.Skip(1).LineUpAt(-60 * ahead);
        mine.SetPosition(new Vector3(9 * ahead, 0, 0), true);
        first.SetPosition(Vector3.Zero, true);
        match.GiveBall(first);
        match.World.Input.SetKey(ahead > 0 ? Key.A : Key.D, true);
        match.World.Input.SetKey(Key.L, true);
        match.Run(0.35f);
        Vector3 place = new(30 * ahead, 0, 18);
        mate.SetPosition(place + new Vector3(-9 * ahead, 0, 0), true);
        match.GiveBall(second);
        match.RunUntil(() => false, 1.5f, () =>
        {
            second.SetPosition(place, true);
            second.Lock(true); // he keeps the ball
        });
        Assert.Equal(mate, match.Game.ControlledPlayer);
        Assert.InRange(Vector3.Distance(mate.Position, place), 0, 9);
    }

    /// <summary>The carrier has run past his player. While the key is held, a player between the carrier and the goal takes over.</summary>
    [Fact]
    public void A_held_tackle_continues_with_a_player_in_the_carriers_way()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer mine = match.Game.ControlledPlayer!, mate = match.Mine.Players.Skip(1).First(p => p != mine)!;
        SoccerPlayer carrier = match.Theirs.Players[9]!;
        int ahead = match.Theirs.FieldSide.Attack();
        match.Mine.Players.Skip(1).LineUpAt(-70 * ahead);
        match.Theirs.Players.Skip(1).LineUpAt(-60 * ahead);
        carrier.SetPosition(Vector3.Zero, true);
        carrier.SetAngle(90 * ahead);
        mine.SetPosition(new Vector3(-16 * ahead, 0, 0), true);
        mate.SetPosition(new Vector3(25 * ahead, 0, 3), true);
        match.GiveBall(carrier);
        match.World.Input.SetKey(Key.L, true);
        match.Until("he takes over", () => match.Game.ControlledPlayer == mate, 1.2f);
        match.Run(0.1f);
        Assert.True(mate.IsFocusing || mate.State == PlayerState.Tackling);
    }

    /// <summary>It makes no difference whether the opponents had the ball when he pressed.</summary>
    [Fact]
    public void A_tackle_held_since_a_free_ball_chooses_like_a_new_press()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer mine = match.Game.ControlledPlayer!, mate = match.Mine.Players.Skip(1).First(p => p != mine)!,
            carrier = match.Theirs.Players[7]!;
        int ahead = match.Theirs.FieldSide.Attack();
        match.Ball.Owner?.GiveBall(null);
        match.Ball.Stop();
        match.Ball.SetPosition(new Vector3(0, PitchMeasures.BallRadius, 40), true);
        foreach (SoccerPlayer? other in match.Mine.Players.Skip(1).Concat(match.Theirs.Players.Skip(1)))
            if (other != mine) other!.SetPosition(new Vector3(-60 * ahead, 0, -MathF.Abs(other.Position.Z)), true);
        match.World.Input.SetKey(Key.L, true);
        match.Run(0.9f);
        Assert.Equal(mine, match.Game.ControlledPlayer);
        carrier.SetPosition(mine.Position + new Vector3(14 * ahead, 0, 12), true); // his own player comes too late
        mate.SetPosition(carrier.Position + new Vector3(5 * ahead, 0, 0), true);
        match.GiveBall(carrier);
        match.RunUntil(() => false, 0.3f, () =>
        {
            carrier.Lock(true);
            carrier.SetAngle(90 * ahead); // his direction decides who meets him
        });
        Assert.Equal(mate, match.Game.ControlledPlayer);
    }

    /// <summary>The stick was held for the previous player. It neither leads this one away from the pass nor changes who marks him.</summary>
    [Fact]
    public void A_player_who_waits_for_a_pass_stays_the_users_while_the_stick_is_held()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer passer = match.Mine.Players[6]!, receiver = match.Mine.Players[9]!, mate = match.Mine.Players[8]!;
        match.Theirs.Players.Skip(1).LineUpAt(70);
        passer.SetPosition(new Vector3(-50, 0, 0), true);
        receiver.SetPosition(new Vector3(10, 0, 0), true);
        match.GiveBall(passer);
        match.World.Input.SetKey(Key.Up, true);
        match.Run(0.1f);
        passer.PassBall(receiver, true, passer.ToHisFeet(receiver.Position));
        match.Until("the pass", () => !match.Ball.HasOwner, 1);
        match.Run(0.9f);
        Assert.Equal(receiver, match.Game.ControlledPlayer);

        // The ball passes him and reaches a team-mate.
        Vector3 way = match.Ball.Movement.Body.Velocity.Flat().Normalized();
        receiver.SetPosition((match.Ball.Position - way * 3).Flat(), true);
        mate.SetPosition((match.Ball.Position + way * 12).Flat(), true);
        match.Run(0.3f);
        Assert.Equal(mate, match.Game.ControlledPlayer);
    }

    /// <summary>The duel with an opponent who blocks the pass goes on. The ring must not jump to the distant receiver and back.</summary>
    [Theory]
    [InlineData(4.5f), InlineData(6)]
    public void A_passer_whose_pass_is_blocked_stays_the_users(float away)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer passer = match.Mine.Players[6]!, receiver = match.Mine.Players[9]!, blocker = match.Theirs.Players[7]!;
        match.Theirs.Players.Skip(1).LineUpAt(70);
        passer.SetPosition(new Vector3(-30, 0, 0), true);
        receiver.SetPosition(default, true);
        match.GiveBall(passer);
        passer.PassBall(receiver, true, passer.ToHisFeet(receiver.Position));
        Assert.True(match.RunUntil(() => match.Ball is { HasOwner: false, WasReflected: true } || blocker.HasBall, 1.5f, () =>
        {
            blocker.SetPosition(passer.Position + Vector3.UnitX * away, true);
            Assert.Equal(passer, match.Game.ControlledPlayer);
        }), $"nobody blocks it: {match}");
        match.Run(0.1f);
        Assert.Equal(passer, match.Game.ControlledPlayer);
    }

    /// <summary>The user watches the ball, so he wouldn't see the ring move.</summary>
    [Fact]
    public void The_shooter_stays_the_users_player_until_somebody_touches_the_ball()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer striker = match.Mine.Players[10]!;
        striker.SetPosition(match.GoalLine(match.Theirs) * 0.65f, useDefaultY: true);
        match.GiveBall(striker);
        match.Press(Key.L, 0.3f);
        match.Until("the ball flies", () => !match.Ball.HasOwner, 2);
        match.RunUntil(() => match.Ball.HasOwner || match.Ball.WasReflected || !match.Game.IsPlaying, 3,
            () => Assert.True(match.Ball.HasOwner || match.Ball.WasReflected || match.Game.ControlledPlayer == striker));
    }

    /// <summary>None of his players can reach the ball, so a moving ring would only confuse him.</summary>
    [Fact]
    public void While_the_opponents_shoot_the_user_keeps_his_player()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer me = match.Mine.Players[8]!, striker = match.Theirs.Players[10]!;
        Vector3 goal = match.GoalLine(match.Mine);
        match.Mine.Players.Skip(1).LineUpAt(goal.X * 0.9f);
        match.GiveBall(striker);
        striker.SetPosition(goal * 0.6f, useDefaultY: true);
        me.SetPosition(goal * 0.45f, useDefaultY: true);
        match.Game.SwitchControlledPlayer(me, ignoreTimer: true, force: true);
        match.Run(0.1f);
        striker.GiveBall(null);
        match.Ball.ShootThrough(goal + new Vector3(0, 3, 8), 60, 1); // past the players who stand there
        Assert.False(match.RunUntil(() => match.Game.ControlledPlayer != me, 0.6f));
    }

    /// <summary>
    /// Even if the user only watches, his player must be on the screen. The exceptions are long kicks by his goalkeeper, a moment while the camera
    /// moves after the kick-off, and a goalkeeper who lies there with the ball that he has caught.
    /// </summary>
    [Fact]
    public void The_user_sees_the_player_he_controls()
    {
        const float atHead = 1.5f; // here the ball is visible, but not the pointer
        int frames = 0, unseen = 0, unmarked = 0;
        for (ulong seed = 5; seed < 9; seed++)
        {
            PlayedMatch match = new PlayedMatch(seed).KickOff();
            for (int i = 0; i < 100; i++)
            {
                if (!match.Game.IsPlaying) match.GoOn();
                match.RunUntil(() => false, 1, () =>
                {
                    if (!match.Game.IsPlaying || match.Game.ControlledPlayer is not { } man) return;
                    if (match.Ball is { HasOwner: false, PreviousOwner.Type: FieldObjectType.Goalkeeper }) return;
                    if (match.Game.VirtualCameraDirector.LeavesKickOff) return;
                    if (man.Controller.Indicators is { Waits: true }) return;
                    frames++;
                    if (!match.Game.Camera.Sees(man.Position)) unseen++;
                    if (match.Ball.Position.Y < atHead
                        && match.World.Ui.Find("marker of the controlled player") is not { IsShown: true, Alpha: 1 }) unmarked++;
                });
            }
        }
        Assert.True(frames > 7200 && unseen < frames / 100 && unmarked < frames / 100,
            $"{frames} frames, {unseen} without him, {unmarked} without the pointer over him");
    }

    /// <summary>Positions are along the pitch in the opponents' direction, and across it. All other players are far away.</summary>
    private static (PlayedMatch Match, SoccerPlayer Passer, SoccerPlayer Winger, SoccerPlayer Mate) BeforeALongBall(
        Vector2 passes, Vector2 mine, Vector2 waits, Vector2 besideHim)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Theirs.FieldSide.Attack();
        SoccerPlayer steered = match.Game.ControlledPlayer!, mate = match.Mine.Players.Skip(1).First(p => p != steered)!,
            passer = match.Theirs.Players[6]!, winger = match.Theirs.Players[9]!;
        match.Mine.Players.Skip(1).LineUpAt(-50 * ahead);
        match.Theirs.Players.Skip(1).LineUpAt(-60 * ahead);
        Put(passer, passes);
        Put(steered, mine);
        Put(winger, waits);
        Put(mate, besideHim);
        match.GiveBall(passer);
        return (match, passer, winger, mate);

        void Put(SoccerPlayer man, Vector2 at) => man.SetPosition(new Vector3(at.X * ahead, 0, at.Y), true);
    }

    /// <summary>
    /// The ball flies to a free opponent far from the user's player. He gets the one who stands there before it lands, also while he holds tackle.
    /// </summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void Under_a_long_ball_the_user_gets_the_player_where_it_lands(bool holdsTackle)
    {
        (PlayedMatch match, SoccerPlayer passer, SoccerPlayer winger, SoccerPlayer mate) =
            BeforeALongBall(passes: new(-15, 0), mine: new(-10, 6), waits: new(40, 30), besideHim: new(52, 20));
        match.World.Input.SetKey(Key.L, holdsTackle);
        passer.PassBall(winger, true, winger.Position, true);
        match.Until("the pass", () => match.Ball is { HasOwner: false, IsPassed: true }, 1);
        Assert.True(match.RunUntil(() => match.Game.ControlledPlayer == mate, 3, () => Assert.False(match.Ball.HasOwner)), $"{match}");
    }

    /// <summary>He presses while the ball is still high above the halfway line. Players who are already on the screen are of no use.</summary>
    [Fact]
    public void Under_a_long_ball_the_switch_key_gives_the_player_where_it_lands()
    {
        (PlayedMatch match, SoccerPlayer passer, SoccerPlayer winger, SoccerPlayer mate) =
            BeforeALongBall(passes: new(-25, 0), mine: new(-30, 14), waits: new(50, 10), besideHim: new(60, 6));
        match.RunUntil(() => false, 0.6f, () => passer.Lock(true));
        passer.SafeUnlock();
        passer.PassBall(winger, true, winger.Position, true);
        match.Until("the pass", () => match.Ball is { HasOwner: false, IsPassed: true }, 1);
        match.Run(0.1f);
        Assert.False(match.Game.Camera.Sees(mate.Position));
        Assert.NotEqual(mate, match.Game.ControlledPlayer);
        match.Press(Key.K);
        Assert.Equal(mate, match.Game.ControlledPlayer);
    }

    /// <summary>He should hardly ever wait with one player while another one is closer to the ball and much faster there.</summary>
    [Fact]
    public void The_user_has_the_player_who_reaches_the_ball_first()
    {
        const float much = 0.75f;
        int frames = 0, late = 0;
        for (ulong seed = 5; seed < 9; seed++)
        {
            PlayedMatch match = new PlayedMatch(seed).KickOff();
            for (int i = 0; i < 60; i++)
            {
                if (!match.Game.IsPlaying) match.GoOn();
                match.RunUntil(() => false, 1, () =>
                {
                    if (!match.Game.IsPlaying || match.Mine.HasBall || match.Ball.Owner is { Type: FieldObjectType.Goalkeeper }) return;
                    BallsWay way = PlayerInputManager.Instance!.BallsWay;
                    SoccerPlayer me = match.Game.ControlledPlayer!;
                    frames++;
                    if (match.Mine.Players.Any(man => man is { Type: FieldObjectType.FieldPlayer } && way.After(man) + much < way.After(me)
                        && Vector3.Distance(man.Position, match.Ball.Position) < Vector3.Distance(me.Position, match.Ball.Position))) late++;
                });
            }
        }
        Assert.True(frames > 3000 && late < frames / 8, $"{late} of {frames} frames");
    }

    /// <summary>A player who was brought down with the ball stays the user's, unless another one reaches it before he is up again.</summary>
    [Theory]
    [InlineData(12, true), InlineData(50, false)]
    public void The_ring_only_leaves_a_fallen_player_for_somebody_close(float far, bool goes)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer carrier = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        carrier.SetPosition(Vector3.Zero, true);
        foreach (SoccerPlayer? mate in pitch.Home.Players)
            if (mate != carrier) mate!.SetPosition(new Vector3(far, 0, mate.Position.Z + MathF.Sign(mate.Position.Z) * far), true);
        pitch.Home.Players[2]!.SetPosition(new Vector3(far, 0, 0), true);
        carrier.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        rival.SetPosition(pitch.Ball.Position + carrier.Object.Right, true);
        rival.FinishTackling(slide: true);
        Assert.False(carrier.HasBall);
        Assert.Equal(goes, pitch.RunUntil(() => pitch.ControlledPlayer != carrier, 0.5f));
    }

    /// <summary>He chases the carrier, and presses for the player who stands far ahead, alone in front of his goal.</summary>
    [Theory, InlineData(-34), InlineData(-40)]
    public void A_user_behind_the_carrier_gets_the_player_in_front_of_the_goal(float waits)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer mine = pitch.ControlledPlayer!, carrier = pitch.Away.Players[1]!;
        foreach ((SoccerPlayer man, float x) in new[] { (mine, 14f), (pitch.Home.Players[2]!, 22), (pitch.Home.Players[3]!, waits), (carrier, 0) })
            man.SetPosition(new Vector3(x, 0, x / 3), true);
        carrier.GiveBall(pitch.Ball);
        pitch.Run(0.6f);
        pitch.World.Strike(Key.K);
        Assert.Equal(pitch.Home.Players[3], pitch.ControlledPlayer);
    }

    /// <summary>
    /// The ball has just reached an opponent close to his player. A team-mate who would be there only slightly earlier doesn't get the ring.
    /// </summary>
    [Fact]
    public void A_held_tackle_close_to_the_carrier_keeps_the_player()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer mine = pitch.ControlledPlayer!, mate = pitch.Home.Players[2]!, carrier = pitch.Away.Players[1]!;
        BallsWay way = pitch.Controls.BallsWay;
        pitch.Home.Players[3]!.SetPosition(new Vector3(60, 0, 30), true);
        carrier.SetPosition(Vector3.Zero, true);
        carrier.GiveBall(pitch.Ball);
        mine.SetPosition(new Vector3(0, 0, 11), true);
        float far = 16;
        do
        {
            mate.SetPosition(new Vector3(0, 0, -(far -= 0.5f)), true);
            pitch.Run(1 / 60f);
        }
        while (Needs(mate) + 0.35f > Needs(mine) && far > 1);
        carrier.GiveBall(null);
        carrier.GiveBall(pitch.Ball);
        pitch.World.Input.SetKey(Key.L, true);
        pitch.Run(0.3f, () => pitch.Controls.KeepUseful(isSeen: true));
        Assert.True(pitch.ControlledPlayer == mine, $"{far}: {Needs(mate)} {Needs(mine)}");

        float Needs(SoccerPlayer man) => way.After(man) + 0.05f * Vector3.Distance(man.Position, pitch.Ball.Position);
    }

    /// <summary>Even if another one would be better now. A choice that is undone at once isn't one.</summary>
    [Fact]
    public void A_player_chosen_by_the_user_stays_for_a_moment()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer chosen = pitch.Home.Players[3]!, carrier = pitch.Away.Players[1]!;
        foreach ((SoccerPlayer man, float x) in new[] { (pitch.ControlledPlayer!, 20f), (pitch.Home.Players[2]!, 25), (chosen, -7), (carrier, 0) })
            man.SetPosition(new Vector3(x, 0, x / 2), true);
        carrier.GiveBall(pitch.Ball);
        pitch.World.Strike(Key.K);
        Assert.Equal(chosen, pitch.ControlledPlayer);
        carrier.SetPosition(new Vector3(35, 0, 12), true);
        pitch.Run(0.9f, KeepUseful);
        Assert.Equal(chosen, pitch.ControlledPlayer);
        pitch.Run(0.6f, KeepUseful);
        Assert.NotEqual(chosen, pitch.ControlledPlayer);

        void KeepUseful() => pitch.Controls.KeepUseful(isSeen: true);
    }

    /// <summary>The carrier runs along the touch line. A team-mate at his heels is nearer, but the user chose the one in front of the goal.</summary>
    [Fact]
    public void A_player_chosen_in_front_of_the_goal_is_not_taken_away_for_one_behind_the_carrier()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer chosen = pitch.Home.Players[3]!, mate = pitch.Home.Players[2]!, carrier = pitch.Away.Players[1]!;
        foreach ((SoccerPlayer man, Vector3 at) in new[]
        {
            (pitch.ControlledPlayer!, new Vector3(12, 0, 40)), (mate, new(5, 0, 40)), (chosen, new(-15, 0, 22)), (carrier, new(0, 0, 40)),
        }) man.SetPosition(at, true);
        carrier.GiveBall(pitch.Ball);
        pitch.World.Strike(Key.K);
        Assert.Equal(chosen, pitch.ControlledPlayer);
        pitch.World.Input.SetKey(Key.L, true);
        pitch.Run(2.5f, () =>
        {
            chosen.SetPosition(carrier.Position + new Vector3(-15, 0, -25), true);
            mate.SetPosition(carrier.Position + new Vector3(4, 0, 0), true);
            pitch.Controls.KeepUseful(isSeen: true);
        });
        Assert.Equal(chosen, pitch.ControlledPlayer);
    }

    /// <summary>The user holds tackle while the opponents pass. Who is far from the receiver makes way for a team-mate beside him, once.</summary>
    [Theory, InlineData(-30, true), InlineData(-9, false)]
    public void Holding_tackle_goes_on_with_the_player_beside_the_receiver(float mine, bool switches)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer me = pitch.ControlledPlayer!, mate = pitch.Home.Players[2]!, carrier = pitch.Away.Players[1]!, receiver = pitch.Away.Players[2]!;
        pitch.Home.Players[3]!.SetPosition(new Vector3(-80, 0, 0), true);
        carrier.SetPosition(new Vector3(mine + 4, 0, 0), true);
        carrier.GiveBall(pitch.Ball);
        List<SoccerPlayer?> steered = [me];
        pitch.World.Input.SetKey(Key.L, true);
        Hold(0.2f);
        carrier.GiveBall(null);
        receiver.GiveBall(pitch.Ball);
        Hold(1.5f);
        Assert.Equal(switches ? [me, mate] : [me], steered);

        void Hold(float seconds) => pitch.Run(seconds, () =>
        {
            me.SetPosition(new Vector3(mine, 0, 0), true);
            mate.SetPosition(new Vector3(-4, 0, 0), true);
            receiver.SetPosition(Vector3.Zero, true);
            pitch.Controls.KeepUseful(isSeen: true);
            if (pitch.ControlledPlayer != steered[^1]) steered.Add(pitch.ControlledPlayer);
        });
    }

    /// <summary>A team-mate who would only be slightly faster doesn't take over the duel.</summary>
    [Theory, InlineData(-10, true), InlineData(-1, false)]
    public void A_chosen_player_stays_longer_while_he_can_still_win_the_ball(float mates, bool stays)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer chosen = pitch.Home.Players[3]!, mate = pitch.Home.Players[2]!, carrier = pitch.Away.Players[1]!;
        foreach ((SoccerPlayer man, float x) in new[] { (pitch.ControlledPlayer!, 40f), (mate, 45), (chosen, -7), (carrier, 0) })
            man.SetPosition(new Vector3(x, 0, 0), true);
        carrier.GiveBall(pitch.Ball);
        pitch.World.Strike(Key.K);
        Assert.Equal(chosen, pitch.ControlledPlayer);
        pitch.Run(2, () =>
        {
            chosen.SetPosition(new Vector3(stays ? -20 : -45, 0, 0), true);
            mate.SetPosition(new Vector3(mates, 0, 4), true);
            pitch.Controls.KeepUseful(isSeen: true);
        });
        Assert.Equal(stays, pitch.ControlledPlayer == chosen);
    }

    /// <summary>
    /// The opponents' passes arrive. Only a player who gets to the ball sooner is worth a switch, and he then stays for a while. But the ring leaves
    /// a player at once who has been brought down with the ball.
    /// </summary>
    [Fact]
    public void The_ring_never_moves_to_a_slower_player_and_does_not_jump_back()
    {
        int changes = 0, later = 0, back = 0;
        for (ulong seed = 5; seed < 15; seed++)
        {
            PlayedMatch match = new PlayedMatch(seed).KickOff();
            (SoccerPlayer? now, SoccerPlayer? before, double since) = (null, null, 0);
            bool hadBall = false;
            for (int i = 0; i < 60; i++)
            {
                if (!match.Game.IsPlaying) match.GoOn();
                match.RunUntil(() => false, 1, Watch);
            }

            void Watch()
            {
                SoccerPlayer? man = match.Game.ControlledPlayer;
                bool isTheirs = match.Game.IsPlaying && match.Ball is { HasOwner: false, PreviousOwner: { Type: FieldObjectType.FieldPlayer } last }
                    && last.ParentTeam == match.Theirs;
                if (man != now && now != null && man != null)
                {
                    if (isTheirs && !hadBall)
                    {
                        PlayerInputManager hands = PlayerInputManager.Instance!;
                        changes++;
                        if (hands.TimeToBall(now) < hands.TimeToBall(man)) later++;
                        if (man == before && match.World.Time.Now - since < 1) back++;
                    }
                    (before, since) = (now, match.World.Time.Now);
                }
                (now, hadBall) = (man, man is { HasBall: true });
            }
        }
        Assert.True(changes > 20 && later + back <= changes / 20, $"{changes} changes, {later} to a later man, {back} there and back");
    }

    /// <summary>The stick that aimed the kick is still held, and would lead him out of his goal.</summary>
    [Theory]
    [InlineData(Key.Up, 0.7f), InlineData(Key.Down, 0.5f)]
    public void A_goalkeeper_is_not_steered_after_his_kick(Key way, float power)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer keeper = match.Mine.Brankar!;
        match.GiveBall(keeper, toHands: true);
        match.Run(1);
        match.World.Input.SetKey(way, true);
        match.Press(Key.L, power);
        match.Until("he kicks", () => !keeper.HasBall, 3);
        match.Run(0.1f);
        Assert.NotEqual(keeper, match.Game.ControlledPlayer);
    }

    /// <summary>Whenever the hints have named it for long enough to be read: also for a player who lies on the grass or is nearest to the ball.</summary>
    [Fact]
    public void A_press_on_switch_gives_another_player_at_any_moment()
    {
        const float read = 0.3f; // seconds
        int presses = 0;
        List<string> kept = [];
        for (ulong seed = 1; seed <= 9; seed++)
        {
            PlayedMatch match = new PlayedMatch(seed).KickOff();
            Bot user = match.World.Create("user").Add(Bot.OfStyle("good"));
            (SoccerPlayer? me, double since) = (null, 0);
            for (int i = 0; i < 60; i++)
            {
                match.RunUntil(() => false, 1.1f, () =>
                {
                    PlayerInputManager hands = PlayerInputManager.Instance!;
                    bool switches = hands.IsOpenPlay && !hands.PassButton.HasBall && match.Game is { LockedByKickoff: false };
                    if (!switches || match.Game.ControlledPlayer != me) (me, since) = (match.Game.ControlledPlayer, match.World.Time.Now);
                });
                if (match.World.Time.Now - since < read || me is not { Type: FieldObjectType.FieldPlayer }) continue;
                user.Enabled = false;
                match.World.Input.SetKey(Key.K, true);
                match.Run(0.05f);
                match.World.Input.SetKey(Key.K, false);
                presses++;
                if (match.Game.ControlledPlayer == me) kept.Add($"{match}");
                user.Enabled = true;
            }
        }
        Assert.True(presses > 60 && kept.Count <= presses / 50, $"{kept.Count} of {presses}: {string.Join("; ", kept)}");
    }

    /// <summary>While the opponents have the ball or pass it. The click isn't stored as a pass for a ball that never comes.</summary>
    [Fact]
    public void A_click_on_a_player_switches_to_him()
    {
        const float hadIt = 0.6f; // seconds; before that, a click may still be meant for the ball that he just had
        int clicks = 0, gets = 0;
        for (ulong seed = 1; seed <= 12; seed++)
        {
            PlayedMatch match = new PlayedMatch(seed, swipe: true).KickOff();
            Bot user = match.World.Create("user").Add(Bot.OfStyle("good-mouse"));
            double ours = 0;
            for (int i = 0; i < 45; i++)
            {
                match.RunUntil(() => false, 1.5f, () =>
                {
                    if (match.Game.ControlledPlayer is { HasBall: true }) ours = match.World.Time.Now;
                });
                SoccerPlayer? last = (match.Ball.Owner ?? match.Ball.PreviousOwner) as SoccerPlayer, me = match.Game.ControlledPlayer;
                if (!PlayerInputManager.Instance!.IsOpenPlay || last?.ParentTeam != match.Theirs || match.World.Time.Now - ours < hadIt
                    || PlayerInputManager.Instance.IsForNextTouch) continue;
                SoccerPlayer? mate = match.Mine.Players.Skip(1).Where(m => m != me && match.Game.Camera.Sees(m!.Position))
                    .MinBy(m => Vector3.Distance(m!.Position, match.Ball.Position));
                if (mate == null) continue; // nobody else is on the screen
                user.Enabled = false;
                match.World.Input.SetKey(Key.MouseRight, false);
                match.World.Input.SetMouse(match.World.Input.Pointer, false);
                match.Run(0.02f);
                match.World.Input.SetMouse(match.Seen(mate.Position + Vector3.UnitY * 2) * match.World.Input.ScreenSize, true);
                match.Run(0.08f);
                match.World.Input.SetMouse(match.World.Input.Pointer, false);
                match.Run(0.05f);
                clicks++;
                if (match.Game.ControlledPlayer == mate) gets++;
                user.Enabled = true;
            }
        }
        Assert.True(clicks > 30 && gets > clicks * 0.8f, $"{gets} of {clicks}");
    }
}
