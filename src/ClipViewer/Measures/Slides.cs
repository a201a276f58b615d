namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>What the user's slides come to: whether a foot that touches the ball wins it, and whether somebody whose legs it meets shows that.</summary>
internal sealed class Slides(MatchWatch match)
{
    private const float Foot = 1.2f; // units from the body to the foot
    private const float TouchesBall = 1.4f, TouchesLegs = 1.3f; // units from the foot
    private const float KneeHeight = 1.2f;
    private const float Shows = 0.4f; // seconds after the slide until everybody has seen what came of it

    private static readonly Sightings Found = new();
    private static double played;

    private SoccerPlayer? slider;
    private double began, last;
    private bool wins, meetsBall, meetsMan, manShows;

    public void Watch(Game game, double now, float dt)
    {
        bool isPlay = game is { IsPlaying: true, State: GameState.Match };
        if (isPlay) played += dt;
        if (slider == null && isPlay && game.ControlledPlayer is { Type: FieldObjectType.FieldPlayer, HasBall: false } me && me.Controller.IsSlideFull())
            (slider, began, wins, meetsBall, meetsMan, manShows) = (me, now, false, false, false, false);
        if (slider == null) return;
        if (slider.Controller.IsSlideFull())
        {
            last = now;
            Follow(game.Ball);
        }
        wins |= game.Ball.Owner?.ParentTeam == slider.ParentTeam || (game.Ball is { HasOwner: false, PreviousOwner: { } touched } && touched == slider);
        if (isPlay && now - last < Shows) return;
        Found.See(wins ? "wins the ball" : meetsBall ? "touches the ball for nothing" : !meetsMan ? "meets nobody"
            : manShows ? "meets only the man, who shows it" : "goes through the man", match.Men.First(m => m.Player == slider), began);
        slider = null;
    }

    private void Follow(Ball ball)
    {
        meetsBall |= ball.Position.Y < KneeHeight && ball.Owner?.ParentTeam != slider!.ParentTeam && FromFoot(ball.Position) < TouchesBall;
        foreach (Man man in match.Men)
        {
            if (man.Player.ParentTeam == slider!.ParentTeam || FromFoot(man.Player.Position) > TouchesLegs) continue;
            meetsMan = true;
            manShows |= man.State is "stagger" or "fall" || man.Animator.Body.IsShaken;
        }
    }

    private float FromFoot(Vector3 place)
    {
        Vector3 way = (place - slider!.Position).Flat(), ahead = slider.Object.Forward;
        return (way - ahead * Math.Clamp(Vector3.Dot(way, ahead), 0, Foot)).Length();
    }

    public static void Tell() => Found.Print(played);
}
