using System.Numerics;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

/// <summary>From keys, sticks and fingers to the legs of the steered man.</summary>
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

        // A full turn takes a quarter of a second, a stop half a one.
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

    /// <summary>He turns at once, and takes no step the other way first.</summary>
    [Fact]
    public void Who_stands_with_the_ball_turns_round_on_the_spot()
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
    public void Two_keys_lead_slantwise_however_high_the_camera_stands(float pitchDown)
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

    /// <summary>Nobody leads a thumb back exactly to where it came from.</summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_stick_led_back_to_its_middle_stops_him(bool swipe)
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
        Assert.True(pitch.ControlledPlayer!.HasBall); // the end of the hold is no pass
    }

    [Theory]
    [InlineData(null), InlineData(Key.Right)]
    public void He_leaves_a_goalkeeper_who_has_the_ball_room_to_throw(Key? towardsHim)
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

    /// <summary>He cannot run for a second, but he sways where the keys say: nobody thinks that they are dead.</summary>
    [Fact]
    public void Who_has_lost_the_ball_fights_for_his_balance_where_the_keys_say()
    {
        Assert.InRange((Swayed(Key.Right) - Swayed(Key.Left)).X, 0.6f, 4);

        static Vector3 Swayed(Key key)
        {
            PlayedMatch match = new PlayedMatch().KickOff();
            match.Run(1);
            SoccerPlayer me = match.Game.ControlledPlayer!;
            me.GiveBall(null);
            me.Controller.Stagger(slide: false);
            match.Run(0.15f);
            Vector3 before = me.Position;
            match.Press(key, 0.5f);
            return me.Position - before;
        }
    }

    /// <summary>A key that runs beside the mouse does not count.</summary>
    [Fact]
    public void One_row_of_hints_tells_the_hand_that_kicks()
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
        Assert.Contains("Shift", caps); // no hand is left for J

        Widget Told() => Assert.Single(match.World.Ui.Find("control hints")!.Children, row => row.Visible);
    }

    /// <summary>He looks for what to do before he clicks; but a mouse that is only knocked against tells nothing.</summary>
    [Theory]
    [InlineData(0.02f, false), InlineData(0.3f, true)]
    public void At_a_throw_in_hints_follow_who_takes_the_mouse(float way, bool tellsMouse)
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

    /// <summary>Wherever men stand: play has stopped for him, and he may never have thrown one in.</summary>
    [Fact]
    public void A_throw_in_tells_what_to_do()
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
    public void Who_loses_the_ball_as_he_presses_for_a_trick_does_not_slide(bool hasItAtFirst)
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
    /// "Pass" while they have the ball, or play it to one of theirs, is a lie; "switch" while he has it, too. Only what has just come stays for half
    /// a second.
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

    /// <summary>The left hand on J K L or on A S D: the hints name the keys it uses, and do not change with every step.</summary>
    [Fact]
    public void Hints_name_the_keys_under_the_hand_that_plays()
    {
        TrainingPitch pitch = TrainingPitch.Create(1);
        Assert.Equal("KKSSKKKSS", string.Concat(((Key[])[Key.K, Key.W, Key.Right, Key.S, Key.K, Key.Up, Key.J, Key.S, Key.Right]).Select(Told)));

        string Told(Key key)
        {
            bool runsByArrow = key is Key.S; // otherwise it would run itself
            pitch.World.Input.SetKey(Key.Left, runsByArrow);
            pitch.World.Input.SetKey(key, true);
            pitch.Run(0.1f);
            pitch.World.Input.SetKey(key, false);
            pitch.Run(0.1f);
            return PlayerInputManager.Instance!.Keys.CapOf(ControlAction.Pass);
        }
    }

    /// <summary>D runs for whoever runs on letters, also after he has picked a button by the arrows.</summary>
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

    /// <summary>Whoever has free grass before him is caught when he turns or tires, not at once.</summary>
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
        match.Run(2); // his pursuer has turned round at once
        Assert.True(me.HasBall, $"{match}");
        Assert.InRange((me.Position.X - him.Position.X) * ahead, lead - 1.5f, 20);
    }

    /// <summary>The picture turns a little while he runs, and "along the line" becomes "along and out".</summary>
    [Theory]
    [InlineData(0.3f, true), InlineData(1, false)]
    public void Who_runs_about_along_the_line_stays_inside(float outwards, bool staysInside)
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

    /// <summary>The stick was for the man before him, say towards a corner of the goal: it does not lead him over the line.</summary>
    [Fact]
    public void Whoever_gets_a_rebound_is_not_led_off_by_the_stick_of_the_man_before()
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
        Assert.True(now.Object.Forward.X * ahead < -0.7f); // still held, it is meant for him
    }

    [Fact]
    public void Who_has_slid_in_vain_gets_up_sooner_when_he_is_wanted()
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
    /// His leg is there before the carrier is away: it wins the ball, or sends it off as it leaves the other one's foot. From right behind no leg gets
    /// past him.
    /// </summary>
    [Theory]
    [InlineData(2, 6, false, true), InlineData(4, -5, false, true), InlineData(1, 4, true, true), InlineData(3, -4, true, true)]
    [InlineData(-6, 0, false, false)]
    public void A_slide_that_is_at_the_ball_in_time_knocks_it_away(float ahead, float aside, bool passes, bool wins)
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
    /// The carrier runs past him, and he pushes to where the ball is: until finger and leg are there it has moved on, and is his all the same. So it is
    /// for a tap on tackle from two steps away.
    /// </summary>
    [Theory, InlineData(Key.PadRightTrigger, 2.5f), InlineData(Key.PadRightTrigger, 4), InlineData(Key.PadB, 3), InlineData(Key.PadB, 6)]
    public void A_press_beside_a_running_carrier_gets_the_ball(Key key, float away)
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

    /// <summary>He has seen the thief: the press is for a slide, and no trick with a ball that is gone.</summary>
    [Fact]
    public void Who_has_just_been_robbed_slides_when_he_is_told()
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
    /// Thumb and finger go down in one frame: the pass is for the man at whom he pushes. And that the stick stays there until the ball has come
    /// leads nobody away from it.
    /// </summary>
    [Theory, InlineData(1), InlineData(6)]
    public void A_stick_that_aims_a_pass_counts_at_once_and_leads_nobody_off_it(int frames)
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

    /// <summary>Nobody leads him since he has won it: he keeps it, and does not carry it home by himself, whoever stands before him.</summary>
    [Theory, InlineData(0), InlineData(4), InlineData(-4)]
    public void Who_has_won_the_ball_does_not_run_home_with_it(float aside)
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
        Vector3 stands = me.Position; // no key that is only held keeps the ball for ever
        pitch.Run(1, () => rival.SetPosition(me.Position + new Vector3(6, 0, aside), true));
        Assert.InRange(Vector3.Distance(stands, me.Position), 0, 1.5f);
    }

    /// <summary>The goal is empty: he has a moment to see it, before the goalkeeper is at his feet again.</summary>
    [Fact]
    public void Who_has_robbed_a_goalkeeper_has_time_to_shoot()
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
        match.Run(0.25f); // by now the user has seen whose it is, and presses to win it
        match.World.Input.SetKey(Key.L, true);
        match.Until("he has it", () => me.HasBall, 3);
        Assert.False(match.RunUntil(() => !me.HasBall, 0.8f), $"{match}");
    }
}
