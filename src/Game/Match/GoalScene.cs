using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Interludes;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Match;

/// <summary>A goal: cheering, the celebration in front of the goal cameras, the scorer's name, and the way back to the kick-off.</summary>
internal sealed class GoalScene(Game game) : MatchPart(game)
{
    // Seconds.
    private const float LeastJoy = 1.3f; // no tap skips this: the player has to see who scored
    private const float LeastGrief = 0.4f; // the same after an own goal, which nobody wants to see for long
    // Then the match goes on by itself. Our celebration takes longer, because all team-mates join in.
    private const float OurJoy = 8;
    private const float OthersJoy = 5;
    private const float JoyInShootout = 3.5f; // the next one waits
    // Shown for a scorer who is in no squad.
    private const string SomeName = "TAVORN";
    private const int SomeNumber = 9;

    /// <summary>Directions from which the scorer is filmed, in degrees: with the goal behind him, the stand, or the length of the pitch.</summary>
    private static readonly float[] Views = [0, -38, 38, 75];

    private readonly Variety views = new(game, "goal-views");
    private readonly GoalParty party = new(game);
    private readonly Comfort comfort = new(game);
    private bool wasOwnGoal;
    private int goalScorerId, assisterId;

    private double scoredAt = double.NegativeInfinity;
    /// <summary>Seconds since the last goal.</summary>
    public float Since => (float)(Time.UnscaledNow - scoredAt);
    /// <summary>From the moment the ball is in until everybody is in position for the kick-off.</summary>
    public bool IsOn { get; private set; }
    /// <summary>The ball was seen in the net, and the scorer runs off. From now on, a press means that the user has seen enough.</summary>
    public bool ShowsScorer { get; private set; }
    public SoccerPlayer? Scorer { get; private set; }
    /// <summary>The team that gets the goal, also for an own goal.</summary>
    public Team Lucky => Scorer?.ParentTeam is { } his ? wasOwnGoal ? Game.Opponents(his) : his : Game.TeamA;
    /// <summary>The celebration places the players very close together, so nothing else may push them apart.</summary>
    public bool IsStaged => party.IsOn || comfort.IsOn;

    /// <param name="lucky">The team that gets the goal.</param>
    public void Begin(Team lucky, bool ownGoal)
    {
        scoredAt = Time.UnscaledNow;
        Sounds?.PlayRandomSoundOfType(SoundType.GoalCheer);
        Game.Surroundings.CheerFor(lucky);
        Cameras.Jolt();
        Game.Score.AddGoal(lucky.TeamSide);
        Game.Scoreboards.ShowInStadium();
        Game.StopPlay();
        Game.KeepersBall.Release(); // the ball slipped through his hands
        Remember((Ball.Owner ?? Ball.PreviousOwner) as SoccerPlayer, Ball.ScorerId, ownGoal);
        Game.ReplayManager?.Mark();
        if (goalScorerId > 0 && !ownGoal) assisterId = Ball.AssisterId;
        Note(lucky);
        if (Ball.Owner is { } dribbler)
        {
            dribbler.GiveBall(null);
            Ball.PassTo(dribbler.Position + dribbler.Object.Forward * 4, 0.25f, isThrow: false, updateMarker: false, updateStats: false);
        }
        // At the edge of the picture they would point at players who run off to celebrate.
        Cameras.ShowMarks?.Invoke(false);
        Game.EnemyPlayerSelector.Show(false);
        if (ownGoal) Run(Lament(lucky)); else Celebrate(lucky);
    }

    public void Remember(SoccerPlayer? scorer, int id, bool ownGoal) =>
        (IsOn, Scorer, goalScorerId, assisterId, wasOwnGoal) = (true, scorer, id, 0, ownGoal);

    public void End() => IsOn = false;

    /// <summary>Records the goal at once, so that a pause during the celebration already shows the scorer.</summary>
    private void Note(Team lucky)
    {
        if (KnownScorer is not { } scorer) return;
        (int full, _, string added) = Game.Clock.Shown;
        // Reports give the current minute, counted from 1.
        Game.MatchStats.AddGoal(new(scorer.PlayerId, wasOwnGoal, added == "" ? full + 1 : full, lucky.TeamSide));
    }

    private IEnumerator<Wait> Lament(Team lucky)
    {
        const float heatOfPlay = 0.4f, net = 0.4f; // seconds: show first that the ball is in
        Game.TurnOffControlledPlayer();
        Game.HideControls();
        lucky.Celebrate(true);
        Game.Opponents(lucky).Cry(true);
        yield return Wait.Seconds(heatOfPlay);
        ShowsScorer = true; // he has already seen what happened, so a tap counts
        yield return Wait.Seconds(net);
        if (Scorer != null) Comfort.Stage(Scorer);
        Film();
        if (Scorer is { } unlucky)
        {
            SceneObject camera = Cameras.vCameras[Cameras.vCamerasUsed[^1]].Transform!;
            Vector3 eye = (camera.Position - unlucky.Position).Flat();
            ClearView(unlucky, eye, lucky);
            ClearView(unlucky, -eye, lucky); // an opponent who cheers right behind him would seem to sit on his shoulders
            Game.Surroundings.LightFacesFrom(eye);
            comfort.Begin(unlucky, eye.Normalized());
        }
        AwaitTap();
        ShowGoalInfo();
        Run(OfferReplay());
    }

    /// <param name="eye">From the scorer to the camera. Anybody in between leaves the picture.</param>
    /// <param name="ahead">Direction in which he runs. Zero if he stays.</param>
    private void ClearView(SoccerPlayer scorer, Vector3 eye, Team lucky, Vector3 ahead = default)
    {
        foreach (SoccerPlayer man in Game.AllPlayers)
            if (man != scorer && VirtualCameraDirector.HidesRun(man.Position - scorer.Position, ahead, eye)) GoalParty.LeavePicture(man, lucky);
    }

    /// <summary>Offers the replay as soon as the end of the scene has been recorded.</summary>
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

    /// <summary>Where the scorer runs to celebrate: towards his supporters, but not through opponents who stand there in despair.</summary>
    private Vector3? WayOff(int end)
    {
        const float leastRun = 36; // units; after a shorter run he would have to turn his back on the camera
        const float clearWay = 26, bodyWidth = 3; // units in front of him where nobody may stand
        const float foresight = 0.5f; // seconds
        if (Stad?.CelebrationSpot(end) is not { } spot || Scorer is not { } scorer) return null;
        Vector3 straight = (spot - scorer.Position).Flat();
        straight = straight.Normalized() * MathF.Max(straight.Length(), leastRun);
        foreach (float aside in (ReadOnlySpan<float>)[0, 20, -20, 40, -40, 60, -60, 80, -80, 110, -110, 140, -140, 180])
        {
            Vector3 way = Vector3.Transform(straight, Mathx.Turn(aside)), ahead = way.Normalized();
            if (PitchMeasures.IsOnLawn(scorer.Position + way)
                && Game.AllPlayers.All(man => man == scorer || !StandsInIt(man.PlaceIn(foresight) - scorer.Position, ahead)))
                return scorer.Position + way;
        }
        return spot;

        static bool StandsInIt(Vector3 he, Vector3 ahead) =>
            Vector3.Dot(he, ahead) is > 0 and < clearWay && (he - ahead * Vector3.Dot(he, ahead)).Flat().Length() < bodyWidth;
    }

    /// <summary>
    /// Shows the ball in the net, in slow motion. After that the scorer runs off, so that everybody sees who it was. Only then comes the wipe.
    /// </summary>
    private IEnumerator<Wait> WatchTheNet(Team scorers, Vector3? runsTo)
    {
        const float wholeScene = 2; // seconds; a replay shows little more than the net
        const float slowest = 0.3f; // speed of time when the ball strikes the net
        const float untilNormal = 0.5f; // seconds until time runs at its usual speed again
        const float untilCut = 0.9f; // seconds from the ball's impact until the camera shows the scorer
        const float latestCut = 1; // the same, counted from the goal: the ball may miss the net
        ZadnaSiet? back = Stad?.Branka((int)scorers.FieldSide.Other()).ZadnaSiet;
        float struck = 0;
        Vector3? eye = null;
        for (double scored = Time.Now; Time.Now - scored < wholeScene && !(eye != null && Game.NextTap.HasComeEarly);)
        {
            if (struck > 0 || back is { MoveNet: true })
            {
                Time.RunAt(Core.BaseTimeScale * Mathx.Lerp(slowest, 1, Mathx.Clamp01(struck / untilNormal)));
                struck += Time.UnscaledDeltaTime;
            }
            if (runsTo is { } there && Scorer is { } scorer && (struck > untilCut || Time.Now - scored > latestCut))
            {
                Vector3 way = (there - scorer.Position).Flat();
                party.RunOff(scorer, way);
                ShowsScorer = true;
                eye = Cameras.FilmRunOff(scorer, way, [.. Game.AllPlayers]);
                ClearView(scorer, eye.Value, scorers, way.Normalized()); // during the cut nobody sees them go
                Game.Surroundings.LightFacesFrom(eye.Value);
                Game.Surroundings.ShowScreens(false); // cut off by the picture's edge, one would lie under the score
                runsTo = null;
            }
            if (eye is { } lens) ClearView(Scorer!, lens, scorers); // others may still run into the picture
            yield return Wait.Frame;
        }
        Time.RunAt(Core.BaseTimeScale); // the ball may reach the net too late for the loop to do this
        Game.Wipe.WithScore(UpdateTransitionPeakGoalCelebration, ShowScorer, scorers);
    }

    // ---------------------------------------------------------------- the celebration

    /// <summary>While the wipe covers the pitch, places the scorer and his team-mates in front of the camera.</summary>
    private void UpdateTransitionPeakGoalCelebration()
    {
        Game.HideControls();
        if (Scorer is not { ParentTeam: { } team } scorer) return;
        Cameras.SeeScorerFrom(views.Pick(Random.Apart(), Views, degrees => $"{degrees}"));
        Vector3 eye = Cameras.FaceToFace(team.FieldSide);
        Game.Surroundings.LightFacesFrom(eye);
        Vector3 meeting = Stad?.CelebrationSpot((int)team.FieldSide.Other()) ?? scorer.Position;
        party.Stage(scorer, eye, meeting);
        Cameras.LeaveRoomAbove(team.FieldSide, party.Height);
        Film();
        party.Begin(scorer);
        const float behind = 5; // or confetti right in front of the camera would hide a player
        Game.Surroundings.ShowerFor(team, meeting - eye * behind);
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

    // ---------------------------------------------------------------- the scorer's name

    private void ShowScorer()
    {
        ShowGoalInfo();
        Game.ReplayManager?.ToggleCanvas(true);
        AwaitTap();
    }

    /// <summary>Null if the scorer is in no squad.</summary>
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

    // ---------------------------------------------------------------- back to play

    /// <summary>The goal came with the last kick: the referee ends the period during the celebration, without another kick-off.</summary>
    private bool EndsPeriod => Game.Clock.ShouldFinish;

    private void AwaitTap()
    {
        const float worthIt = 3; // seconds: a kick-off just before the whistle is pointless, but minutes still on the clock are always played
        if (Game.Clock.SecondsLeft < worthIt && Game.Clock.AddedTimeLeft < 1) Game.Clock.Finish();
        if (EndsPeriod) Game.Whistle.Blow();
        Game.NextTap.Await(Leave, wasOwnGoal ? LeastGrief : LeastJoy,
            without: seenFor => seenFor > (Game.IsPenaltyShootout ? JoyInShootout : IsOthersJoy ? OthersJoy : OurJoy));
    }

    private bool IsOthersJoy => Scorer != null && Game.Opponents(Lucky).IsPlayerControlled;

    private void Leave()
    {
        ShowsScorer = false;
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
            foreach (Team team in BothTeams) team.ResetAllPlayers(); // hidden by the result window, so that nobody keeps celebrating in the next half
        }
        else if (wasOwnGoal) Game.Wipe.WithScore(UpdateTransitionPeakGoal, AllowKickOff, Lucky);
        else Game.Wipe.ToKickOff(Lucky, UpdateTransitionPeakGoal, AllowKickOff);
    }

    /// <summary>While the wipe covers the pitch, puts all players in position for the kick-off.</summary>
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
