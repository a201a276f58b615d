using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>Goalkeepers for the right goal.</summary>
internal static class Keepers
{
    private static Branka Goal => Stadium.Instance!.Branka((int)FieldSide.Right);

    public static SoccerPlayer Put(PratciseGame game, Team team)
    {
        SoccerPlayer keeper = game.CreatePlayer(team, new LevelPlace { Name = "goal", At = Goal.BrankarSpot, Yaw = Goal.BrankarAngle }, keeper: true);
        team.FieldSide = FieldSide.Right;
        team.SetBranka(Goal);
        team.Players = [keeper];
        SendHome(keeper);
        return keeper;
    }

    /// <summary>Puts him back between the posts, ready to play.</summary>
    public static void SendHome(SoccerPlayer keeper)
    {
        keeper.StopAll(force: true);
        keeper.SafeUnlock();
        keeper.Controller.ForceStopAnimations();
        keeper.SetPosition(Goal.BrankarSpot, useDefaultY: true);
        keeper.SetAngle(Goal.BrankarAngle);
        keeper.Controller.UpdateBasePosition();
        keeper.Controller.UpdateBaseRotation();
        Wake(keeper, true);
        Goal.SetBrankar(keeper);
    }

    /// <summary>He stands still, and his goal no longer tells him about shots.</summary>
    public static void Dazzle(SoccerPlayer keeper)
    {
        Goal.SetBrankar(null);
        keeper.Controller.StopCharacter(stopNav: true);
        Wake(keeper, false);
    }

    /// <summary>Switches his controller and his hands on or off.</summary>
    private static void Wake(SoccerPlayer keeper, bool awake)
    {
        keeper.Controller.Enabled = awake;
        keeper.Controller.LockMovement(!awake);
        keeper.Object.Find("catch")?.SetActive(awake);
    }
}
