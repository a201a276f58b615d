using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>When a computer player shoots, and where he aims.</summary>
internal sealed class Shots(AiTestPlayer man) : PlayerThought(man)
{
    private const float PlacedShot = 52; // units a second, from close by
    private const float HardShot = 64; // units a second, from far away
    private const float LowestShot = 0.8f; // height at the goal line
    private const float HighestShot = 5;
    private const float UsualPower = 0.7f;
    private const float FirstTimeRoom = 4; // with an opponent closer than this, he shoots without controlling the ball first

    /// <summary>Columns of cells to the goal line from which players try a shot: each somewhere between these two.</summary>
    public const int NearestTry = 7, FarthestTry = 9;
    /// <summary>Columns to add with an opponent close, or to subtract with free grass ahead.</summary>
    public const int HurriedTry = 3;

    /// <summary>Units to the goal from which players shoot at an open corner: each somewhere between these two.</summary>
    public const float LongestShot = 64, NearerShot = 52;
    private const float AllTheWay = 30; // with free grass ahead, everybody gets this close first
    private const float FromAfar = 32; // units to the goal line that count as far away

    // ---------------------------------------------------------------- when

    private bool HasToHead => Man.Ball is { IsAboveFeet: true };

    /// <summary>If a corner of the goal is open, he shoots before he looks for a team-mate.</summary>
    public bool TakesHisChance()
    {
        const float besideIt = 1.5f; // from the wing the goal is farther away than it looks
        if (HasToHead || !Controller.CanShoot || Possession.Handling < OnTheBall.HurriedTouch) return false;
        Vector3 goal = AiTeam!.Opponents!.BrankaPosition;
        float far = ((goal - Spot) * new Vector3(1, 0, besideIt)).Length();
        if (far > (Outlook.HasGrassBeforeHim ? AllTheWay : Possession.ShotRange) || !(IsOpen(goal, -1) || IsOpen(goal, 1))) return false;
        ShootPastKeeper();
        return true;
    }

    /// <summary>Right in front of the goal, with the goalkeeper out of the way, nobody looks up first.</summary>
    public bool IntoOpenGoal()
    {
        const float rightBefore = 20; // units from the goal line
        const float besidePost = 4; // units that he may be outside the posts
        const float inHisWay = 5; // a goalkeeper this close to the way of the shot could stop it
        const float wellInside = 5; // he aims this far from the middle of the goal at most
        if (Outlook.ToGoalLine > rightBefore || Math.Abs(Spot.Z) > PitchMeasures.GoalHalfWidth + besidePost || !Controller.CanShoot) return false;
        Vector3 line = new(MathF.CopySign(PitchMeasures.HalfLength, Ahead), 0, Math.Clamp(Spot.Z, -wellInside, wellInside)), way = line - Spot;
        if (AiTeam!.Opponents!.GoalKeeper is { } keeper)
        {
            float along = Mathx.Clamp01(Vector3.Dot(keeper.Spot - Spot, way) / way.LengthSquared());
            if ((keeper.Spot - Spot - way * along).Flat().Length() < inHisWay) return false;
        }
        Strike(line);
        return true;
    }

    /// <summary>A player with time takes the ball down and gets closer, and nobody heads it at goal from far away.</summary>
    public bool LikesToShootFirstTime => Outlook.Room(Spot) < FirstTimeRoom && (!HasToHead || Outlook.IsBeforeTheirGoal);

    /// <summary>With time he gets closer first.</summary>
    public bool TriesFrom(int columns) =>
        columns <= Possession.ShootsFrom + (Outlook.Room(Spot) < Outlook.CloseQuarters ? HurriedTry : Outlook.HasGrassBeforeHim ? -HurriedTry : 0);

    // ---------------------------------------------------------------- at the user's goal

    // How fast the ball is, compared with other shots.
    private const float ForceWithTime = 1.2f, DisturbedForce = 0.8f;
    private const float SureWithTime = 0.6f; // share of the usual spread
    // Logarithms of odds by which the goalkeeper is beaten more often.
    private const float ComposedShot = 1.5f, DisturbedShot = -0.2f;

    private bool ShootsAtUser => AiTeam!.Opponents!.ParentTeam.IsPlayerControlled;

    /// <summary>
    /// At the user's goal he shoots hard and into the corner, unless the user has brought his own player close. So who leaves the defending to his
    /// team-mates concedes more. So does who only holds the key: everybody sees a player come who just runs at the ball.
    /// </summary>
    private bool HasTime => ShootsAtUser && (!Outlook.IsUserNear || Man.Game!.ControlledPlayer!.StormsAt(Man));

    // ---------------------------------------------------------------- where to

    public void ShootAtGoal(Regions regions)
    {
        const float betweenPosts = PitchMeasures.GoalHalfWidth - 1.5f; // nobody aims past the goal
        const float seesTheGap = 30; // from this close he sees where the goalkeeper is not
        int cell = AiTeam!.PitchWorth.ChooseGoalCell();
        if (cell < 0) return;
        var point = regions.RegionToWorldPos(regions.IndexToRegion(cell, FieldSide.Left));
        float spread = regions.RegionHeight;
        point.Z = Math.Clamp(point.Z + Random.Range(-spread, spread), -betweenPosts, betweenPosts);
        if (Outlook.ToGoalLine < seesTheGap) ShootPastKeeper(); else Strike(point);
    }

    public void ShootPastKeeper() => Strike(AwayFromKeeper(AiTeam!.Opponents!.BrankaPosition));

    /// <summary>
    /// The goalkeeper stands in the middle of the goal. He aims for the corner farther from him, unless only the other one is open.
    /// </summary>
    private Vector3 AwayFromKeeper(Vector3 goal)
    {
        const float nearest = 0.72f, nearestWithTime = 0.9f, widest = 0.97f; // shares of the way from the middle to the post
        if (AiTeam!.Opponents?.GoalKeeper is not { } keeper) return goal;
        float side = -MathF.CopySign(1, keeper.Spot.Z);
        if (!IsOpen(goal, side) && IsOpen(goal, -side)) side = -side;
        return goal with { Z = side * Random.Range(HasTime ? nearestWithTime : nearest, widest) * PitchMeasures.GoalHalfWidth };
    }

    /// <summary>No defender stands in front of this corner, −1 or 1 along z.</summary>
    private bool IsOpen(Vector3 goal, float side)
    {
        const float corner = 0.85f; // share of the way from the middle to the post
        const float leg = 2; // units beside the way of the shot that a defender blocks
        return !Outlook.IsInTheWay(AiTeam!.Opponents!.Players, goal with { Z = side * corner * PitchMeasures.GoalHalfWidth }, leg, float.MaxValue);
    }

    /// <param name="place">On the goal line. He chooses the height himself.</param>
    private void Strike(Vector3 place)
    {
        const float more = 3; // units a second by which a shot may be faster or slower
        const float safely = 0.9f; // share of the way to the corner that he aims at from far away
        float high = Random.Value; // mostly along the grass, where a goalkeeper has to go down for it
        AiTeam!.ActionCooldown(OnTheBall.PauseAfterAction);
        // From far away he is glad to hit the goal at all, and doesn't aim for the corners.
        place.Z *= Mathx.Lerp(1, safely, Mathx.InverseLerp(FromAfar / 2, FromAfar, Outlook.ToGoalLine));
        place = new Vector3(MathF.CopySign(PitchMeasures.HalfLength, Ahead), Mathx.Lerp(LowestShot, HighestShot, high * high), place.Z);
        float speed = Mathx.Lerp(PlacedShot, HardShot, Outlook.ToGoalLine / LongestShot) + Random.Range(-more, more);
        if (ShootsAtUser) (speed, Man.Composure) = HasTime ? (speed * ForceWithTime, ComposedShot) : (speed * DisturbedForce, DisturbedShot);
        Man.ShootAtGoal(Stray(place), speed, UsualPower);
    }

    /// <summary>
    /// The farther, the more hurried and the poorer the shooter, the more a shot goes wide or high. But it always looks like a shot.
    /// </summary>
    private Vector3 Stray(Vector3 aim)
    {
        const float most = 5.5f; // largest spread in units
        const float underTheBar = 5.5f; // height that no hands reach
        const float over = 3; // units that such a shot is lifted
        float hurry = 1 - Mathx.Clamp01(Outlook.Room(Spot) / Outlook.PressureFrom);
        float spread = MathF.Min(most, Vector3.Distance(aim, Spot) * Strength.ShotSpread * (HasTime ? SureWithTime : 1 + hurry));
        aim.Z += spread * Either();
        aim.Y += spread * Math.Max(0, Either());
        // No hands reach right under the bar, so a shot from far away that would go there goes over it.
        if (aim.Y > underTheBar && Outlook.ToGoalLine > FromAfar) aim.Y += over;
        return aim;

        // Mostly small, rarely large.
        float Either() => Random.Range(-1f, 1f) + Random.Range(-1f, 1f);
    }
}
