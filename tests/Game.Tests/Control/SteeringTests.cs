using System.Numerics;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

/// <summary>From keys, sticks and fingers to the movements of the user's player.</summary>
public class SteeringTests
{
    [Theory]
    [InlineData(Key.Right), InlineData(Key.D)]
    public void A_key_moves_him_in_the_next_frame(Key right)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        pitch.World.Input.SetKey(right, true);
        pitch.Run(1 / 60f);
        Assert.True(player.Controller.Speed > 0);
        Vector3 before = player.Position;
        pitch.Run(1);
        Assert.InRange(player.Position.X - before.X, 7, 11);

        // A full turn takes a quarter of a second, a stop half a second.
        pitch.World.Input.SetKey(right, false);
        pitch.World.Input.SetKey(Key.Left, true);
        pitch.Run(0.25f);
        Assert.True(player.Object.Forward.X < -0.8f);
        pitch.World.Input.SetKey(Key.Left, false);
        pitch.Run(0.5f);
        before = player.Position;
        pitch.Run(1);
        Assert.True(Vector3.Distance(before, player.Position) < 0.3f);
    }

    /// <summary>He turns at once, without a step in the wrong direction first.</summary>
    [Fact]
    public void A_player_who_stands_with_the_ball_turns_on_the_spot()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        player.GiveBall(pitch.Ball);
        pitch.World.Input.SetKey(Key.Right, true);
        pitch.Run(0.5f);
        pitch.World.Input.SetKey(Key.Right, false);
        pitch.Run(1.5f);
        float from = player.Position.X, farthest = from;
        pitch.World.Input.SetKey(Key.Left, true);
        pitch.Run(0.5f, () => farthest = MathF.Max(farthest, player.Position.X));
        Assert.InRange(farthest - from, 0, 0.2f);
        Assert.True(player.Position.X < from - 0.5f);
    }

    [Theory]
    [InlineData(15), InlineData(70)]
    public void Two_keys_run_diagonally_at_any_height_of_the_camera(float pitchDown)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!;
        pitch.World.Stage.Camera!.Object.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, pitchDown * MathF.PI / 180);
        pitch.World.Input.SetKey(Key.Right, true);
        pitch.World.Input.SetKey(Key.Up, true);
        pitch.Run(0.5f);
        Vector3 before = player.Position;
        pitch.Run(0.5f);
        Vector3 way = player.Position - before;
        Assert.InRange(way.Z / way.X, 0.85f, 1.15f);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_thumb_on_the_stick_moves_him(bool swipe)
    {
        TrainingPitch pitch = TrainingPitch.Create(1, swipe: swipe);
        SoccerPlayer player = pitch.ControlledPlayer!;
        Vector3 before = player.Position;
        InputState input = pitch.World.Input;
        input.SetFinger(1, new Vector2(160, 140), true);
        pitch.Run(0.2f);
        input.SetFinger(1, new Vector2(250, 140), true);
        pitch.Run(1);
        Assert.True(player.Position.X - before.X > 6, $"ran from {before} to {player.Position}");
        input.SetFinger(1, new Vector2(250, 140), false);
        pitch.Run(1);
        Assert.False(player.Controller.IsMoving);
    }

    /// <summary>A thumb never returns exactly to the middle.</summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_stick_back_near_its_middle_stops_him(bool swipe)
    {
        TrainingPitch pitch = TrainingPitch.Create(1, swipe: swipe);
        SoccerPlayer player = pitch.ControlledPlayer!;
        InputState input = pitch.World.Input;
        Vector2 middle = pitch.Controls.Joystick.Centre;
        input.SetFinger(1, middle, true);
        pitch.Run(0.2f);
        input.SetFinger(1, middle + new Vector2(0, 90), true);
        pitch.Run(1);
        Vector3 before = player.Position;
        input.SetFinger(1, middle + new Vector2(8, 2), true);
        pitch.Run(1);
        Assert.False(player.Controller.IsMoving);
        Assert.InRange(player.Position.X - before.X, -0.5f, 0.5f);
    }

    [Fact]
    public void A_finger_held_on_the_pitch_sends_him_after_the_ball()
    {
        TrainingPitch pitch = TrainingPitch.Create(1, swipe: true);
        pitch.PlaceBall(pitch.ControlledPlayer!.Position + new Vector3(0, 0, -15));
        pitch.World.Input.SetFinger(1, new Vector2(900, 400), true);
        Assert.True(pitch.RunUntil(() => pitch.ControlledPlayer!.HasBall, 3));
        pitch.World.Input.SetFinger(1, new Vector2(900, 400), false);
        pitch.Run(0.5f);
        Assert.True(pitch.ControlledPlayer!.HasBall); // releasing a held key is no pass
    }

    [Theory]
    [InlineData(null), InlineData(Key.Right)]
    public void He_keeps_his_distance_from_a_goalkeeper_with_the_ball(Key? towardsHim)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer player = pitch.ControlledPlayer!, keeper = pitch.Away.Players[0]!;
        keeper.GiveBall(pitch.Ball, toHands: true);
        player.SetPosition(keeper.Position - Vector3.UnitX * 4, true);
        if (towardsHim is { } key) pitch.World.Input.SetKey(key, true);
        pitch.Run(2);
        Assert.True(keeper.BallInHands);
        Assert.InRange(Vector3.Distance(player.Position, keeper.Position), 8, 13);
    }

    /// <summary>One sees him stumble, but the next direction already counts. Otherwise the keys would seem dead.</summary>
    [Theory]
    [InlineData(Key.Left), InlineData(Key.Right)]
    public void A_player_who_has_lost_the_ball_soon_runs_where_the_keys_point(Key key)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer me = match.Game.ControlledPlayer!;
        me.GiveBall(null);
        me.Controller.Stagger(slide: false);
        match.Run(0.15f);
        Assert.True(me.Controller is NewPlayerController { IsStaggerFallFull: true });
        match.World.Input.SetKey(key, true);
        match.Run(0.4f);
        float before = me.Position.X;
        match.Run(0.1f);
        Assert.InRange((me.Position.X - before) * (key == Key.Right ? 1 : -1), 0.5f, 2);
    }

    /// <summary>A key that only runs, next to the mouse, doesn't count.</summary>
    [Fact]
    public void The_hints_name_the_keys_of_the_hand_that_kicks()
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        match.Press(Key.K);
        Widget byKeys = Told();
        match.World.Input.SetMouse(match.World.Input.ScreenSize / 2, true);
        match.Run(0.05f);
        match.World.Input.SetMouse(match.World.Input.ScreenSize / 2, false);
        match.Press(Key.D, 0.3f);
        Assert.NotSame(byKeys, Told());
        string[] caps = [.. Told().Texts().Select(text => text.Value)];
        Assert.Contains("W A S D", caps);
        Assert.Contains("Shift", caps); // no hand is free for J

        Widget Told() => Assert.Single(match.World.Ui.Find("control hints")!.Children, row => row.Visible);
    }

    /// <summary>He reads the hints before he clicks. But an accidental bump of the mouse doesn't count.</summary>
    [Theory]
    [InlineData(0.02f, false), InlineData(0.3f, true)]
    public void At_a_throw_in_the_hints_change_when_the_user_takes_the_mouse(float way, bool tellsMouse)
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        match.Press(Key.K);
        match.GetThrowIn(x: -20);
        match.Run(0.5f);
        Vector2 picture = match.World.Input.ScreenSize;
        match.World.Input.SetMouse(match.World.Input.Pointer + new Vector2(0, picture.Y * way), false);
        match.Run(0.5f);
        Widget told = Assert.Single(match.World.Ui.Find("control hints")!.Children, row => row.Visible);
        Assert.Equal(tellsMouse, told.Texts().Any(text => text.Value == "Click where the ball should go"));
    }

    /// <summary>Play waits for the user, and it may be his first throw-in. So he gets a hint wherever players stand.</summary>
    [Fact]
    public void A_throw_in_tells_the_user_what_to_do()
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        match.Run(1);
        match.GetThrowIn(x: -20);
        match.Run(0.5f);
        Widget hints = match.World.Ui.Find("control hints")!;
        Assert.False(match.RunUntil(() => !hints.IsShown || hints.Alpha < 0.9f, 3, eachFrame: () =>
        {
            Vector3? corner = PlayerInputManager.Instance!.Pointing.PitchUnder(match.World.Input.ScreenSize * new Vector2(0.85f, 0.05f));
            match.Theirs.Players[5]!.SetPosition(corner!.Value, true);
        }));
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_trick_pressed_just_as_the_ball_is_lost_is_no_slide(bool hasItAtFirst)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer me = match.Mine.Players[6]!, rival = match.Theirs.Players[6]!;
        rival.SetPosition(me.Position + new Vector3(4, 0, 0), true);
        match.GiveBall(hasItAtFirst ? me : rival);
        if (!hasItAtFirst) match.Game.SwitchControlledPlayer(me, ignoreTimer: true, force: true);
        match.Run(0.3f);
        match.World.Input.SetKey(Key.J, true);
        match.Run(0.05f);
        if (hasItAtFirst) match.GiveBall(rival);
        match.Run(0.05f);
        match.World.Input.SetKey(Key.J, false);
        Assert.Equal(!hasItAtFirst, match.RunUntil(() => me.HasJustSlid, 0.5f));
    }

    /// <summary>
    /// "Pass" would be wrong while the opponents have the ball or pass it, and "switch" while the user has it. Only a hint that has just appeared
    /// stays for half a second.
    /// </summary>
    [Fact]
    public void Hints_know_who_has_the_ball()
    {
        int told = 0, wrong = 0, longestWrong = 0, untilTheyHaveIt = 0, wrongInTheAir = 0;
        for (ulong seed = 4; seed <= 6; seed++)
        {
            PlayedMatch match = new PlayedMatch(seed).KickOff();
            match.World.Create("user").Add(new HumanBot(Skill.Good));
            Widget hints = match.World.Ui.Find("control hints")!;
            int inTheAir = 0, wrongSince = 0;
            match.RunUntil(() => false, 150, eachFrame: () =>
            {
                if (!hints.IsShown || PlayerInputManager.Instance is not { IsOpenPlay: true, Task: SetPieceTask.None }) return;
                bool isForDefence = hints.Children.Single(row => row.Visible).Texts().Any(text => text.Value == "Switch");
                if (match.Ball.Owner?.ParentTeam is { } owners)
                {
                    told++;
                    wrong = isForDefence == (owners == match.Mine) ? wrong + 1 : 0;
                    longestWrong = Math.Max(longestWrong, wrong);
                    if (owners == match.Theirs) (untilTheyHaveIt, wrongInTheAir) = (untilTheyHaveIt + inTheAir, wrongInTheAir + wrongSince);
                    inTheAir = wrongSince = 0;
                }
                else if (match.Ball.PreviousOwner?.ParentTeam == match.Theirs)
                {
                    inTheAir++;
                    if (!isForDefence) wrongSince++;
                }
            });
        }
        Assert.True(told > 1000 && untilTheyHaveIt > 300, $"{told} frames with somebody, {untilTheyHaveIt} on the way to them");
        Assert.InRange(longestWrong, 0, 31);
        Assert.InRange(wrongInTheAir, 0, untilTheyHaveIt / 8);
    }

    /// <summary>The left hand plays on J K L or on A S D. The hints name the keys that it uses, and don't change with every step.</summary>
    [Fact]
    public void Hints_name_the_keys_under_the_hand_that_plays()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        Assert.Equal("KKSSKKKSS", string.Concat(((Key[])[Key.K, Key.W, Key.Right, Key.S, Key.K, Key.Up, Key.J, Key.S, Key.Right]).Select(Told)));

        string Told(Key key)
        {
            bool runsByArrow = key is Key.S; // otherwise this key would run
            pitch.World.Input.SetKey(Key.Left, runsByArrow);
            pitch.World.Input.SetKey(key, true);
            pitch.Run(0.1f);
            pitch.World.Input.SetKey(key, false);
            pitch.Run(0.1f);
            return PlayerInputManager.Instance!.Keys.CapOf(ControlAction.Pass);
        }
    }

    /// <summary>D still runs for a user of W A S D after he has chosen a button with the arrows.</summary>
    [Fact]
    public void Arrows_in_a_window_do_not_change_which_keys_run()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        pitch.ControlledPlayer!.GiveBall(pitch.Ball);
        pitch.World.Strike(Key.W, 0.2f);
        Canvas window = pitch.World.Ui.Add(new Canvas(WindowLayers.Popup) { TakesKeys = true });
        pitch.World.Strike(Key.Down, 0.1f);
        window.Close();
        pitch.World.Strike(Key.D, 0.6f);
        Assert.True(pitch.ControlledPlayer.HasBall);
    }

    /// <summary>With free grass ahead, he is only caught when he turns or gets tired.</summary>
    [Theory]
    [InlineData(2), InlineData(5)]
    public void A_fresh_sprinter_with_the_ball_keeps_his_lead(ulong seed)
    {
        const float lead = 5;
        PlayedMatch match = new PlayedMatch(seed).KickOff();
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer me = match.Mine.Players[6]!, him = match.Theirs.Players[6]!;
        match.Theirs.Players.Concat(match.Mine.Players).Where(p => p!.Type == FieldObjectType.FieldPlayer).LineUpAt(-60 * ahead);
        me.SetPosition(new Vector3(-40 * ahead, 0, 5), true);
        him.SetPosition(me.Position with { X = (-40 - lead) * ahead }, true);
        me.SetAngle(90 * ahead);
        match.GiveBall(him); // the kick-off is over: whoever gets it from there would not be hunted yet
        match.GiveBall(me);
        match.World.Input.SetKey(ahead > 0 ? Key.D : Key.A, true);
        match.World.Input.SetKey(Key.J, true);
        match.Run(2); // the pursuer has turned by now
        Assert.True(me.HasBall, $"{match}");
        Assert.InRange((me.Position.X - him.Position.X) * ahead, lead - 1.5f, 20);
    }

    /// <summary>The camera turns slightly while he runs, so a key that pointed along the line soon points outwards.</summary>
    [Theory]
    [InlineData(0.3f, true), InlineData(1, false)]
    public void A_run_roughly_along_the_line_stays_on_the_pitch(float outwards, bool staysInside)
    {
        PlayedMatch match = new PlayedMatch(2).KickOff();
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer me = match.Mine.Players[6]!;
        match.Theirs.Players.Concat(match.Mine.Players).Where(p => p!.Type == FieldObjectType.FieldPlayer).LineUpAt(-60 * ahead);
        me.SetPosition(new Vector3(-30 * ahead, 0, 56), true);
        match.GiveBall(me);
        match.World.Input.SetStick(Vector2.Normalize(new Vector2(ahead, outwards)));
        match.World.Input.SetKey(Key.PadRightTrigger, true);
        Assert.Equal(!staysInside, match.RunUntil(() => match.Ball.Position.Z > PitchMeasures.HalfWidth, 4));
        Assert.Equal(staysInside, me.Position.X * ahead > 5);
    }

    /// <summary>
    /// The stick was held for the previous player, for example towards a corner of the goal. It must not lead the new one over the line.
    /// </summary>
    [Fact]
    public void The_new_player_at_a_rebound_ignores_the_old_direction_of_the_stick()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer before = match.Mine.Players[8]!, now = match.Mine.Players[9]!;
        match.Theirs.Players.Skip(1).LineUpAt(-60 * ahead);
        before.SetPosition(new Vector3(40 * ahead, 0, 0), true);
        now.SetPosition(new Vector3(60 * ahead, 0, 10), true);
        match.GiveBall(before);
        match.World.Input.SetKey(ahead > 0 ? Key.A : Key.D, true);
        match.Run(0.6f);
        match.GiveBall(now);
        match.Run(0.1f);
        Assert.Equal(now, match.Game.ControlledPlayer);
        float from = now.Position.X * ahead;
        match.Run(0.2f);
        Assert.InRange(now.Position.X * ahead - from, -0.2f, 5);
        match.Run(0.8f);
        Assert.True(now.Object.Forward.X * ahead < -0.7f); // if it is still held, it is meant for him
    }

    [Fact]
    public void After_a_missed_slide_he_gets_up_sooner_when_the_user_needs_him()
    {
        Assert.InRange(Lies(isWanted: false) - Lies(isWanted: true), 0.3f, 1);

        static float Lies(bool isWanted)
        {
            TrainingPitch pitch = TrainingPitch.Create(1);
            SoccerPlayer me = pitch.ControlledPlayer!;
            pitch.PlaceBall(me.Position + new Vector3(0, 0, -30));
            pitch.World.Strike(Key.J);
            Assert.True(pitch.RunUntil(() => me.Controller.IsOnTheGround, 1));
            double since = pitch.World.Time.Now;
            pitch.World.Input.SetKey(Key.Left, isWanted);
            Assert.True(pitch.RunUntil(() => !me.Controller.IsOnTheGround, 4));
            return (float)(pitch.World.Time.Now - since);
        }
    }

    /// <summary>
    /// If his leg arrives before the carrier has left, it wins the ball or deflects it. From directly behind, no leg gets past the carrier.
    /// </summary>
    [Theory]
    [InlineData(2, 6, false, true), InlineData(4, -5, false, true), InlineData(1, 4, true, true), InlineData(3, -4, true, true)]
    [InlineData(-6, 0, false, false)]
    public void A_slide_that_reaches_the_ball_in_time_knocks_it_away(float ahead, float aside, bool passes, bool wins)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer me = pitch.ControlledPlayer!, carrier = pitch.Away.Players[1]!;
        carrier.SetPosition(Vector3.Zero, true);
        carrier.SetAngle(90);
        carrier.GiveBall(pitch.Ball);
        pitch.Run(0.4f);
        me.SetPosition(carrier.Position + new Vector3(ahead, 0, aside), true);
        me.Controller.LookAt(pitch.Ball.Position);
        pitch.World.Strike(Key.J);
        if (passes) carrier.PassBall(carrier.Position + new Vector3(30, 0, 0));
        Assert.Equal(wins, pitch.RunUntil(() => pitch.Ball.PreviousOwner == me || me.HasBall, 1));
    }

    /// <summary>
    /// The carrier runs past, and the user points to the ball. By the time finger and leg get there, it has moved on, but he still wins it. The same
    /// holds for a tap on tackle from two steps away.
    /// </summary>
    [Theory, InlineData(Key.PadRightTrigger, 2.5f), InlineData(Key.PadRightTrigger, 4), InlineData(Key.PadB, 3), InlineData(Key.PadB, 6)]
    public void A_press_next_to_a_running_carrier_wins_the_ball(Key key, float away)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer me = pitch.ControlledPlayer!, carrier = pitch.Away.Players[1]!;
        me.SetPosition(new Vector3(0, 0, 60), true);
        carrier.SetPosition(new Vector3(20, 0, 0), true);
        carrier.SetAngle(-90);
        carrier.GiveBall(pitch.Ball);
        carrier.MovePlayerTo(new Vector3(-80, 0, 0), allowSprint: false);
        pitch.Run(1);
        Vector3 aside = Vector3.Normalize(new(-1, 0, 1));
        me.SetPosition(pitch.Ball.Position + aside * away, true);
        pitch.World.Input.SetStick(new Vector2(-aside.X, -aside.Z));
        pitch.Run(0.05f);
        pitch.World.Input.SetKey(key, true);
        pitch.Run(0.12f);
        pitch.World.Input.SetKey(key, false);
        Assert.True(pitch.RunUntil(() => !carrier.HasBall, 1));
    }

    /// <summary>The user has seen the opponent take the ball, so the press means a slide, not a trick.</summary>
    [Fact]
    public void A_player_who_has_just_lost_the_ball_slides_on_command()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer me = match.Mine.Players[6]!, rival = match.Theirs.Players[6]!;
        rival.SetPosition(me.Position + new Vector3(4, 0, 0), true);
        match.GiveBall(me);
        match.Run(0.3f);
        match.GiveBall(rival);
        me.Controller.Stagger(slide: false);
        match.Run(0.25f);
        match.Press(Key.J);
        match.Until("he slides", () => me.Controller.IsSlideFull(), 0.6f);
    }

    /// <summary>
    /// Stick and key are pressed in the same frame, so the pass goes where the stick points. If the stick stays there until the ball arrives, it
    /// doesn't lead the receiver away from it.
    /// </summary>
    [Theory, InlineData(1), InlineData(6)]
    public void A_stick_that_aims_a_pass_counts_at_once_and_does_not_lead_the_receiver_away(int frames)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer passer = pitch.ControlledPlayer!, near = pitch.Home.Players[2]!, far = pitch.Home.Players[3]!;
        pitch.Away.Players.LineUpAt(80);
        foreach ((SoccerPlayer man, Vector3 place) in new[] { (passer, default), (near, new Vector3(-9, 0, -12)), (far, new(-45, 0, 12)) })
            man.SetPosition(place, true);
        passer.GiveBall(pitch.Ball);
        InputState input = pitch.World.Input;
        input.SetStick(new Vector2(-1, 0.2f));
        pitch.Run(0.4f);
        input.SetStick(new Vector2(-0.6f, -0.8f));
        input.SetKey(Key.PadA, true);
        pitch.Run(frames / 60f);
        input.SetKey(Key.PadA, false);
        Assert.True(pitch.RunUntil(() => near.HasBall, 2), $"{pitch.Ball.Position}, {near.Position}");
    }

    /// <summary>Without any input he keeps the ball, and doesn't carry it back towards his own goal, whoever stands in front of him.</summary>
    [Theory, InlineData(0), InlineData(4), InlineData(-4)]
    public void A_player_who_has_just_won_the_ball_does_not_run_back_with_it(float aside)
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        SoccerPlayer me = pitch.ControlledPlayer!, rival = pitch.Away.Players[1]!;
        me.SetPosition(default, true);
        rival.SetPosition(new Vector3(3, 0, 0), true);
        rival.GiveBall(pitch.Ball);
        pitch.Run(0.4f);
        pitch.World.Input.SetKey(Key.L, true);
        Assert.True(pitch.RunUntil(() => me.HasBall, 2));
        float from = me.Position.X;
        pitch.Run(2, () => rival.SetPosition(me.Position + new Vector3(6, 0, aside), true));
        Assert.True(me.HasBall && me.Position.X > from - 1, $"from {from} to {me.Position}");
        pitch.Run(1);
        Vector3 stands = me.Position; // a key that is only held doesn't protect the ball forever
        pitch.Run(1, () => rival.SetPosition(me.Position + new Vector3(6, 0, aside), true));
        Assert.InRange(Vector3.Distance(stands, me.Position), 0, 1.5f);
    }

    /// <summary>The goal is empty, and the user needs a moment to see that before the goalkeeper attacks again.</summary>
    [Fact]
    public void After_taking_the_ball_from_a_goalkeeper_there_is_time_to_shoot()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        int ahead = match.Mine.FieldSide.Attack();
        SoccerPlayer me = match.Mine.Players[9]!, keeper = match.Theirs.Brankar!;
        match.Theirs.Players.Skip(1).LineUpAt(-60 * ahead);
        keeper.SetPosition(new Vector3(84 * ahead, 0, 0), true);
        me.SetPosition(new Vector3(80 * ahead, 0, 0), true);
        match.GiveBall(keeper);
        match.Game.SwitchControlledPlayer(me, ignoreTimer: true, force: true);
        match.Run(0.25f); // by now the user has seen who has it, and presses to win it
        match.World.Input.SetKey(Key.L, true);
        match.Until("he has it", () => me.HasBall, 3);
        Assert.False(match.RunUntil(() => !me.HasBall, 0.8f), $"{match}");
    }
}
