using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Interludes;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Match;

/// <summary>A goal: cheer, celebration in front of the goal cameras, the scorer's name, and back to the centre spot.</summary>
internal sealed class GoalScene(Game game) : MatchPart(game)
{
    /// <summary>Seconds: sooner no tap leads on, for one has not seen yet who scored.</summary>
    private const float LeastJoy = 1.3f;
    /// <summary>Later none is needed any more: all friends have come and danced; an opponents' goal hurts soon enough.</summary>
    private const float OurJoy = 8, OthersJoy = 5;
    /// <summary>Shown for a scorer who is in no squad.</summary>
    private const string SomeName = "TAVORN";
    private const int SomeNumber = 9;

    /// <summary>Degrees round the scorer: the goal behind him, the stand, or the length of the pitch.</summary>
    private static readonly float[] Views = [0, -38, 38, 75];

    private readonly Variety views = new(game, "goal-views");
    private readonly GoalParty party = new(game);
    private readonly Comfort comfort = new(game);
    private bool wasOwnGoal;
    private int goalScorerId, assisterId;

    /// <summary>From the moment in which the ball is in until all stand for the kick-off.</summary>
    public bool IsOn { get; private set; }
    public SoccerPlayer? Scorer { get; private set; }
    /// <summary>Who gets the goal, also an own goal of the others.</summary>
    private Team Lucky => Scorer?.ParentTeam is { } his ? wasOwnGoal ? Game.Opponents(his) : his : Game.TeamA;
    /// <summary>Men go where the celebration sends them, as close as it wants: nothing moves them apart.</summary>
    public bool IsStaged => party.IsOn || comfort.IsOn;

    /// <param name="lucky">The team that gets the goal.</param>
    public void Begin(Team lucky, bool ownGoal)
    {
        Sounds?.PlayRandomSoundOfType(SoundType.GoalCheer);
        Game.Surroundings.CheerFor(lucky);
        Cameras.Jolt();
        Game.Score.AddGoal(lucky.TeamSide);
        Game.Scoreboards.ShowInStadium();
        Game.StopPlay();
        Game.KeepersBall.Release(); // it slipped through his hands
        Remember((Ball.Owner ?? Ball.PreviousOwner) as SoccerPlayer, Ball.ScorerId, ownGoal);
        Game.ReplayManager?.Mark(Scorer);
        if (goalScorerId > 0 && !ownGoal) assisterId = Ball.AssisterId;
        Note(lucky);
        if (Ball.Owner is { } dribbler)
        {
            dribbler.GiveBall(null);
            Ball.PassTo(dribbler.Position + dribbler.Object.Forward * 4, 0.25f, isThrow: false, updateMarker: false, updateStats: false);
        }
        // From the edge of the picture they would point at whoever runs off cheering.
        Game.PlayerSelector.Show(false);
        Game.EnemyPlayerSelector.Show(false);
        Game.PlayerNames.NamesEnabled = false;
        if (ownGoal) Run(Lament(lucky)); else Celebrate(lucky);
    }

    public void Remember(SoccerPlayer? scorer, int id, bool ownGoal) =>
        (IsOn, Scorer, goalScorerId, assisterId, wasOwnGoal) = (true, scorer, id, 0, ownGoal);

    public void End() => IsOn = false;

    /// <summary>At once: whoever pauses while all cheer finds him below the score.</summary>
    private void Note(Team lucky)
    {
        if (KnownScorer is not { } scorer) return;
        (int full, _, string added) = Game.Clock.Shown;
        // The minute that is being played, as reports count.
        Game.MatchStats.AddGoal(new(scorer.PlayerId, wasOwnGoal, added == "" ? full + 1 : full, lucky.TeamSide));
    }

    private IEnumerator<Wait> Lament(Team lucky)
    {
        const float net = 0.8f; // seconds: first one sees that it is in
        Game.TurnOffControlledPlayer();
        Game.HideControls();
        lucky.Celebrate(true);
        Game.Opponents(lucky).Cry(true);
        yield return Wait.Seconds(net);
        Film();
        if (Scorer is { } unlucky)
        {
            SceneObject camera = Cameras.vCameras[Cameras.vCamerasUsed[^1]].Transform!;
            Vector3 eye = (camera.Position - unlucky.Position).Flat();
            ClearView(unlucky, eye, lucky);
            LightFrom(eye);
            comfort.Begin(unlucky, eye.Normalized());
        }
        AwaitTap();
        ShowGoalInfo();
        Run(OfferReplay());
    }

    /// <param name="eye">From him to the camera: whoever comes in between leaves the picture.</param>
    private void ClearView(SoccerPlayer scorer, Vector3 eye, Team lucky)
    {
        foreach (SoccerPlayer man in Game.AllPlayers)
            if (VirtualCameraDirector.IsInFront(man.Position - scorer.Position, eye)) GoalParty.LeavePicture(man, lucky);
    }

    /// <summary>Everybody wants to see how that could happen, as soon as the film has the end of it.</summary>
    private IEnumerator<Wait> OfferReplay()
    {
        yield return Wait.Seconds(LeastJoy);
        if (Game.NextTap.IsAwaited) Game.ReplayManager?.ToggleCanvas(true);
    }

    private void Celebrate(Team scorers)
    {
        Screens.Verdict.Say("game_goal", scorers.Jersey?.Kit?.First ?? Theme.Azure);
        Game.TurnOffControlledPlayer();
        Vector3? runsTo = WayOff((int)scorers.FieldSide.Other());
        scorers.Celebrate(true, runsTo, Scorer);
        if (Scorer != null) party.Cheer(Scorer);
        if (scorers.IsPlayerControlled)
        {
            Deed.Goal.Tell();
            Deed.GoalIn(GameInfo.Instance.GameType).Tell();
        }
        Game.Opponents(scorers).Cry(true);
        Run(WatchTheNet(scorers, runsTo));
    }

    /// <summary>He runs off to his celebration, but through nobody who stands there in despair: all eyes are on him.</summary>
    private Vector3? WayOff(int end)
    {
        const float seen = 26, body = 3, soon = 0.5f;
        if (Stad?.CelebrationSpot(end) is not { } spot || Scorer is not { } scorer) return null;
        foreach (float aside in (ReadOnlySpan<float>)[0, 20, -20, 40, -40, 60, -60, 80, -80])
        {
            Vector3 way = Vector3.Transform((spot - scorer.Position).Flat(), Mathx.Turn(aside)), ahead = way.Normalized();
            if (Game.AllPlayers.All(man => man == scorer || !StandsInIt(man.PlaceIn(soon) - scorer.Position, ahead))) return scorer.Position + way;
        }
        return spot;

        static bool StandsInIt(Vector3 he, Vector3 ahead) =>
            Vector3.Dot(he, ahead) is > 0 and < seen && (he - ahead * Vector3.Dot(he, ahead)).Flat().Length() < body;
    }

    /// <summary>
    /// The ball in the net is what everybody has come for: time holds its breath there. Then one sees who it was, as he runs off; the wipe
    /// waits for that.
    /// </summary>
    private IEnumerator<Wait> WatchTheNet(Team scorers, Vector3? runsTo)
    {
        const float seen = 2, slowest = 0.3f, breath = 0.5f, net = 0.9f, latest = 1; // seconds; a replay shows hardly more than the net
        ZadnaSiet? back = Stad?.Branka((int)scorers.FieldSide.Other()).ZadnaSiet;
        float struck = 0;
        Vector3? eye = null;
        for (double scored = Time.Now; Time.Now - scored < seen;)
        {
            if (struck > 0 || back is { MoveNet: true })
            {
                Time.RunAt(Core.BaseTimeScale * Mathx.Lerp(slowest, 1, Mathx.Clamp01(struck / breath)));
                struck += Time.UnscaledDeltaTime;
            }
            if (runsTo is { } there && Scorer is { } scorer && (struck > net || Time.Now - scored > latest))
            {
                party.RunOff(scorer);
                eye = Cameras.FilmRunOff(scorer, there - scorer.Position, [.. Game.AllPlayers]);
                LightFrom(eye.Value);
                runsTo = null;
            }
            if (eye is { } lens) ClearView(Scorer!, lens, scorers);
            yield return Wait.Frame;
        }
        Time.RunAt(Core.BaseTimeScale); // a ball may reach the net late
        Game.Wipe.WithScore(UpdateTransitionPeakGoalCelebration, ShowScorer, scorers);
    }

    // ---------------------------------------------------------------- the picture of it

    /// <summary>The wipe covers the pitch: behind it the scorer and his friends are put before the camera.</summary>
    private void UpdateTransitionPeakGoalCelebration()
    {
        Game.HideControls();
        if (Scorer is not { ParentTeam: { } team } scorer) return;
        Cameras.SeeScorerFrom(views.Pick(Random.Apart(), Views, degrees => $"{degrees}"));
        Vector3 eye = Cameras.FaceToFace(team.FieldSide);
        LightFrom(eye);
        Vector3 meeting = Stad?.CelebrationSpot((int)team.FieldSide.Other()) ?? scorer.Position;
        party.Stage(scorer, eye, meeting);
        Film();
        party.Begin(scorer);
        const float behind = 5; // else a scrap before the lens would hide a man
        Game.Surroundings.ShowerFor(team, meeting - eye * behind);
    }

    /// <summary>From beside the camera: against the sun nobody would see his face.</summary>
    /// <param name="eye">From him to the camera.</param>
    private void LightFrom(Vector3 eye)
    {
        const float beside = 25; // degrees
        Game.Surroundings.TurnLight(Mathx.YawOf(-eye) - beside);
    }

    private void Film()
    {
        if (Scorer is not { ParentTeam: { } team } scorer) return;
        Game.Surroundings.ShowScreens(false);
        if (wasOwnGoal) Cameras.GoalOwn(team.FieldSide, scorer.Object, scorer.Object);
        else Cameras.GoalNormal(team.FieldSide, scorer.Object, scorer.Object);
        team.SetGoalPlayerPositions(Game.Opponents(team), scorer, new GoalShot(
            [.. Cameras.vCamerasUsed.Select(id => Cameras.vCameras[id].Transform!.Position)],
            Cameras.LastAtGoal(team.FieldSide).Object.Position, wasOwnGoal));
    }

    // ---------------------------------------------------------------- who it was

    private void ShowScorer()
    {
        ShowGoalInfo();
        Game.ReplayManager?.ToggleCanvas(true);
        AwaitTap();
    }

    /// <summary>Null: he is in no squad.</summary>
    private TeamPlayerDefinition? KnownScorer => goalScorerId > 0 ? Game.GetPlayerByID(goalScorerId)?.Definition : null;

    public void ShowGoalInfo()
    {
        Team side = Scorer?.ParentTeam ?? Game.TeamA;
        if (KnownScorer is not { } scorer) Screens.GoalScorer.SetScorer(Game.LogoOf(side), SomeNumber, SomeName, wasOwnGoal);
        else
        {
            int goals = Game.IsPenaltyShootout ? 0 : Game.MatchStats.GetGoals(scorer.PlayerId, Lucky.TeamSide);
            Screens.GoalScorer.SetScorer(Game.LogoOf(side), scorer, goals, wasOwnGoal, Scorer?.ParentTeam?.TeamSide ?? TeamSide.Home);
            bool hattrick = !wasOwnGoal && goals > 0 && goals % 3 == 0;
            if (hattrick && Scorer?.ParentTeam is { IsPlayerControlled: true }) Deed.Hattrick.Tell();
            if (!hattrick) ShowAssister();
        }
        Screens.GoalScorer.Show();
        goalScorerId = 0;
    }

    private void ShowAssister()
    {
        if (wasOwnGoal || assisterId <= 0 || Game.State != GameState.Match
            || Scorer?.ParentTeam?.GetPlayerByID(assisterId)?.Definition is not { } assister) return;
        Screens.GoalScorer.SetAssister(assister);
        Game.MatchStats.AddAssist(assister.PlayerId);
    }

    // ---------------------------------------------------------------- and on

    /// <summary>With the last kick: the referee whistles into the joy, and after it nobody lines up for a kick-off that would not be played.</summary>
    private bool EndsPeriod => Game.Clock.ShouldFinish;

    private void AwaitTap()
    {
        const float worthIt = 3; // seconds: nobody wants to kick off only to hear the whistle, but no minute that the clock still shows is taken away
        if (Game.Clock.SecondsLeft < worthIt && Game.Clock.AddedTimeLeft < 1) Game.Clock.Finish();
        if (EndsPeriod) Game.Whistle.Blow();
        Game.NextTap.Await(Leave, LeastJoy, without: seenFor => seenFor > (IsOthersJoy ? OthersJoy : OurJoy));
    }

    private bool IsOthersJoy => Scorer != null && Game.Opponents(Lucky).IsPlayerControlled;

    private void Leave()
    {
        Sounds?.Stop();
        Game.ControlledPlayer?.Controller.ForceStopAnimations();
        Cameras.vCamerasUsed.Clear();
        foreach (Team team in BothTeams) team.ResetAnimSpeed();
        Screens.GoalScorer.Hide();
        Game.ReplayManager?.ToggleCanvas(false);
        if (EndsPeriod)
        {
            EndJoy();
            Scorer = null;
            wasOwnGoal = IsOn = false;
            Game.Whistle.End();
            if (Game.IsOver) return;
            foreach (Team team in BothTeams) team.ResetAllPlayers(); // the table hides it: nobody celebrates on into the next half
        }
        else if (wasOwnGoal) Game.Wipe.WithScore(UpdateTransitionPeakGoal, AllowKickOff, Lucky);
        else Game.Wipe.ToKickOff(Game.Opponents(Lucky), UpdateTransitionPeakGoal, AllowKickOff);
    }

    /// <summary>The wipe covers the pitch once more: behind it all take their places for the kick-off.</summary>
    private void UpdateTransitionPeakGoal()
    {
        EndJoy();
        if (Controls is { } controls) controls.InputEnabled = true;
        Screens.TapToPlay.Show();
        Game.Scoreboards.ShowOverPitch();
        Game.PlayCamera.FilmKickOff();
        foreach (Team team in BothTeams)
        {
            team.BlockGoalPlayerAnimations(true);
            team.ForceStopAllPlayers();
        }
        Game.PlayerSelector.Show(true);
        Game.KickOff.ResetTeams(Lucky);
        Scorer = null;
    }

    private void EndJoy()
    {
        party.End();
        comfort.End();
        foreach (Team team in BothTeams) team.Brankar?.StopAll();
        Game.Surroundings.TurnLight(0);
        Game.Surroundings.ShowScreens(true);
        Game.Surroundings.EndFireworks();
    }

    private void AllowKickOff()
    {
        wasOwnGoal = IsOn = false;
        Game.KickOff.Await();
    }
}
