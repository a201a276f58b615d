using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>Joy and sorrow after a kick of the shoot-out.</summary>
internal sealed class ShootoutFeelings(Game game) : MatchPart(game)
{
    /// <summary>
    /// The scorer's celebrations. Each player starts with a different one and continues as long as he is shown. None is a high leap, because the camera
    /// is close.
    /// </summary>
    private static readonly Joy[] Joys = [Joy.ArmsWide, Joy.Listens, Joy.Claps, Joy.Heart, Joy.Strums, Joy.Salutes, Joy.Fists];

    private SoccerPlayer? Taker => Game.SetPiece.StandardTaker;

    /// <summary>The scorer runs towards the camera and celebrates. The beaten goalkeeper sits behind him.</summary>
    public void ShowJoy(SoccerPlayer scorer, Team team)
    {
        const float runs = 12;
        Game.Surroundings.ShowScreens(false);
        Cameras.GoalInShootout(team.FieldSide, scorer.Object);
        Vector3 way = Cameras.vCameras[Cameras.vCamerasUsed[^1]].FollowOffset.Flat().Normalized();
        scorer.Controller.LookAt(scorer.Position + way);
        scorer.Object.Get<PlayerIK>()?.Greets = Game.Camera.Object;
        scorer.Controller.BlockGoalAnimations(false);
        scorer.Controller.Show(PitchTalk.Cheers[scorer.ID % PitchTalk.Cheers.Count]);
        scorer.Controller.MovePlayerOnPath([scorer.Position + way * runs], true, () => Run(Rejoice(scorer)));
        if (Game.Opponents(team).Brankar is not { IsDummy: false } beaten) return;
        beaten.StopAll(true); // he may still be getting up
        // Wherever he dived to, he now sits in the middle of his goal: elsewhere the scorer or the edge of the picture would hide half of him.
        beaten.Position = beaten.Position with { Z = 0 };
        beaten.Controller.Grieve(Sorrow.Sinks);
    }

    private IEnumerator<Wait> Rejoice(SoccerPlayer scorer)
    {
        const float each = 1.5f;
        for (int i = scorer.ID; Game.GoalScene.IsOn && Taker == scorer && !Game.Wipe.IsOn; i++)
        {
            scorer.Controller.Rejoice(Joys[i % Joys.Length]);
            yield return Wait.Seconds(each);
        }
    }

    public void ShowSorrow()
    {
        if (Taker is { } taker) Run(TurnAway(taker));
    }

    /// <summary>A player who has missed turns away from the goal, so that the camera sees his face.</summary>
    private IEnumerator<Wait> TurnAway(SoccerPlayer taker)
    {
        const float longest = 1; // seconds
        const float pace = 4; // units per second
        const float far = 20; // any distant point will do: he only turns towards it
        const float isTurned = 0.8f; // cosine of the angle between him and that direction
        Vector3 away = -Vector3.UnitX * MathF.Sign(taker.Position.X);
        for (double until = Time.Now + longest; Time.Now < until && Vector3.Dot(taker.Object.Forward, away) < isTurned;)
        {
            taker.Controller.MostPace = pace;
            taker.Controller.MovePlayerTo(taker.Position + away * far, allowSprint: false, isDirection: false);
            yield return Wait.Frame;
        }
        taker.StopAll(true);
        if (taker == Taker && !Game.Wipe.IsOn) taker.Controller.Grieve(Sorrow.HandsOnHead);
    }

    /// <summary>Ends what a player shows, before the next one kicks.</summary>
    public static void Calm(SoccerPlayer taker)
    {
        taker.Controller.Celebrate(false);
        taker.Object.Get<PlayerIK>()?.Greets = null;
        taker.Controller.Cry(false);
    }
}
