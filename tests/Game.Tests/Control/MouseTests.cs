using System.Numerics;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;
using Corvane.Engine.Ui;
using Xunit.Abstractions;

namespace Corvane.Dravolin.Tests;

/// <summary>Matches played only with a mouse.</summary>
public class MouseTests(ITestOutputHelper output)
{
    /// <summary>The pointer doesn't move, and he does nothing else. His players run on with the ball instead of waiting to lose it.</summary>
    [Theory]
    [InlineData(5, 0.75f, 0.4f), InlineData(6, 0.75f, 0.4f), InlineData(7, 0.25f, 0.6f), InlineData(8, 0.9f, 0.5f)]
    public void With_the_left_button_held_his_players_win_balls_and_run_on(ulong seed, float x, float y)
    {
        const float aFewSteps = 6;
        PlayedMatch match = new PlayedMatch(seed, swipe: true).KickOff();
        PlayerSettings.Hands = Hands.OnMouse;
        InputState input = match.World.Input;
        SoccerPlayer? carrier = null;
        Vector3 wonAt = default;
        (int won, float carried) = (0, 0);
        bool holds = false;
        for (int second = 0; second < 90; second++)
        {
            holds = match.Game.IsPlaying && (holds || match.Game.ControlledPlayer is not { HasBall: true }); // with the ball, a new press leads him
            input.SetMouse(new Vector2(x, y) * input.ScreenSize, holds);
            if (match.Game.IsPlaying) match.RunUntil(() => !match.Game.IsPlaying, 1, Watch);
            else
            {
                match.GoOn();
                match.Run(1);
            }
        }
        output.WriteLine($"won {won} balls, carried one {carried:0.0} units, {match}");
        Assert.InRange(won, 2, int.MaxValue); // he keeps the ball for long, so it can't be many
        Assert.InRange(carried, aFewSteps, float.MaxValue);

        void Watch()
        {
            SoccerPlayer? now = match.Game.ControlledPlayer is { HasBall: true, Type: FieldObjectType.FieldPlayer } me ? me : null;
            if (now != null && now != carrier) (won, wonAt) = (won + 1, now.Position);
            if (now != null) carried = MathF.Max(carried, Vector3.Distance(now.Position, wonAt));
            carrier = now;
        }
    }

    /// <summary>The left button makes him chase the carrier. Dragged away with both buttons held, the pointer leads him.</summary>
    [Theory]
    [InlineData(0), InlineData(-0.3f)]
    public void A_mouse_that_wins_the_ball_can_lead_him_too(float drawn)
    {
        TrainingPitch pitch = TrainingPitch.Create(5, swipe: true);
        PlayerSettings.Hands = Hands.OnMouse;
        SoccerPlayer me = pitch.ControlledPlayer!, carrier = pitch.Away.Players[1]!;
        me.SetPosition(Vector3.Zero, true);
        carrier.SetPosition(new Vector3(20, 0, 0), true);
        carrier.GiveBall(pitch.Ball);
        InputState input = pitch.World.Input;
        Vector3 seen = pitch.World.Stage.Camera!.WorldToScreen(carrier.Position + Vector3.UnitY);
        input.SetKey(Key.MouseRight, true);
        input.SetMouse(new Vector2(seen.X, seen.Y), true);
        pitch.Run(0.3f);
        float from = me.Position.X;
        Assert.True(from > 0.3f);
        seen = pitch.World.Stage.Camera!.WorldToScreen(drawn == 0 ? carrier.Position : me.Position);
        input.SetMouse(new Vector2(seen.X + drawn * input.ScreenSize.Y, seen.Y), true);
        pitch.Run(0.6f);
        Assert.Equal(drawn < 0, me.Position.X < from);
    }

    /// <summary>The opponents' ball comes down a few steps away, too soon for him. He runs there, not to where it bounces next.</summary>
    [Theory]
    [InlineData(-6, 8), InlineData(-10, 12), InlineData(-10, -4), InlineData(8, -6), InlineData(0, 10)]
    public void A_player_clicked_under_a_high_ball_runs_to_the_pointer(float x, float z)
    {
        TrainingPitch pitch = TrainingPitch.Create(5, swipe: true);
        PlayerSettings.Hands = Hands.OnMouse;
        SoccerPlayer me = pitch.Home.Players[2]!, rival = pitch.Away.Players[1]!;
        Vector3 lands = new(0, 0, -10);
        pitch.Home.Players.LineUpAt(-80);
        pitch.Away.Players.LineUpAt(60);
        me.SetPosition(lands + new Vector3(x, 0, z), true);
        rival.SetPosition(new Vector3(35, 0, 30), true);
        pitch.Away.Players[2]!.SetPosition(lands + new Vector3(1, 0, 1), true);
        rival.GiveBall(pitch.Ball);
        pitch.Run(0.5f);
        rival.GiveBall(null);
        pitch.Ball.PlayTo(lands, lifted: true);
        pitch.Run(1.1f);
        InputState input = pitch.World.Input;
        input.SetMouse(Seen(me.Position + Vector3.UnitY * 2), true);
        pitch.Run(0.08f, KeepUseful);
        input.SetMouse(input.Pointer, false);
        pitch.Run(0.05f, KeepUseful);
        Assert.Equal(me, pitch.ControlledPlayer);
        input.SetMouse(Seen(lands), false);
        input.SetKey(Key.MouseRight, true);
        Vector3 from = me.Position;
        pitch.Run(0.4f, KeepUseful);
        Vector3 ran = (me.Position - from).Flat(), way = (lands - from).Flat();
        output.WriteLine($"{way} asked, {ran} run");
        Assert.InRange(ran.Length(), 2.5f, 8);
        Assert.InRange(Vector3.Dot(ran.Normalized(), way.Normalized()), 0.9f, 1);

        void KeepUseful() => pitch.Controls.KeepUseful(isSeen: true);

        Vector2 Seen(Vector3 place)
        {
            Vector3 seen = pitch.World.Stage.Camera!.WorldToScreen(place);
            return new Vector2(seen.X, seen.Y);
        }
    }

    /// <summary>
    /// The opponents' ball comes down beside him, with an opponent right under it. The hints speak of shots and passes then, so a click on a team-mate
    /// is the pass with his first touch, and he stays at the ball.
    /// </summary>
    [Theory, InlineData(14, 0), InlineData(0, 15), InlineData(-17, 0), InlineData(-14, 5)]
    public void A_click_under_the_opponents_high_ball_does_not_leave_him_alone(float ahead, float aside)
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        match.Run(1);
        SoccerPlayer me = match.Mine.Players[8]!, mate = match.Mine.Players[9]!;
        SoccerPlayer kicker = match.Theirs.Players[5]!, rival = match.Theirs.Players[6]!;
        Vector3 lands = match.GoalLine(match.Theirs) * 0.4f, up = Vector3.UnitX * match.Mine.FieldSide.Attack();
        match.Theirs.Players.Skip(1).LineUpAt(-80 * up.X);
        match.Mine.Players.Skip(1).LineUpAt(-80 * up.X);
        kicker.SetPosition(lands + up * 35, true);
        match.GiveBall(kicker);
        match.Game.SwitchControlledPlayer(me, true, true);
        match.Run(0.3f);
        kicker.GiveBall(null);
        match.Ball.PlayTo(lands, lifted: true);
        double kicked = match.World.Time.Now;
        match.Until("it is seen to come", () =>
        {
            me.SetPosition(lands + up * ahead + new Vector3(0, 0, aside), true);
            rival.SetPosition(lands, true);
            mate.SetPosition(lands + new Vector3(-5 * up.X, 0, 22), true);
            return match.Game.Controls!.IsStrokeAShot && match.World.Time.Now - kicked > 0.6;
        }, 3);
        Assert.Equal(me, match.Game.ControlledPlayer);
        match.Touch(match.Seen(mate.Position with { Y = 2 }));
        Assert.Equal(me, match.Game.ControlledPlayer);
        Assert.True(match.Game.Controls!.FirstTime.IsPass || me.HasBall || me.PassTarget == mate, $"no pass is meant: {match}");
    }

    /// <summary>The pointer shows where the first player was to run. For the second one that leads away from the ball, which he is to win.</summary>
    [Fact]
    public void A_resting_pointer_does_not_lead_the_next_player_away_from_a_free_ball()
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        PlayerSettings.Hands = Hands.OnMouse;
        SoccerPlayer first = match.Mine.Players[6]!, next = match.Mine.Players[7]!;
        match.Theirs.Players.Skip(1).LineUpAt(90);
        match.Mine.Players.Skip(1).LineUpAt(-90);
        match.GiveBall(match.Theirs.Players[3]!);
        match.Ball.Owner!.GiveBall(null);
        match.Ball.SetPosition(new Vector3(-24, 0.3f, -10), true);
        first.SetPosition(new Vector3(25, 0, 0), true);
        next.SetPosition(new Vector3(-8, 0, -10), true);
        match.Game.SwitchControlledPlayer(first, ignoreTimer: true, force: true);
        InputState input = match.World.Input;
        input.SetMouse(match.Seen(new Vector3(0, 0, 14)) * input.ScreenSize, false);
        input.SetKey(Key.MouseRight, true);
        match.Run(0.1f);
        match.Game.SwitchControlledPlayer(next, ignoreTimer: true, force: true);
        match.Run(0.5f);
        Assert.True(next.Position.X < -9, $"he runs to {next.Position}, {match}");
    }

    /// <summary>However close the ball is, he wants to get there first. To a place on the grass at the same distance he only runs.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void He_sprints_when_the_pointer_is_on_a_free_ball(bool isThere)
    {
        TrainingPitch pitch = TrainingPitch.Create(5, swipe: true);
        SoccerPlayer me = pitch.ControlledPlayer!;
        me.SetPosition(Vector3.Zero, true);
        Vector3 place = new(8, 0, 0);
        pitch.PlaceBall(isThere ? place : -5 * place);
        Vector3 seen = pitch.World.Stage.Camera!.WorldToScreen(place);
        pitch.World.Input.SetMouse(new Vector2(seen.X, seen.Y), false);
        pitch.World.Input.SetKey(Key.MouseRight, true);
        Assert.Equal(isThere, pitch.RunUntil(() => me.Controller.IsSprinting, 0.4f));
    }

    /// <summary>The pointer is at the edge and above him. He must get as far up the pitch as with keys.</summary>
    [Theory]
    [InlineData(1), InlineData(-1)]
    public void A_pointer_at_the_edge_of_the_screen_sprints_as_keys_do(int side)
    {
        const float nearly = 0.75f;
        float byKeys = Sprint(side, byMouse: false), byMouse = Sprint(side, byMouse: true);
        output.WriteLine($"keys {byKeys:0.0}, mouse {byMouse:0.0} units");
        Assert.InRange(byMouse, byKeys * nearly, float.MaxValue);
    }

    /// <summary>The camera is so low that a few steps towards it are only a finger's width on the screen.</summary>
    [Theory, InlineData(0, -8), InlineData(6, -6), InlineData(8, 0)]
    public void A_pointer_a_few_steps_away_leads_him_there(float aside, float up)
    {
        const float nearly = 4.5f;
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        SoccerPlayer me = match.Mine.Players[8]!;
        match.Theirs.Players.Skip(1).LineUpAt(-90 * match.Mine.FieldSide.Attack());
        me.SetPosition(new Vector3(0, 0, 30), true);
        match.GiveBall(me);
        match.Run(2);
        Vector3 place = me.Position + new Vector3(aside, 0, up);
        InputState input = match.World.Input;
        input.SetKey(Key.MouseRight, true);
        match.RunUntil(() => false, 2, () => input.SetMouse(match.Seen(place) * input.ScreenSize, false));
        Assert.InRange(Vector3.Distance(me.Position, place), 0, nearly);
    }

    /// <summary>Beginners hold the button under their first finger. A click or swipe is much shorter.</summary>
    [Fact]
    public void With_the_ball_the_left_button_also_leads_him()
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        SoccerPlayer me = match.Mine.Players[8]!;
        match.Theirs.Players.Skip(1).LineUpAt(-90);
        me.SetPosition(new Vector3(-40, 0, 5), true);
        match.GiveBall(me);
        match.Run(0.6f);
        match.World.Input.SetMouse(new Vector2(0.97f, 0.5f) * match.World.Input.ScreenSize, true);
        match.Run(3.5f); // at first it might be a slow click on the player there
        Assert.True(me is { HasBall: true, Position.X: > -15 }, $"{me.Position} {me.HasBall}");
    }

    /// <summary>However long it takes, it is meant for the player under the pointer.</summary>
    [Theory]
    [InlineData(0.1f), InlineData(0.6f), InlineData(0.9f)]
    public void A_slow_click_on_a_team_mate_is_a_pass_too(float held)
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        match.Run(1);
        SoccerPlayer me = match.Mine.Players[8]!, mate = match.Mine.Players[9]!;
        match.Theirs.Players.Skip(1).LineUpAt(-90 * match.Mine.FieldSide.Attack());
        me.SetPosition(Vector3.Zero, true);
        mate.SetPosition(new Vector3(20, 0, 8), true);
        match.GiveBall(me);
        match.Run(0.3f);
        InputState input = match.World.Input;
        Vector2 at = match.Seen(mate.Position + Vector3.UnitY * 2) * input.ScreenSize;
        input.SetMouse(at, true);
        match.Run(held);
        input.SetMouse(at, false);
        match.Until("he gets it", () => mate.HasBall, 3);
    }

    /// <summary>He is at full speed when the ball arrives.</summary>
    [Theory]
    [InlineData(15), InlineData(40)]
    public void A_clicked_pass_reaches_a_player_who_has_just_started_to_run(float far)
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        match.Run(1);
        SoccerPlayer me = match.Mine.Players[8]!, mate = match.Mine.Players[9]!;
        Vector3 ahead = Vector3.UnitX * match.Mine.FieldSide.Attack();
        match.Theirs.Players.Skip(1).LineUpAt(-90 * ahead.X);
        me.SetPosition(new Vector3(0, 0, -10), true);
        mate.SetPosition(me.Position + new Vector3(0, 0, far), true);
        match.GiveBall(me);
        match.RunUntil(() => false, 0.3f, () => mate.MovePlayerTo(mate.Position + ahead * 20, allowSprint: true));
        Vector2 at = match.Seen(mate.Position + Vector3.UnitY * 2) * match.World.Input.ScreenSize;
        match.World.Input.SetMouse(at, true);
        match.Run(0.1f);
        match.World.Input.SetMouse(at, false);
        match.Until("the pass", () => !match.Ball.HasOwner, 1);
        Assert.InRange(Vector3.Dot(match.Ball.Target - mate.Position, mate.Object.Forward), 1, 12);
    }

    /// <summary>
    /// His number is at the edge of the picture. A click there means him and nobody on the screen, even if the sign has moved or faded while the hand
    /// was on its way, and even if the hand slips.
    /// </summary>
    [Theory]
    [InlineData(0, 0), InlineData(0.6f, 0), InlineData(0.2f, 0.05f)]
    public void A_click_on_a_players_sign_passes_to_him(float late, float slips)
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        match.Run(1);
        SoccerPlayer me = match.Mine.Players[8]!;
        Vector3 ahead = Vector3.UnitX * match.Mine.FieldSide.Attack();
        match.Theirs.Players.Skip(1).LineUpAt(-90 * ahead.X);
        match.Mine.Players.Skip(1).LineUpAt(-80 * ahead.X);
        me.SetPosition(Vector3.Zero, true);
        match.GiveBall(me);
        match.Run(0.8f);
        InputState input = match.World.Input;
        Widget? sign = null;
        match.Until("his number", () => (sign = match.World.Ui.Find("who is outside the picture")) is { Alpha: > 0.5f }, 2);
        Vector2 at = match.World.Ui.ToPixel(sign!.Offset + new Vector2(sign.Width / 2));
        SoccerPlayer outside = PlayerInputManager.Instance!.LikelyReceiver!, near = match.Mine.Players.Last(p => p != me && p != outside)!;
        match.RunUntil(() => false, late, () => near.SetPosition(me.Position + ahead * 12, true));
        input.SetMouse(at, true);
        match.Run(0.08f);
        input.SetMouse(at + new Vector2(0, slips * input.ScreenSize.Y), false);
        match.Until("the pass", () => me.PassTarget != null, 0.5f);
        Assert.Equal(outside, me.PassTarget);
    }

    /// <summary>An arrow answers at once. Soon he runs to the pointer, or if he is there, away from an opponent who comes for the ball.</summary>
    [Theory, InlineData(15), InlineData(0)]
    public void The_left_button_held_with_the_ball_is_answered(float away)
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        match.Run(1);
        SoccerPlayer me = match.Mine.Players[8]!, rival = match.Theirs.Players[6]!;
        Vector3 ahead = Vector3.UnitX * match.Mine.FieldSide.Attack();
        match.Theirs.Players.Skip(1).LineUpAt(-90 * ahead.X);
        match.Mine.Players.Skip(1).LineUpAt(-80 * ahead.X);
        me.SetPosition(Vector3.Zero, true);
        match.GiveBall(me);
        match.Run(1);
        Vector3 from = me.Position;
        InputState input = match.World.Input;
        input.SetMouse(match.Seen(from + ahead * away) * input.ScreenSize, true);
        match.Run(0.05f);
        Assert.True(PlayerInputManager.Instance!.Trail.Visible);
        if (away == 0) rival.SetPosition(from + ahead * 9, true);
        match.Run(1);
        Vector3 ran = me.Position - from;
        Assert.True((away > 0 ? ran.X * ahead.X : ran.Length()) > 2 && me.HasBall, $"he ran {ran}, {match}");
    }

    /// <returns>How far he has moved along the pitch.</returns>
    private static float Sprint(int side, bool byMouse)
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        SoccerPlayer me = match.Mine.Players[8]!;
        match.Theirs.Players.Skip(1).LineUpAt(-90 * side);
        me.SetPosition(new Vector3(-40 * side, 0, 5), true);
        match.GiveBall(me);
        match.Run(0.6f);
        float from = me.Position.X;
        InputState input = match.World.Input;
        if (byMouse) input.SetMouse(new Vector2(side > 0 ? 0.97f : 0.03f, 0.5f) * input.ScreenSize, false);
        else input.SetKey(Key.J, true);
        input.SetKey(byMouse ? Key.MouseRight : side > 0 ? Key.Right : Key.Left, true);
        match.Run(5);
        return (me.Position.X - from) * side;
    }
}
