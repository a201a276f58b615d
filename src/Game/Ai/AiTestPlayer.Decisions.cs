namespace Corvane.Dravolin.Ai;

/// <summary>The carrier's choice: shoot, pass or keep running.</summary>
public sealed partial class AiTestPlayer
{
    /// <summary>Worth of a cell from which on a pass is better than to keep the ball.</summary>
    private const int LeastPassWeight = 25;
    private const float PauseAfterAction = 1;
    /// <summary>Against the user the computer keeps the ball a little longer: time for him to get there.</summary>
    private const float PauseAgainstUser = 2.2f;
    /// <summary>And it aims worse: who plays with his hands makes his own mistakes.</summary>
    private const float SpreadAgainstUser = 2.5f;
    private bool MeetsUser => AiTeam!.Opponents is { ParentTeam.IsPlayerControlled: true };
    private float Pause => MeetsUser ? PauseAgainstUser : PauseAfterAction;
    private const float WeakestShot = 0.6f, HardestShot = 0.8f;

    private void ShootOrPass()
    {
        if (!HasBall || !AiTeam!.CanDoAction || RegionByPosition(Spot) is not { IsValid: true } here) return;
        if (AiTeam.GetBestRegion(here, this) is not { } best) return;
        RegionFlags flags = teamRegions!.FlagsFor(best.Index);
        if ((flags & RegionFlags.GOAL_FLAG) != 0 && Controller.CanShoot) ShootAtGoal(teamRegions);
        else if ((flags & RegionFlags.TEAMONOFFENSEPOSITION) != 0 && best.Weight >= LeastPassWeight && Controller.CanPass)
        {
            AiTeam.ActionCooldown(Pause);
            PassBall(teamRegions.RegionToWorldPos(best) with { Y = Controller.DefaultY });
        }
    }

    private void ShootAtGoal(Regions regions)
    {
        int cell = AiTeam!.ChooseGoalCell();
        if (cell < 0) return;
        AiTeam.ActionCooldown(Pause);
        var point = regions.RegionToWorldPos(regions.IndexToRegion(cell, FieldSide.Left));
        float spread = regions.RegionHeight * (MeetsUser ? SpreadAgainstUser : 1);
        point.Z += Random.Range(-spread, spread);
        SetShotPower(Random.Range(WeakestShot, HardestShot));
        ShootBall(point with { Y = Controller.DefaultY });
    }
}
