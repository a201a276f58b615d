using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>A goalkeeper has the ball, in his hands or before a goal kick. If nobody controls him, he plays it by himself.</summary>
internal sealed class KeepersBall(Game game) : MatchPart(game)
{
    // Seconds until he plays the ball by himself.
    private const float GoalKeeperTimeoutAI = 1;
    private const float GoalKeeperTimeout = 4; // the user's goalkeeper; a tap makes him play it at once
    private const float ReactionTime = 0.25f; // the computer's goalkeeper already throws to a free team-mate, while opponents are still near his goal

    private bool nobodySteersHim;
    /// <summary>Seconds since he got the ball.</summary>
    private float goalkeeperTime;

    public bool GoalkeeperHasBall { get; private set; }
    /// <summary>He plays the ball by himself, after a moment or a tap.</summary>
    public bool IsPlayedAlone => GoalkeeperHasBall && nobodySteersHim;
    /// <summary>He has played the ball, and nobody has touched it since.</summary>
    public bool IsOnItsWayOut { get; set; }

    /// <returns>True once, each time a goalkeeper gets the ball.</returns>
    public bool Take()
    {
        if (GoalkeeperHasBall) return false;
        nobodySteersHim = Ball.Owner is { } holder && holder != Game.ControlledPlayer;
        (GoalkeeperHasBall, goalkeeperTime) = (true, 0);
        return true;
    }

    public void Release() => GoalkeeperHasBall = false;

    /// <summary>Called every frame while he plays by himself.</summary>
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
        else if (isComputers && goalkeeperTime >= ReactionTime && !Game.IsKickIn && ThrowsToFreeMan(keeper, hasTime: true))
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
        (Vector3 place, bool isLifted) = keeper.WhereToKickOut(fromGround) ?? (Anywhere(keeper, fromGround), true);
        keeper.ShootBall(place, fromGround, isLifted);
        Game.KeeperKicksOut(keeper.ParentTeam!.FieldSide);
    }

    private Vector3 Anywhere(SoccerPlayer keeper, bool fromGround)
    {
        float x = fromGround ? Random.Range(0f, 15f) : Random.Range(-10f, 10f) + 20;
        return new Vector3(keeper.ParentTeam!.FieldSide == FieldSide.Right ? x : -x, 0, 0);
    }
}
