using System.Numerics;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

public class RestartTests
{
    public enum Restart { ThrowIn, Corner, GoalKick }

    public enum Hands { Keys, Space, Swipes, Buttons }

    /// <summary>For every line, both teams and all input devices: the right team gets the ball and can play it, and play continues.</summary>
    [Theory]
    [InlineData(Hands.Keys, true), InlineData(Hands.Space, true), InlineData(Hands.Swipes, true), InlineData(Hands.Buttons, true)]
    [InlineData(Hands.Keys, false), InlineData(Hands.Swipes, false)]
    public void The_ball_comes_back_from_every_line(Hands hands, bool userIsHome)
    {
        PlayedMatch match = new PlayedMatch(userIsHome: userIsHome, swipe: hands == Hands.Swipes).KickOff();
        for (int half = 0; half < 2; half++)
        {
            foreach (Restart restart in Enum.GetValues<Restart>())
                foreach (bool mine in (bool[])[true, false])
                    foreach (int side in (int[])[-1, 1])
                        Play(match, restart, mine, side, hands);
            if (half > 0) break;
            match.EndPeriod();
            match.Continue();
            match.Begin();
        }
    }

    /// <summary>Otherwise the ball would never leave the pitch. In the middle of the pitch, the winner of a tackle keeps it in play.</summary>
    /// <param name="toTheirLine">Distance to the tackler's own goal line, in units.</param>
    [Theory, InlineData(80, 6, true), InlineData(5, 30, true), InlineData(80, 50, false)]
    public void A_computer_player_who_tackles_near_a_line_puts_the_ball_out(float toTheirLine, float toTouchLine, bool isOut)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer me = match.Mine.Players[8]!, him = match.Theirs.Players[3]!;
        int ahead = match.Mine.FieldSide.Attack();
        match.Run(1);
        me.SetPosition(new Vector3((PitchMeasures.HalfLength - toTheirLine) * ahead, 0, PitchMeasures.HalfWidth - toTouchLine), true);
        match.GiveBall(me);
        match.Run(0.5f);
        him.SetPosition(match.Ball.Position.Flat() + Vector3.UnitX * ahead, true);
        him.SetTackleTarget(me);
        him.FinishTackling(slide: false);
        Assert.False(me.HasBall);
        Assert.Equal(isOut, !PitchMeasures.IsOnLawn(match.Ball.Target));
    }

    /// <summary>When he swings back his arm, the ball in his hand is behind the line.</summary>
    [Fact]
    public void A_ball_in_a_goalkeepers_hands_on_the_line_is_not_out()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        SoccerPlayer keeper = match.Theirs.Brankar!;
        Vector3 line = match.GoalLine(match.Theirs);
        foreach (float z in (ReadOnlySpan<float>)[0, PitchMeasures.GoalHalfWidth + 3])
        {
            keeper.SetPosition(line * 0.985f + new Vector3(0, 0, z), useDefaultY: true);
            match.GiveBall(keeper, toHands: true);
            match.Run(0.1f);
            keeper.SetPosition(line * 1.03f + new Vector3(0, 0, z), useDefaultY: true);
            match.Run(0.1f);
            keeper.SetPosition(line * 0.985f + new Vector3(0, 0, z), useDefaultY: true);
            match.Run(1);
            Assert.True(match.Game.IsPlaying && match.Score == (0, 0), match.ToString());
        }
    }

    /// <summary>Otherwise the user would only have to wait where the ball always comes down.</summary>
    [Fact]
    public void Goalkeepers_kick_to_different_team_mates()
    {
        const int kicks = 9, most = 5;
        const float sameSpot = 12; // units
        PlayedMatch match = new PlayedMatch().KickOff();
        Game game = match.Game;
        var places = new List<Vector3>();
        while (places.Count < kicks)
        {
            match.Until("open play", () => game is { IsPlaying: true, WasGK_KickIn: false, State: GameState.Match, LockedByKickoff: false }, 20);
            match.KickOut(match.Mine, match.GoalLine(match.Theirs) with { Z = 30 });
            match.Until("their goal kick", () => game.IsKickIn);
            match.Until("the kick", () => game.IsPlaying && !match.Ball.HasOwner, 8);
            places.Add(match.Ball.Target);
        }
        Assert.InRange(places.Max(p => places.Count(q => Vector3.Distance(p, q) < sameSpot)), 1, most);
    }

    /// <summary>Otherwise nobody could take the throw-in, and the match would be stuck.</summary>
    [Fact]
    public void A_late_goalkeepers_kick_does_not_take_the_ball_from_a_throw_in()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        Game game = match.Game;
        match.Until("open play", () => game.IsPlaying && !game.LockedByKickoff, 20);
        match.KickOut(match.Theirs, new Vector3(20, 0, PitchMeasures.HalfWidth));
        match.Until("throw-in", () => game.IsThrowIn, 5);
        match.Theirs.Brankar!.ShootFinished(fromGround: true, pass: false);
        Assert.Same(match.Mine, game.Ball.Owner?.ParentTeam);
    }

    private static void Play(PlayedMatch match, Restart restart, bool mine, int side, Hands hands)
    {
        Game game = match.Game;
        if (game.Clock.GameMinutes % 45 > 40) game.Clock.SetGameTime(game.Clock.IsFirstHalf ? 5 : 50, 0);
        (Team taking, Team other) = mine ? (match.Mine, match.Theirs) : (match.Theirs, match.Mine);
        string what = $"{restart} {(mine ? "mine" : "theirs")} at {side} by {hands} in {game.Clock.GameMinutes}'";
        match.Until($"open play before {what}",
            () => game.IsPlaying && !game.WasGK_KickIn && game.State == GameState.Match && !game.LockedByKickoff, 20);
        match.KickOut(other, restart switch
        {
            Restart.ThrowIn => new Vector3(20 * side, 0, side * PitchMeasures.HalfWidth),
            Restart.Corner => match.GoalLine(other) with { Z = 30 * side },
            _ => match.GoalLine(taking) with { Z = 30 * side },
        });
        match.Until($"whistle for {what}", () => !game.IsPlaying, 3);
        match.Run(0.2f);
        foreach (SoccerPlayer? p in taking.Players) p?.Lock(true); // the wipe may come during a tackle or kick
        match.Until($"{what} is set up", () => restart switch
        {
            Restart.ThrowIn => game.IsThrowIn,
            Restart.Corner => game.State == GameState.Corner && game.Ball.HasOwner,
            _ => game.IsKickIn,
        } && !game.Screens.Transition.IsAnimating);
        Assert.Equal(taking, game.Ball.Owner?.ParentTeam);
        match.Run(0.2f);
        if (mine) Take(match, restart, hands);
        else if (restart == Restart.Corner) Assert.False(game.Controls!.Allowed.HasFlag(Control.Orders.Can.Shoot), "shoots at their corner");
        match.Until($"{what} is played", () => game.IsPlaying && !game.Ball.HasOwner, 8);
        Assert.Equal(GameState.Match, game.State);
        Assert.True(game.Controls!.Allowed.HasFlag(Control.Orders.Can.Play), $"after {what} he may only {game.Controls.Allowed}");
        match.Run(0.5f);
    }

    private static void Take(PlayedMatch match, Restart restart, Hands hands)
    {
        if (hands == Hands.Keys) match.Press(restart == Restart.GoalKick ? Key.K : Key.L, 0.4f); // with only one thing to do, both keys work
        else if (hands == Hands.Space) match.Press(Key.Space, 0.1f); // Space continues wherever the match waits
        else if (hands == Hands.Buttons) match.Touch(ShootButton(match));
        else if (restart == Restart.GoalKick) match.Touch(new Vector2(0.5f, 0.3f), new Vector2(0.5f, 0.6f));
        else match.Touch(new Vector2(0.5f, 0.5f));
    }

    /// <summary>The largest button, wherever it leaves space for the taker. Coordinates are shares of the window.</summary>
    private static Vector2 ShootButton(PlayedMatch match)
    {
        match.Touch(new Vector2(0.5f)); // buttons only appear after a touch
        ThumbButton? shoot = null;
        foreach (Canvas canvas in match.World.Ui.Canvases)
            foreach (Widget widget in canvas.Children)
                if (widget is ThumbButton { Visible: true } button && button.Frame.Size.X > (shoot?.Frame.Size.X ?? 0)) shoot = button;
        return match.World.Ui.ToPixel(shoot!.Seen.Center) / match.World.Input.ScreenSize;
    }

    [Fact]
    public void An_interrupted_run_up_starts_again()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.KickOut(match.Mine, match.GoalLine(match.Mine) with { Z = 30 });
        match.Until("their corner", () => match.Game.State == GameState.Corner && match.Ball.Owner is SoccerPlayer { IsLocked: true });
        var taker = (SoccerPlayer)match.Ball.Owner!;
        taker.Controller.Stretch(true);
        match.Run(1);
        taker.Controller.Stretch(false);
        match.Until("the corner is kicked", () => match.Game.State == GameState.Match, 8);
    }

    /// <summary>He can't act yet, but the ring shows that the press was noticed.</summary>
    [Theory]
    [InlineData(Key.K, true), InlineData(Key.L, true), InlineData(Key.J, true), InlineData(Key.L, false), InlineData(null, false)]
    public void A_press_before_the_opponents_restart_is_answered(Key? key, bool isCorner)
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        match.KickOut(match.Mine, isCorner ? match.GoalLine(match.Mine) with { Z = 30 } : new Vector3(0, 0, PitchMeasures.HalfWidth));
        match.Until("their restart", () => (isCorner ? match.Game.State == GameState.Corner : match.Game.IsThrowIn)
            && match.Ball.HasOwner && !match.Game.Screens.Transition.IsAnimating);
        match.Until("a calm ring", () => match.Game.ControlledPlayer!.Controller.Indicators is { IsComing: false }, 1);
        if (key is { } pressed) match.World.Input.SetKey(pressed, true);
        else match.World.Input.SetMouse(match.World.Input.ScreenSize / 2, true);
        match.Run(0.04f);
        Assert.True(match.Game.ControlledPlayer!.Controller.Indicators!.IsComing);
    }

    /// <summary>His marker stands beside him, so the ball comes to his other side.</summary>
    [Theory, InlineData(-3), InlineData(3)]
    public void A_throw_in_comes_to_the_receivers_free_side(float marker)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.GetThrowIn();
        SoccerPlayer thrower = match.Game.ControlledPlayer!, mate = match.Mine.Players.Skip(1).First(p => p != thrower)!;
        match.Theirs.Players.Skip(1).LineUpAt(80);
        mate.SetPosition(thrower.Position + new Vector3(0, 0, -16), true);
        match.Theirs.Players[5]!.SetPosition(mate.Position + new Vector3(marker, 0, 0), true);
        thrower.ThrowBall(mate);
        Assert.True((thrower.PassPosition.X - mate.Position.X) * marker < -4, $"thrown to {thrower.PassPosition}, he is at {mate.Position}");
    }

    [Fact]
    public void Team_mates_ask_for_a_throw_and_stay_near()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.GetThrowIn();
        SoccerPlayer[] near = [.. match.Mine.Players.Where(p => !p!.HasBall && Vector3.Distance(p.Position, match.Ball.Position) < 35)!];
        Vector3[] before = [.. near.Select(p => p.Position)];
        int moved = 0;
        for (int i = 0; i < 10; i++)
        {
            match.Run(1);
            moved += near.Where((p, k) => Vector3.Distance(p.Position, before[k]) > 1.5f).Count();
            Assert.All(near, p => Assert.InRange(Vector3.Distance(p.Position, match.Ball.Position), 6, 45));
        }
        Assert.True(moved > 10, $"only {moved} times somebody was elsewhere");
    }

    /// <summary>Right is right from any side of the camera, and everything important is visible.</summary>
    [Theory]
    [InlineData(-1, true), InlineData(1, true), InlineData(-1, false), InlineData(1, false)]
    public void A_corner_is_aimed_as_it_looks_on_the_screen(int side, bool userIsHome)
    {
        PlayedMatch match = new PlayedMatch(userIsHome: userIsHome).KickOff();
        match.GetCorner(side);
        Camera eyes = match.World.Stage.Camera!;
        match.Run(0.2f);
        Vector3 Landing() => match.Game.PenaltyArrow.Landing;
        SoccerPlayer offered = match.Game.AllPlayers.MinBy(p => Vector3.Distance(p.Position, Landing()))!;
        Assert.True(offered.ParentTeam == match.Mine, $"the first aim is an opponent at {offered.Position}, it lands at {Landing()}");
        foreach ((Key key, Vector2 way) in Ways)
        {
            match.Game.SetShootingArrow(0, 20);
            match.Run(1 / 60f);
            Vector3 before = eyes.WorldToScreen(Landing());
            match.World.Input.SetKey(key, true);
            match.Run(0.3f); // slowly at first
            match.World.Input.SetKey(key, false);
            Vector3 moved = eyes.WorldToScreen(Landing()) - before;
            Assert.True(Vector2.Dot(new Vector2(moved.X, moved.Y), way) > 5, $"{key} moves it by {moved:0}");
        }
        match.Game.SetShootingArrow(0, 20);
        match.Run(1 / 60f);
        Assert.True(eyes.Sees(match.Ball.Position) && eyes.Sees(Landing()) && eyes.Sees(match.GoalLine(match.Theirs) with { Y = 3 }));
        Vector3 spot = match.GoalLine(match.Theirs) * 0.8f;
        float man = eyes.WorldToViewport(spot with { Y = 3.6f }).Y - eyes.WorldToViewport(spot with { Y = 0 }).Y;
        Assert.True(man > 0.06f, $"a man in the box is only {man:P1} of the picture high");
    }

    /// <summary>Also at the far line, where the thrower faces the camera.</summary>
    [Theory]
    [InlineData(-1, Key.Right), InlineData(-1, Key.Left), InlineData(1, Key.Right), InlineData(1, Key.Left)]
    public void A_throw_in_is_aimed_as_it_looks_on_the_screen(int side, Key key)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.GetThrowIn(side: side);
        match.Run(0.5f);
        Vector3 right = match.World.Stage.Camera!.Object.Right;
        match.Press(key, 0.5f);
        Vector3 aim = Vector3.Transform(match.Game.PenaltyArrow.Object.Right, Mathx.Turn(match.Game.ShootingAngle.X));
        Assert.True(Vector3.Dot(aim, right) > 0.2f == (key == Key.Right), $"{key} points {Vector3.Dot(aim, right):0.0} to the right");
    }

    [Theory, InlineData(-1), InlineData(1)]
    public void A_tapped_key_moves_the_throw_in_to_the_next_player_on_that_side(int side)
    {
        int steps = 0;
        for (ulong seed = 1; seed <= 4; seed++)
        {
            PlayedMatch match = new PlayedMatch(seed).KickOff();
            match.GetThrowIn(side: side);
            match.Run(1);
            foreach (Key key in (Key[])[Key.Left, Key.Right])
            {
                SoccerPlayer before = match.Game.Controls!.LikelyReceiver!;
                match.Press(key, 0.15f);
                match.Run(0.5f);
                SoccerPlayer now = match.Game.Controls.LikelyReceiver!;
                if (now == before) continue; // nobody is there
                steps++;
                Vector3 right = match.World.Stage.Camera!.Object.Right, thrower = match.Ball.Owner!.Position;
                float turned = Vector3.Dot((now.Position - thrower).Normalized() - (before.Position - thrower).Normalized(), right);
                Assert.Equal(key == Key.Right, turned > 0);
            }
        }
        Assert.InRange(steps, 5, 8);
    }

    /// <summary>Keys only know eight directions, so the closest one must not select another player.</summary>
    [Theory, InlineData(-1, Key.Up), InlineData(1, Key.Down)]
    public void A_key_towards_the_marked_player_throws_to_him(int side, Key intoThePitch)
    {
        for (ulong seed = 1; seed <= 4; seed++)
        {
            PlayedMatch match = new PlayedMatch(seed).KickOff();
            match.GetThrowIn(side: side);
            match.Run(1);
            foreach (Key aside in (Key[])[Key.Left, Key.Right])
            {
                match.Press(aside, 0.1f);
                match.Run(0.5f);
                SoccerPlayer ringed = match.Game.Controls!.LikelyReceiver!;
                Vector3 way = ringed.Position - match.Ball.Owner!.Position;
                if (MathF.Abs(way.X) > MathF.Abs(way.Z) * 0.75f) continue; // other keys point there as well
                match.Press(intoThePitch, 0.15f);
                Assert.Same(ringed, match.Game.Controls.LikelyReceiver);
            }
        }
    }

    /// <summary>The arrow starts at the thrower, but the user sees a ring far out on the grass. The ball must land there.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_throw_from_the_near_line_comes_down_where_its_line_ends(bool toAMate)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.GetThrowIn(side: -1);
        if (!toAMate) match.Mine.Players.Skip(1).Where(man => man != match.Ball.Owner).LineUpAt(-80);
        match.Run(0.1f);
        Vector3 shown = default;
        match.World.Input.SetKey(Key.L, true);
        match.RunUntil(() => false, 0.2f);
        match.World.Input.SetKey(Key.L, false);
        match.RunUntil(() => !match.Game.IsThrowIn && !match.Ball.HasOwner, 3, () => shown = match.Game.PenaltyArrow.Landing);
        Assert.True(Vector3.Distance(shown.Flat(), match.Ball.Target.Flat()) < 8, $"{shown:0} shown, {match.Ball.Target:0} is right");
    }

    /// <summary>
    /// The key is pressed as soon as the ball is out, and held until the set piece is ready. It must be taken. But a press on tackle doesn't count.
    /// </summary>
    [Theory]
    [InlineData(SetPieceTask.Throw, true), InlineData(SetPieceTask.Corner, true), InlineData(SetPieceTask.GoalKick, true)]
    [InlineData(SetPieceTask.Throw, false), InlineData(SetPieceTask.Corner, false), InlineData(SetPieceTask.GoalKick, false)]
    [InlineData(SetPieceTask.Throw, false, true), InlineData(SetPieceTask.GoalKick, false, true)]
    public void A_set_piece_pressed_while_the_picture_changes_is_taken(SetPieceTask task, bool isOut, bool tacklesAgain = false)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.Run(1);
        if (!isOut) match.World.Input.SetKey(Key.L, true);
        match.Run(0.1f);
        match.KickOut(match.Theirs, task switch
        {
            SetPieceTask.Throw => new Vector3(0, 0, PitchMeasures.HalfWidth),
            SetPieceTask.Corner => match.GoalLine(match.Theirs) with { Z = 30 },
            _ => match.GoalLine(match.Mine) with { Z = 30 },
        });
        match.Until("it is out", () => !match.Game.IsPlaying);
        if (tacklesAgain) match.World.Input.SetKey(Key.L, false);
        match.Run(0.1f);
        match.World.Input.SetKey(Key.L, true);
        match.Until("the set piece", () => match.MyTurn && match.Game.Controls!.Task == task);
        Assert.Equal(isOut, match.RunUntil(() => !match.Ball.HasOwner, 2.5f));
    }

    /// <summary>At first it may still come from running. If the user keeps holding it, he means the throw.</summary>
    [Fact]
    public void A_direction_held_since_before_a_throw_in_aims_it_after_a_while()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.World.Input.SetKey(Key.Left, true);
        match.Run(0.5f);
        match.GetThrowIn(side: -1);
        float first = match.Game.ShootingAngle.X;
        match.Run(0.3f);
        Assert.Equal(first, match.Game.ShootingAngle.X, 5f);
        match.Run(0.5f);
        Assert.True(match.Game.ShootingAngle.X < first - 5, $"{first} {match.Game.ShootingAngle.X}");
    }

    private static readonly (Key Key, Vector2 Way)[] Ways =
        [(Key.Right, Vector2.UnitX), (Key.Left, -Vector2.UnitX), (Key.Up, Vector2.UnitY), (Key.Down, -Vector2.UnitY)];

    /// <summary>
    /// To the one that the user points at, or the closest. A click at the lower edge, where the keeper stands, also means one of them.
    /// </summary>
    [Theory]
    [InlineData(null, false), InlineData(Key.Left, false), InlineData(Key.Right, false), InlineData(null, true), InlineData(Key.Up, true)]
    [InlineData(Key.Left, false, true), InlineData(Key.Right, false, true)]
    public void A_short_goal_kick_goes_to_a_close_player(Key? pointed, bool clicked, bool letsGoFirst = false)
    {
        PlayedMatch match = new PlayedMatch(swipe: clicked).KickOff();
        match.GetGoalKick();
        match.Run(0.5f);
        SoccerPlayer keeper = match.Game.ControlledPlayer!;
        Camera eyes = match.World.Stage.Camera!;
        if (pointed is { } key) match.World.Input.SetKey(key, true);
        match.Run(letsGoFirst ? 0.8f : 0.1f);
        if (letsGoFirst) match.World.Input.SetKey(pointed!.Value, false);
        match.Run(letsGoFirst ? 0.2f : 0);
        Vector3 right = eyes.Object.Right;
        if (clicked) match.Touch(pointed == null ? new Vector2(0.85f, 0.1f) : new Vector2(0.02f, 0.05f)); else match.Press(Key.K);
        if (pointed is { } held) match.World.Input.SetKey(held, false);
        match.Until("somebody gets it", () => match.Ball.Owner is { } owner && owner != keeper, 5);
        Assert.Same(match.Mine, match.Ball.Owner!.ParentTeam);
        Assert.InRange(Vector3.Distance(match.Ball.Position, keeper.Position), 10, 80);
        float aside = Vector3.Dot(match.Ball.Position - keeper.Position, right);
        if (pointed is Key.Left or Key.Right) Assert.True(aside > 0 == (pointed == Key.Right), $"{aside:0} to the right");
    }

    [Theory]
    [InlineData(-1, true), InlineData(1, true), InlineData(-1, false), InlineData(1, false)]
    public void The_taker_of_a_corner_is_visible_in_a_narrow_window_too(int side, bool userIsHome)
    {
        PlayedMatch match = new(userIsHome: userIsHome);
        match.World.Input.ScreenSize = new Vector2(1024, 768);
        match.KickOff().KickOut(match.Theirs, match.GoalLine(match.Theirs) with { Z = 30 * side });
        match.Until("the corner", () => match.Game.State == GameState.Corner && match.MyTurn);
        Vector3 seen = match.World.Stage.Camera!.WorldToViewport(match.Game.ControlledPlayer!.Position);
        Assert.InRange(seen.X, 0.04f, 0.96f);
    }

    /// <summary>However high it flies.</summary>
    [Theory]
    [InlineData(-1), InlineData(1)]
    public void A_corner_is_visible_on_its_whole_way(int side)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.KickOut(match.Mine, match.GoalLine(match.Mine) with { Z = 30 * side });
        match.Until("their corner", () => match.Game.State == GameState.Corner && match.Ball.HasOwner);
        match.Until("the kick", () => match.Game.State == GameState.Match, 8);
        match.Until("somebody meets it", () =>
        {
            Assert.True(match.World.Stage.Camera!.Sees(match.Ball.Position), $"the ball is lost at {match.Ball.Position:0}");
            return match.Ball.HasOwner || match.Ball.HriskoHit || match.Ball.WasReflected;
        }, 6);
    }

    /// <summary>Players move around while the user aims. However long that takes, nobody may end up in the goal.</summary>
    [Theory, InlineData(-1), InlineData(1)]
    public void While_a_corner_is_aimed_everybody_stays_on_the_pitch(int side)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.GetCorner(side);
        match.RunUntil(() => false, 12, () => Assert.DoesNotContain(match.Game.AllPlayers, man => man.Type == FieldObjectType.FieldPlayer
            && man != match.Game.ControlledPlayer && MathF.Abs(man.Position.X) > PitchMeasures.HalfLength));
    }

    /// <summary>Players move before it is taken. Arrow and ring must stay with the receiver.</summary>
    [Theory, InlineData(-1), InlineData(1)]
    public void The_arrow_of_a_throw_in_follows_the_receiver(int side)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        match.GetThrowIn(side: side);
        match.Run(0.6f);
        SoccerPlayer thrower = match.Game.ControlledPlayer!, receiver = match.Game.Controls!.LikelyReceiver!;
        match.RunUntil(() => false, 3, () =>
        {
            Assert.Same(receiver, match.Game.Controls.LikelyReceiver);
            Vector3 aim = Vector3.Transform(match.Game.PenaltyArrow.Object.Right, Mathx.Turn(match.Game.ShootingAngle.X));
            Assert.InRange(Mathx.Angle(aim, (receiver.Position - thrower.Position).Flat()), 0, 12);
        });
        match.Press(Key.L, 0.1f);
        match.Until("he steers him", () => match.Game.ControlledPlayer == receiver, 2);
    }

    /// <summary>A pass was pressed just before or after the ball went out. The direction of that press must not aim the throw for ever.</summary>
    [Theory, InlineData(-0.1f), InlineData(0.1f), InlineData(0.6f)]
    public void A_throw_in_goes_to_the_marked_player_whatever_was_pressed_before(float late)
    {
        for (ulong seed = 1; seed <= 4; seed++)
        {
            PlayedMatch match = new PlayedMatch(seed).KickOff();
            match.Run(1);
            match.World.Input.SetKey(Key.Left, true);
            if (late < 0) match.World.Strike(Key.K, after: 0.1f);
            match.KickOut(match.Theirs, new Vector3(20, 0, PitchMeasures.HalfWidth));
            match.Run(MathF.Max(0, late));
            if (late > 0) match.Press(Key.K, 0.1f);
            match.Until("the user's throw-in", () => match.Game.IsThrowIn && match.MyTurn);
            match.Run(0.6f);
            match.World.Input.SetKey(Key.Left, false);
            match.Run(1.5f);
            Vector3 aim = Vector3.Transform(match.Game.PenaltyArrow.Object.Right, Mathx.Turn(match.Game.ShootingAngle.X));
            SoccerPlayer marked = match.Game.Controls!.LikelyReceiver!;
            Assert.InRange(Mathx.Angle(aim, (marked.Position - match.Ball.Owner!.Position).Flat()), 0, 12);
            match.Press(Key.K, 0.1f);
            match.Until("he steers him", () => match.Game.ControlledPlayer == marked, 2);
        }
    }

    /// <summary>He stands at the line next to an opponent. If he lost the ball at once, there would only be another throw-in.</summary>
    [Fact]
    public void The_receiver_of_a_throw_in_has_time_to_turn() =>
        Assert.InRange(Enumerable.Range(1, 8).Count(seed =>
        {
            PlayedMatch match = new PlayedMatch((ulong)seed).KickOff();
            match.Run(2);
            match.GetThrowIn(x: seed * 10 - 45, side: seed % 2 == 0 ? 1 : -1);
            match.Run(1);
            BallOwner thrower = match.Ball.Owner!;
            match.Press(Key.L, 0.1f);
            match.Until("somebody gets it", () => match.Ball.Owner is { } owner && owner != thrower, 4);
            match.Run(1.2f);
            return match.Ball.Owner?.ParentTeam == match.Mine;
        }), 7, 8);

    /// <summary>With an opponent right in front of him, the ball goes over him or elsewhere.</summary>
    [Theory, InlineData(9), InlineData(14), InlineData(20)]
    public void A_goalkeeper_never_throws_the_ball_at_an_opponent(float before)
    {
        for (ulong seed = 1; seed <= 4; seed++)
        {
            PlayedMatch match = new PlayedMatch(seed, swipe: true).KickOff();
            match.Run(1);
            SoccerPlayer keeper = match.Mine.Brankar!, lurker = match.Theirs.Players[10]!;
            match.GiveBall(keeper, toHands: true);
            match.Run(0.3f);
            SoccerPlayer mate = match.Mine.Players.Skip(1).MinBy(m => Vector3.Distance(m!.Position, keeper.Position))!;
            Vector3 way = (mate.Position - keeper.Position).Flat().Normalized();
            lurker.SetPosition(keeper.Position + way * before, true);
            match.Touch(match.Seen(mate.Position + Vector3.UnitY * 2));
            match.Until("somebody gets it", () => match.Ball.Owner is { } owner && owner != keeper, 6);
            Assert.NotSame(lurker, match.Ball.Owner);
        }
    }

    /// <summary>
    /// On both sides of the pitch, somebody is close enough, and his team still has the ball a moment later. One throw may be intercepted.
    /// </summary>
    [Theory]
    [InlineData(-1), InlineData(1)]
    public void A_throw_reaches_the_player_that_the_arrow_points_at(int side) =>
        Assert.InRange(Enumerable.Range(5, 4).Count(seed => IsThrownToMate((ulong)seed, side)), 3, 4);

    private static bool IsThrownToMate(ulong seed, int side)
    {
        PlayedMatch match = new PlayedMatch(seed).KickOff();
        match.GetThrowIn(side: side);
        var thrower = (SoccerPlayer)match.Ball.Owner!;
        SoccerPlayer receiver = match.Game.Controls!.LikelyReceiver!;
        match.Press(Key.L, 0.1f);
        // The whistle may interrupt a trick or tackle, whose end is only reported now.
        foreach (string late in (string[])["TrickDoneEvent", "SlideDoneEvent"])
            ((Control.NewPlayerController)thrower.Controller).OnClipEvent(late, 0);
        Vector3 place = receiver.Position;
        Assert.InRange(Vector3.Distance(thrower.Position, place), 8, 40);
        match.Until("the throw arrives", () => match.Ball.Owner is { } owner && owner != thrower, 3);
        return match.Ball.Owner!.ParentTeam == match.Mine && Vector3.Distance(match.Ball.Position, place) < 12;
    }

    /// <summary>With goal kicks and throws, for both teams. One may be intercepted.</summary>
    [Theory]
    [InlineData(true, true), InlineData(true, false), InlineData(false, true), InlineData(false, false)]
    public void A_goalkeeper_finds_his_own_players(bool mine, bool goalKick) =>
        Assert.InRange(Enumerable.Range(5, 5).Count(seed => FindsHisOwn((ulong)seed, mine, goalKick)), 4, 5);

    private static bool FindsHisOwn(ulong seed, bool mine, bool goalKick)
    {
        PlayedMatch match = new PlayedMatch(seed).KickOff();
        (Team taking, Team other) = mine ? (match.Mine, match.Theirs) : (match.Theirs, match.Mine);
        SoccerPlayer keeper = taking.Players[0]!;
        if (goalKick)
        {
            match.KickOut(other, match.GoalLine(taking) with { Z = 30 });
            match.Until("the goal kick", () => match.Game.IsKickIn && !match.Game.Screens.Transition.IsAnimating);
        }
        else
        {
            match.GiveBall(keeper, toHands: true);
        }
        match.Run(0.5f);
        if (mine) match.Press(goalKick ? Key.L : Key.K, 0.1f);
        match.Until("somebody gets it", () => match.Ball.Owner is { } owner && owner != keeper, 8);
        return match.Ball.Owner!.ParentTeam == taking;
    }

    /// <summary>From quick swipes to the top of the window to slow and short ones. None may be lost.</summary>
    [Theory]
    [InlineData(0.95f, 60, 140), InlineData(0.6f, 25, 110)]
    public void A_swiped_goal_kick_goes_as_far_as_the_swipe(float to, float least, float most)
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        match.GetGoalKick();
        match.Run(0.5f);
        Vector3 from = match.Ball.Position;
        match.Touch(new Vector2(0.5f, 0.3f), new Vector2(0.5f, to));
        match.Until("the kick", () => match.Ball.IsMoving, 3);
        match.Run(0.05f);
        Assert.InRange(Vector3.Distance(match.Ball.Target, from), least, most);
    }

    public enum Place { Thrower, Stand, Sky, TeamMate, Grass }

    /// <summary>The match waits for the user, so every touch must count: on the thrower, in the stand or above it, tapped or swiped.</summary>
    [Theory]
    [InlineData(-1, false), InlineData(1, false), InlineData(1, true)]
    public void Every_touch_throws_the_ball_in(int side, bool swiped)
    {
        foreach (Place place in Enum.GetValues<Place>())
        {
            PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
            match.GetThrowIn(x: 10, side: side);
            match.Run(0.5f);
            var thrower = (SoccerPlayer)match.Ball.Owner!;
            SoccerPlayer mate = match.Mine.GetClosestPlayer(thrower.Position, thrower, false)!;
            Vector2 at = place switch
            {
                Place.Thrower => match.Seen(thrower.Position),
                Place.TeamMate => match.Seen(mate.Position),
                Place.Stand => new Vector2(0.5f, 0.85f),
                Place.Sky => new Vector2(0.45f, 0.99f),
                _ => new Vector2(0.6f, 0.4f),
            };
            if (swiped) match.Touch(new Vector2(0.5f, 0.2f), at); else match.Touch(at);
            match.Until($"{place} at {at:0.00}: the throw", () => !match.Game.IsThrowIn && !match.Ball.HasOwner, 3);
            match.Run(0.3f);
            Assert.True(match.Game.IsPlaying, $"{place}: thrown out again, {match}");
            if (place == Place.TeamMate) match.Until("he gets it", () => match.Ball.Owner == mate, 3);
        }
    }

    /// <summary>It lands in front of him, maybe close to another player.</summary>
    [Fact]
    public void A_throw_goes_to_the_clicked_player()
    {
        PlayedMatch match = new PlayedMatch(swipe: true).KickOff();
        match.GetThrowIn(x: 10);
        SoccerPlayer meant = match.Mine.Players[7]!, between = match.Mine.Players[8]!;
        Vector3 thrower = match.Ball.Owner!.Position;
        meant.SetPosition(thrower + new Vector3(0, 0, -27), true);
        between.SetPosition(thrower + new Vector3(4, 0, -20), true);
        match.Touch(match.Seen(meant.Position with { Y = 2 }));
        match.Until("the throw", () => !match.Game.IsThrowIn && !match.Ball.HasOwner, 3);
        Assert.Equal(meant, match.Game.ControlledPlayer);
        Assert.True(meant.Controller.IsLockedOnBall);
    }
}
