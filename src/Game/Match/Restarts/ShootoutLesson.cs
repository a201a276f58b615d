using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>
/// Explains the shoot-out in a career level that consists of nothing else, before the first kick and before the first save. Players who swipe also
/// see a hand, and the goalkeeper misses until they have scored.
/// </summary>
internal sealed class ShootoutLesson(Game game) : MatchPart(game)
{
    /// <summary>The practices whose instructions are shown for kicking and for saving.</summary>
    private const int KickPractice = 10, SavePractice = 40;
    private const float BesideTheKeeper = 6;

    private bool kickIsTaught, saveIsTaught;

    public bool IsOn => Game.IsPenaltyShootout && Game.Report.Competition.Opening.IsShootout;
    public bool TeachesKick => TeachesSwipes && Game.State == GameState.PenaltyAttacking && Game.Score.HomePenalties.Scored == 0;
    /// <summary>As long as every kick of the opponents was scored, they keep shooting on target.</summary>
    public bool TeachesSave =>
        TeachesSwipes && Game.State == GameState.PenaltyDefending && Game.Shootout.CurrentPenaltyAttempt == Game.Score.AwayPenalties.Scored + 1;

    private bool TeachesSwipes => IsOn && !Game.SetPiece.AimsWithArrow;

    /// <summary>The result window shows match statistics, but this level has no match, so they are invented.</summary>
    public void InventMatchBefore()
    {
        float share = Random.Range(4f, 6f);
        RandomStats(0, share);
        RandomStats(1, 10 - share);

        void RandomStats(int side, float possession)
        {
            GameTeamStats team = Game.Stats.Stats(side);
            for (int shots = Random.Range(3, 7), i = 0; i < shots; i++) team.Shot(onTarget: i % 2 == 0);
            for (int passes = Random.Range(3, 7); passes > 0; passes--) team.Pass(completed: true);
            for (int throws = Random.Range(2, 4); throws > 0; throws--) team.ThrowIn();
            for (int corners = Random.Range(2, 4); corners > 0; corners--) team.Corner();
            team.Possession(possession);
        }
    }

    /// <param name="kick">Called when the kick may be taken: at once, or after the instructions have been read.</param>
    public void Explain(Action kick)
    {
        bool attacks = Game.State == GameState.PenaltyAttacking;
        if (!IsOn || (attacks ? kickIsTaught : saveIsTaught)
            || Database.Pratcises?.GetPratciseById(attacks ? KickPractice : SavePractice) is not { } practice)
        {
            kick();
            return;
        }
        if (attacks) kickIsTaught = true; else saveIsTaught = true;
        Game.HideControls();
        // In practice the ball is slow enough to wait for it. Here it isn't unless it stops for the player, so the instructions differ.
        string words = !attacks && !TeachesSave ? Loc.Get("hint_dive_early")
            : Game.SetPiece.AimsWithArrow ? practice.DescriptionLong : practice.DescriptionLongSwipe;
        Screens.Lesson.Say(practice.Title, words);
        Screens.TapToContinue.Aside = true;
        Screens.TapToContinue.Show();
        Game.NextTap.Await(() =>
        {
            Screens.Lesson.Hide();
            Screens.TapToContinue.Hide();
            if (Controls is { } controls)
            {
                controls.InputEnabled = true;
                controls.BlockInput(); // the tap was for the instructions
            }
            kick();
        });
    }

    public void ShowHandForKick()
    {
        if (!TeachesKick || Stad is not { } stadium) return;
        Vector3 corner = stadium.Branka((int)Game.SetPiece.StandardSide).BrankarSpot + new Vector3(0, 2, BesideTheKeeper);
        Screens.Hand.Setup(HandState.Swipe, Ball.Position, corner, isWorldPos: true, 0.15f, 1);
    }

    public void ShowHandForSave()
    {
        if (TeachesSave) Run(StopBallForSave());
    }

    /// <summary>Stops the ball in the air until the player has shown where to dive.</summary>
    private IEnumerator<Wait> StopBallForSave()
    {
        while (Ball.HasOwner || !Ball.IsMoving) yield return Wait.Frame;
        yield return Wait.Frame;
        if (!TeachesSave || Game.ControlledPlayer?.Controller is not IBrankarController keeper) yield break;
        Screens.Hand.Setup(HandState.Tap, keeper.FocusPointRaw, isWorldPos: true);
        Time.Stop(Screens.Hand);
        InputState input = Game.World.Input;
        while (Game.IsPaused || !input.AnyPressed) yield return Wait.Frame;
        while (input.Touches.Count > 0) yield return Wait.Frame; // a tap only counts when the finger is lifted
        Time.Go(Screens.Hand);
        Screens.Hand.DisableHand();
    }
}
