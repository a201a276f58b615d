namespace Corvane.Dravolin.Foundation;

/// <summary>The mode that a match or level belongs to.</summary>
public enum GameType { Unknown, QuickMatch, Season, Tournament, Pratcise, DailyChallenge, Copa, LoC, Euro, RealCareer, Qatar }

/// <summary>Special rules of a match.</summary>
public enum SpecialMode
{
    None,
    /// <summary>Holding shoot gives full power at once.</summary>
    MaxPower,
    /// <summary>Holding shoot gives random power.</summary>
    RandomPower,
    BouncyBall,
    /// <summary>Dummies stand in the goals, instead of goalkeepers.</summary>
    NoGoalies,
    FastPlayers,
}

public enum KitType { Home, Away, Alternative }

/// <summary>The half that a team defends. Left is -x.</summary>
public enum FieldSide { Left, Right }

public static class FieldSides
{
    public static FieldSide Other(this FieldSide side) => side == FieldSide.Left ? FieldSide.Right : FieldSide.Left;

    /// <summary>Direction of attack along x: +1 for the team that defends the left goal.</summary>
    public static int Attack(this FieldSide side) => side == FieldSide.Left ? 1 : -1;
}

public enum TeamSide { Home, Away }

/// <summary>Which generation of controllers moves a player.</summary>
public enum PlayerGeneration { Unknown, First, Second, Third }

public enum PlayerRolePosition { None, Defender, Midfielder, Attacker, Goalkeeper }

public enum PlayerRoleSide { None, Left, Center, Right }
