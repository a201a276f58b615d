using Corvane.Dravolin.Foundation;
using Corvane.Dravolin.Pitch.Teams;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Things that no footballer would do: stand in a net, carry the ball over his own goal line, dive far from the ball. Also counts players who follow
/// the ball instead of keeping their positions.
/// </summary>
internal sealed class Follies(MatchWatch match)
{
    private const float BehindLine = 0.5f; // units behind the goal line; there he is in the net
    private const float FarFromBall = 15; // units; a goalkeeper this far from the ball needn't dive
    private const float Moves = 2; // m/s
    private const float RunsFor = 16; // units; players this close may be running for the ball
    private const float Runs = 5; // m/s
    private const float StraightThere = 0.9f; // cosine of the angle between his way and the ball
    /// <summary>A goalkeeper is this far from his goal line while the ball is this far away.</summary>
    private const float OutOfGoal = 24, BallIsFar = 90;
    /// <summary>Units from the middle of the goal, and from the opponent with the ball.</summary>
    private const float BesideGoal = 15, AtHisHands = 6;
    private const float Across = 40;
    private const float Slow = 12; // units a second
    /// <summary>Units from the middle of the pitch.</summary>
    private const float InHisArea = PitchMeasures.HalfLength - PitchMeasures.PenaltyAreaDepth;

    private static readonly Episodes All = new();
    private static readonly NearTheBall Crowds = new(8, 12);
    private static readonly double[] Width = new double[2];
    private static double inPlay, onTheWing;

    private Man? holder;
    private bool wasHeld;
    private GameState state;

    public void Watch(Game game, double now, float dt)
    {
        if (match.Men.Count == 0) return;
        if (game.State != state && game.State is GameState.Corner or GameState.BrankarKickIn) WatchOwnLine(game, now);
        state = game.State;
        if (!game.IsPlaying || game.State != GameState.Match || game.IsThrowIn) return;
        inPlay += dt;
        Crowds.Watch(game, dt);
        Ball ball = game.Ball;
        if (MathF.Abs(ball.Position.Z) > Across) onTheWing += dt;
        wasHeld = ball.HasOwner;
        holder = match.Men.FirstOrDefault(m => m.Player == (ball.Owner ?? ball.PreviousOwner));
        if (game.Clock.ShouldFinish) All.See("the whistle is late", match.Name, now, dt);
        foreach (Man man in match.Men)
        {
            if (man.Player.Type == FieldObjectType.Goalkeeper) WatchKeeper(man, ball, now, dt);
            else if (MathF.Abs(man.Player.Position.X) > PitchMeasures.HalfLength + BehindLine)
                All.See((MathF.Abs(man.Player.Position.Z) < PitchMeasures.GoalHalfWidth ? "is in a net" : "is behind a goal line")
                    + (man.Player.IsPlayerControlled ? ", steered" : ""), man.Name, now, dt);
        }
        foreach (Team team in new[] { game.TeamA, game.TeamB })
        {
            if (!ball.HasOwner && match.Men.Count(m => m.Player.ParentTeam == team && GoesFor(m.Player, ball)) > 1)
                All.See("two mates run for a free ball", match.Name, now, dt);
            if (!team.HasBall) continue;
            float[] places = [.. match.Men.Select(m => m.Player)
                .Where(p => p.ParentTeam == team && p.Type == FieldObjectType.FieldPlayer).Select(p => p.Position.Z)];
            Width[0] += (places.Max() - places.Min()) / Skeleton.UnitsPerMetre * dt;
            Width[1] += dt;
        }
    }

    private static bool GoesFor(SoccerPlayer man, Ball ball)
    {
        Vector3 way = (ball.Position - man.Position).Flat();
        return man.Type == FieldObjectType.FieldPlayer && way.Length() < RunsFor && man.Controller.RealAvgSpeed > Runs
            && Vector3.Dot(way.Normalized(), man.Object.Forward) > StraightThere;
    }

    private void WatchOwnLine(Game game, double now)
    {
        if (holder is not { Player: { Type: FieldObjectType.FieldPlayer, ParentTeam: { } team } man } || game.State != GameState.Corner) return;
        if (game.Ball.Position.X * team.FieldSide.Attack() > 0) return;
        All.See($"{(wasHeld ? "carries" : "plays")} it over his own goal line{(man.IsPlayerControlled ? ", steered" : "")}", holder.Name, now, 0);
    }

    private void WatchKeeper(Man man, Ball ball, double now, float dt)
    {
        SoccerPlayer keeper = man.Player;
        int ahead = keeper.ParentTeam!.FieldSide.Attack();
        float far = Vector3.Distance(keeper.Position, ball.Position), out_ = PitchMeasures.HalfLength + keeper.Position.X * ahead;
        bool isDown = keeper.Controller is IBrankarController && keeper.Controller.IsDownForMates;
        if (isDown && ball.Owner is { } carrier && carrier != keeper && far > FarFromBall)
            All.See("keeper is down, ball at feet far away", man.Name, now, dt);
        if (keeper.BallInHands && keeper.Controller.RealAvgSpeed > Moves && keeper.Object.Forward.X * ahead < -0.3f)
            All.See("keeper runs to his goal with the ball in his hands", man.Name, now, dt);
        if (!keeper.HasBall && out_ > OutOfGoal && PitchMeasures.HalfLength + ball.Position.X * ahead > BallIsFar)
            All.See("keeper is still far out", man.Name, now, dt);
        bool theyHaveIt = ball.Owner is { } rival && rival.ParentTeam != keeper.ParentTeam;
        if (theyHaveIt && MathF.Abs(keeper.Position.Z) > BesideGoal && far > AtHisHands)
            All.See("keeper stands beside his empty goal", man.Name, now, dt);
        bool liesBeforeHim = ball is { HasOwner: false, IsInAir: false, Speed: < Slow } && far < AtHisHands && ball.Position.X * ahead < -InHisArea;
        if (liesBeforeHim && !isDown) All.See("keeper leaves a ball alone that lies before him", man.Name, now, dt);
    }

    public static void Tell()
    {
        Console.WriteLine($"{inPlay:0} s of play, {onTheWing / inPlay:0%} on the wings; the side with the ball is {Width[0] / Width[1]:0} m wide");
        Crowds.Print();
        All.Print();
    }
}
