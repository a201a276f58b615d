/*
 * Checks where and how the ball is drawn, as opposed to where the game has it: Position is the
 * true place and SeenAt the drawn one. The tests start a PlayedMatch, put a BallPicture on the
 * ball and, where bodies matter, a FigureRenderer on the players. Then they set up a scene and
 * sample it through a callback while the match runs. RunUntil with a condition that is never true
 * serves to run for a fixed time. Depth and sideways distance are taken along the camera's view,
 * by projecting offsets onto a flat direction into the picture and one across it.
 */
using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

/// <summary>Users can always find the ball, even when its carrier turns his back on the camera.</summary>
public class SeenBallTests
{
    /// <summary>The user runs straight away from the camera and then turns, again and again, while opponents try to stop him.</summary>
    [Fact]
    public void A_carrier_who_runs_away_from_the_camera_has_the_ball_beside_his_legs()
    {
        const float deep = 0.6f; // units that the ball lies beyond the carrier's feet, seen from the camera
        const float low = 0.6f; // units above the grass; higher balls don't count
        const float beside = 0.5f; // units aside from which the legs no longer cover the ball
        const float soon = 0.3f; // seconds in which the ball may move aside
        // In covered frames the true place of the ball is behind the legs. In amongLegs frames the
        // drawn place is still there, and hidden counts those of them in which the legs are also
        // drawn over it.
        int covered = 0, amongLegs = 0, hidden = 0;
        float hidesFor = 0;
        PlayedMatch match = new PlayedMatch().KickOff();
        BallPicture.Put(match.Ball.Object, paint: null);
        foreach (SoccerPlayer man in match.Game.AllPlayers) man.Object.Add(new FigureRenderer(""));
        match.World.Input.SetKey(Key.W, true);
        for (int run = 0; run < 20; run++)
        {
            // Twenty runs use players 1 to 10 twice and five starting places from x = -40 to 40.
            // Run 7, for example, takes player 8 at x = 0.
            SoccerPlayer runner = match.Mine.Players[1 + run % 10]!;
            runner.SetPosition(new Vector3(20 * (run % 5 - 2), 0, 10 - PitchMeasures.HalfWidth), useDefaultY: true);
            match.GiveBall(runner);
            match.RunUntil(() => false, 1.5f, Look);
            // He turns to one side and then to the other, and the order changes from run to run. W
            // stays down throughout, so he keeps running away as well.
            Turn(run % 2 == 0 ? Key.A : Key.D);
            Turn(run % 2 == 0 ? Key.D : Key.A);
        }
        // Without enough covered frames the two checks below would pass on a match in which
        // nothing happened.
        Assert.True(covered > 500, $"his legs are before it in {covered} frames");
        Assert.InRange(amongLegs, 0, covered / 5);
        Assert.True(hidden == 0, $"it is drawn behind his legs in {hidden} frames");

        void Turn(Key side)
        {
            match.World.Input.SetKey(side, true);
            match.RunUntil(() => false, 0.5f, Look);
            match.World.Input.SetKey(side, false);
        }

        void Look()
        {
            Ball ball = match.Ball;
            hidesFor += match.World.Time.DeltaTime;
            // Frames without a field player who has a low ball at his feet say nothing about legs.
            // They also restart the clock, so that the ball gets its time to move aside again.
            if (!match.Game.IsPlaying || ball.Owner is not { BallInHands: false, Type: FieldObjectType.FieldPlayer } man || ball.Position.Y > low)
            {
                hidesFor = 0;
                return;
            }
            Vector3 eye = match.Game.Camera.Object.Position, into = (ball.Position - eye).Flat().Normalized();
            Vector3 across = Vector3.Cross(Vector3.UnitY, into);
            FigureRenderer figure = man.Object.Get<FigureRenderer>()!;
            Vector3 feet = figure.Feet, seen = ball.SeenAt - feet;
            // The ball must have been well beyond his feet for 0.3 seconds without a break. Until
            // then a covered ball isn't counted, because it may still be moving aside.
            if (Vector3.Dot(ball.Position - feet, into) < deep) hidesFor = 0;
            if (hidesFor < soon) return;
            // This takes the true place and the next line the drawn one. A ball that is covered in
            // the game but drawn aside raises only the first counter.
            if (MathF.Abs(Vector3.Dot(ball.Position - feet, across)) < beside) covered++;
            if (MathF.Abs(Vector3.Dot(seen, across)) >= beside) return;
            amongLegs++;
            float nearer = FigureRenderer.Towards(eye, ball.SeenAt, ball.Get<SeenBall>()!.Nearer ?? 0).Length();
            // Ball and figure are both drawn nearer to the camera than they are, and the smaller
            // depth wins. A ball 0.5 beyond the feet and pulled by 1 lies at -0.5, in front of a
            // figure pulled by 0.3. Pulled by only 0.6 it would lie at -0.1, behind him, and count
            // as hidden.
            if (Vector3.Dot(seen, into) - nearer > -FigureRenderer.Towards(eye, feet, figure.Nearer).Length()) hidden++;
        }
    }

    /// <summary>If the ball were as clear through the net, a corner would look like a goal.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void The_ball_is_pale_behind_a_goal_and_clear_inside_it(bool isGoal)
    {
        PlayedMatch match = new PlayedMatch(seed: 8).KickOff();
        BallPicture.Put(match.Ball.Object, paint: null);
        MeshRenderer leather = match.Ball.Object.AllInChildren<MeshRenderer>().First(r => r.Object.Name == "picture");
        int behind = 0, pale = 0;
        if (isGoal) match.KickIn(match.Mine, match.Theirs);
        else match.KickOut(match.Mine, match.GoalLine(match.Theirs) with { Z = 30 });
        Vector3 behindNet = match.GoalLine(match.Theirs) * 1.065f + new Vector3(0, PitchMeasures.BallRadius, 4);
        match.RunUntil(() => false, 1.4f, () =>
        {
            // Frames count once the ball is more than a unit beyond the goal line, whichever goal
            // it is.
            if (MathF.Abs(match.Ball.Position.X) < PitchMeasures.HalfLength + 1) return;
            behind++;
            if (leather.Material.Values[BallPicture.Left].X < 0.5f) pale++;
            // A ball that went out would roll on, so it is held behind the net from its first
            // counted frame. That frame itself was judged before the ball was put there.
            if (!isGoal) match.Ball.Position = behindNet;
        });
        Assert.True(behind > 20, $"{behind} frames");
        // In the goal not a single frame may be pale. Behind it ten are enough, since the ball
        // isn't behind the net from the first counted frame.
        if (isGoal) Assert.Equal(0, pale); else Assert.InRange(pale, 10, behind);
    }

    /// <summary>Otherwise the new camera view would open on a ball that moves by itself.</summary>
    [Fact]
    public void After_a_cut_the_ball_is_drawn_in_its_true_place_at_once()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        BallPicture.Put(match.Ball.Object, paint: null);
        foreach (SoccerPlayer one in match.Game.AllPlayers) one.Object.Add(new FigureRenderer(""));
        match.GetGoalKick();
        Vector3 ball = match.Ball.Position;
        Camera eye = match.World.Create("eye").Add(new Camera { Depth = 99 });
        Film(new Vector3(10, 2, 3));
        match.Run(0.5f);
        // This has to hold before the cut, or the check after it would prove nothing: a ball
        // always drawn in its true place would pass as well.
        Assert.True(Vector3.Distance(match.Ball.SeenAt, ball) > 0.3f, "it is drawn in its place before the cut, too");
        Film(new Vector3(-28, 8, 4));
        // Barely more than two frames at 60 a second, too short for the ball to glide back
        // unnoticed.
        match.Run(0.04f);
        Assert.Equal(0, Vector3.Distance(match.Ball.SeenAt, ball), 0.05f);

        void Film(Vector3 from)
        {
            // The position comes first because the rotation is worked out from it. The camera aims
            // at the true place of the ball, not at the drawn one.
            eye.Object.Position = ball + from;
            eye.Object.Rotation = Mathx.LookRotation(ball - eye.Object.Position);
        }
    }

    /// <summary>Even when a player leaps for the ball and kicks it at once, it must fall naturally and not be snatched down to the grass.</summary>
    [Theory, InlineData(3.5f), InlineData(4.3f), InlineData(4.9f)]
    public void A_high_ball_is_seen_to_fall_to_the_foot_that_kicks_it(float height)
    {
        const float falls = 26; // units a second: 16 from above his head, and more beside a tall player, who is drawn larger
        PlayedMatch match = new PlayedMatch().KickOff();
        BallPicture.Put(match.Ball.Object, paint: null);
        match.Run(1);
        SoccerPlayer man = match.Theirs.Players[8]!;
        // The ball is taken from whoever has it, so that it can be hung in the air before this man
        // and drawn there for one frame.
        match.Ball.Owner?.GiveBall(null);
        match.Ball.Position = man.Position + man.Object.Forward * 0.8f + new Vector3(0, height, 0);
        match.Run(1 / 60f);
        man.GiveBall(match.Ball);
        man.ShootBall(man.Position - man.Object.Forward * 40);
        float before = match.Ball.SeenAt.Y, fastest = 0;
        match.RunUntil(() => !match.Ball.HasOwner, 1, () =>
        {
            // The drop since the last frame times 60 gives units a second. The limit of 26 allows
            // 0.43 a frame, so a fall from 4.9 to 1.5 is spread over at least 0.13 seconds.
            fastest = MathF.Max(fastest, (before - match.Ball.SeenAt.Y) * 60);
            before = match.Ball.SeenAt.Y;
        });
        // The lower bound shows that the ball was really seen to fall, the upper one that it
        // wasn't snatched down.
        Assert.InRange(fastest, 5, falls);
        Assert.InRange(before, 0, 1.5f);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_high_ball_visibly_touches_the_forehead_that_heads_it_or_the_chest_that_stops_it(bool heads)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        BallPicture.Put(match.Ball.Object, paint: null);
        foreach (SoccerPlayer one in match.Game.AllPlayers) one.Object.Add(new FigureRenderer(""));
        match.Run(1);
        SoccerPlayer man = match.Theirs.Players[8]!;
        BodyPose body = man.Object.Get<Animator>()!.Body;
        match.Ball.Owner?.GiveBall(null);
        match.Ball.Position = man.Position + man.Object.Forward * 0.2f + new Vector3(0, 3.8f, 0);
        match.Run(1 / 60f);
        man.GiveBall(match.Ball);
        if (heads) man.ShootBall(man.Position + man.Object.Forward * 40);
        float away = 0, nearest = float.MaxValue;
        match.RunUntil(() => !match.Ball.HasOwner, 0.4f, () =>
        {
            // Once the ball has left him, its distance says nothing about the touch, so the last
            // value before that is kept.
            if (!match.Ball.HasOwner) return;
            away = Vector3.Distance(match.Ball.SeenAt, heads ? body.AtForehead : body.OnChest);
            nearest = MathF.Min(nearest, away);
        });
        // A header must meet the forehead at the last moment before the ball flies off. A ball
        // stopped by the chest drops on to the feet, so there its nearest moment counts.
        Assert.InRange(heads ? away : nearest, 0, 0.25f);
    }

    /// <summary>Not too often, because a flickering ring is worse than none.</summary>
    [Fact]
    public void Now_and_then_a_back_hides_the_ball_and_a_ring_shows_where_it_is()
    {
        PlayedMatch match = new PlayedMatch(seed: 5, cpuVsCpu: true).KickOff();
        BallPicture.Put(match.Ball.Object, paint: null);
        foreach (SoccerPlayer one in match.Game.AllPlayers) one.Object.Add(new FigureRenderer(""));
        SpriteRenderer ring = match.World.All<SpriteRenderer>().First(mark => mark.Object.Name == "ball in focus");
        int frames = 0, wide = 0;
        match.RunUntil(() => false, 60, () =>
        {
            frames++;
            // The ring is always looked up by its size as well, because it only counts as a sign
            // of a hidden ball when it is visible and wider than 1.4.
            if (ring is { Visible: true, Object.LocalScale.X: > 1.4f }) wide++;
        });
        // Both ends matter: 3600 frames would allow from 36 to 600 with a wide ring.
        Assert.InRange(wide, frames / 100, frames / 6);
    }

    /// <summary>An opponent right in front of the user's player doesn't stop his pass. It must not be seen to go through his legs.</summary>
    [Theory, InlineData(0.5f), InlineData(-0.5f), InlineData(-1)]
    public void A_pass_right_past_an_opponent_is_drawn_past_his_toes(float nearer)
    {
        const float aStep = 3, legs = 0.7f; // units
        PlayedMatch match = new PlayedMatch().KickOff();
        BallPicture.Put(match.Ball.Object, paint: null);
        foreach (SoccerPlayer one in match.Game.AllPlayers) one.Object.Add(new FigureRenderer(""));
        SoccerPlayer me = match.Mine.Players[8]!, mate = match.Mine.Players[9]!, rival = match.Theirs.Players[8]!;
        float attack = match.Mine.FieldSide.Attack(), behind = float.MinValue;
        me.SetPosition(new Vector3(0, 0, 30), useDefaultY: true);
        mate.SetPosition(new Vector3(24 * attack, 0, 30), useDefaultY: true);
        me.SetAngle(90 * attack);
        match.GiveBall(me);
        match.World.Input.SetKey(Key.K, true);
        match.RunUntil(() => !match.Ball.HasOwner, 2, () =>
        {
            // The rival is kept 3 units ahead of the passer in the direction of attack. A positive
            // value puts him nearer to the camera than the line of the pass, a negative one beyond
            // it.
            rival.SetPosition(me.Position + new Vector3(aStep * attack, 0, -nearer), useDefaultY: true);
            // The key is let go in the first callback, which makes it a short tap.
            match.World.Input.SetKey(Key.K, false);
        });
        match.RunUntil(() => match.Ball.HasOwner, 0.3f, () =>
        {
            Vector3 into = match.Game.Camera.Object.Forward.Flat().Normalized(), way = match.Ball.SeenAt - rival.SeenAt;
            // Only frames in which the ball is drawn within a leg's width of him count, and the
            // deepest of them is kept. Below zero the ball is on the camera's side of him.
            if (MathF.Abs(Vector3.Dot(way, Vector3.Cross(Vector3.UnitY, into))) < legs) behind = MathF.Max(behind, Vector3.Dot(way, into));
        });
        // The ball must pass at least 0.7 before him. The lower bound fails if it never came past,
        // as behind would still be at its starting value.
        Assert.InRange(behind, -4, -legs);
    }
}
