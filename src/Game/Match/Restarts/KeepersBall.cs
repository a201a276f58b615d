using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>A goalkeeper has the ball, in his hands or before a goal kick. One whom nobody steers plays it by himself.</summary>
internal sealed class KeepersBall(Game game) : MatchPart(game)
{
    /// <summary>Seconds that the computer's keeper takes, and the user's, who may also be told by a tap.</summary>
    private const float GoalKeeperTimeoutAI = 1, GoalKeeperTimeout = 4;
    /// <summary>After so many seconds the computer's keeper throws to a free man at once: the others are still before his goal.</summary>
    private const float LooksUp = 0.25f;

    private bool nobodySteersHim;
    /// <summary>Seconds for which he has had it.</summary>
    private float goalkeeperTime;

    public bool GoalkeeperHasBall { get; private set; }
    /// <summary>After a moment, or a tap, he plays the ball by himself.</summary>
    public bool IsPlayedAlone => GoalkeeperHasBall && nobodySteersHim;
    /// <summary>He has played it out, and nobody has played it on yet.</summary>
    public bool IsOnItsWayOut { get; set; }

    /// <returns>Once for each time that a goalkeeper holds it.</returns>
    public bool Take()
    {
        if (GoalkeeperHasBall) return false;
        nobodySteersHim = Ball.Owner is { } holder && holder != Game.ControlledPlayer;
        (GoalkeeperHasBall, goalkeeperTime) = (true, 0);
        return true;
    }

    public void Release() => GoalkeeperHasBall = false;

    /// <summary>In every frame in which he plays it alone.</summary>
    public void UpdateGKKickOff()
    {
        if (Ball.Owner is not SoccerPlayer { Type: FieldObjectType.Goalkeeper } keeper)
        {
            Release();
            return;
        }
        if (!keeper.IsDummy && !keeper.Controller.IsReady) return;
        goalkeeperTime += Time.DeltaTime;
        Team own = keeper.ParentTeam!;
        bool isComputers = !own.IsPlayerControlled || own.Players[0] is { IsDummy: true };
        if (isComputers ? goalkeeperTime >= GoalKeeperTimeoutAI : goalkeeperTime >= GoalKeeperTimeout || Game.TapOnPitch()) PlayOut(keeper);
        else if (isComputers && goalkeeperTime >= LooksUp && !Game.IsKickIn && ThrowsToFreeMan(keeper, hasTime: true))
        {
            Game.LastPlay.ValidateOwnerChange();
            Release();
            IsOnItsWayOut = true;
        }
    }

    private static bool ThrowsToFreeMan(SoccerPlayer keeper, bool hasTime) =>
        keeper is { BallInHands: true, IsDummy: false } && keeper.ThrowToFreeMate(hasTime);

    private void PlayOut(SoccerPlayer keeper)
    {
        Game.LastPlay.ValidateOwnerChange();
        Release();
        bool byHimself = keeper != Game.ControlledPlayer, fromGround = Game.IsKickIn;
        if (fromGround) Game.StartPlaying();
        if (!byHimself) return;
        IsOnItsWayOut = true;
        if (!fromGround && ThrowsToFreeMan(keeper, hasTime: false)) return;
        keeper.ShootBall(Target(keeper, fromGround), fromGround);
        Game.KeeperKicksOut(keeper.ParentTeam!.FieldSide);
    }

    private Vector3 Target(SoccerPlayer keeper, bool fromGround)
    {
        if (fromGround && keeper.ShortGoalKick() is { } near) return near;
        if (keeper.LongGoalKick() is { } far) return far;
        float x = fromGround ? Random.Range(0f, 15f) : Random.Range(-10f, 10f) + 20;
        return new Vector3(keeper.ParentTeam!.FieldSide == FieldSide.Right ? x : -x, 0, 0);
    }
}
