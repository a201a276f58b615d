namespace Corvane.Dravolin.Progress.CareerMap;

/// <summary>The way through the map, and what to do next.</summary>
public sealed partial class CareerProgress
{
    /// <summary>Levels won, and all levels, on the short road to the trophy that opens the whole menu.</summary>
    public (int Won, int Total) RoadToLastTrophy
    {
        get
        {
            var road = new HashSet<int>();
            Walk(Database.Trophies?.GetTrophyById(Core.LastBasicsTrophyId)?.CareerId ?? 0);
            return (road.Count(IsCompleted), road.Count);

            void Walk(int to)
            {
                foreach (int before in Database.Career?.GetLevelDataById(to)?.PreviousNodes ?? [])
                    if (road.Add(before)) Walk(before);
            }
        }
    }

    /// <summary>
    /// The one thing to do now. First the level just tried, until it is won. Then a trophy to claim, the next level of the same road, or a special
    /// level. After the short road several roads open: each is followed to its end. After a road of lessons comes a big match, and the other way round.
    /// Whoever keeps losing a big match gets lessons before he meets the same opponent again.
    /// </summary>
    public CareerDefinition? Next
    {
        get
        {
            CareerDefinition? last = Last;
            bool needsLessons = NeedsLessons;
            if (last != null && IsToDo(last) && !needsLessons) return last;
            if (!LastTrophyIsClaimed) last = null;
            return AllLevels.Where(IsToDo).MaxBy(l => (Urgency(l), needsLessons ? IsLesson(l) : GoesOn(l), IsChange(l)));

            bool GoesOn(CareerDefinition level) => level == AfterWon(last ?? AllLevels.First()); // without one, the main road
            bool IsChange(CareerDefinition level) => last != null && IsLesson(level) != IsLesson(last);
        }
    }

    /// <summary>The level just played.</summary>
    private static CareerDefinition? Last =>
        GameInfo.Instance is { GameType: GameType.Pratcise, PratciseId: var id } ? Database.Career?.GetLevelDataById(id) : null;

    private bool IsToDo(CareerDefinition level) => level.At != null && NodeOf(level.Id) is { Open: true, Completed: false };

    private const int DefeatsBeforeLessons = 2;

    /// <summary>The player has just lost a big match, and not for the first time.</summary>
    public bool NeedsLessons =>
        LastTrophyIsClaimed && Last is { } last && !IsLesson(last) && IsToDo(last) && Form.InVain >= DefeatsBeforeLessons;

    /// <summary>The first level on the way on from this one that isn't won yet.</summary>
    private CareerDefinition? AfterWon(CareerDefinition level)
    {
        CareerDefinition? next = level;
        while (next != null && IsCompleted(next.Id)) next = Database.Career?.GetLevelDataById(next.NextNodeId);
        return next;
    }

    private static bool IsLesson(CareerDefinition? level) => Database.Pratcises?.GetPratciseById(level?.PratciseId ?? 0) is { IsLevel: true };

    /// <summary>The lesson after this one on its road. Null if a match, the choice of a club or a trophy follows: those start from the map.</summary>
    public CareerDefinition? LessonAfter(CareerDefinition level) =>
        NodeOf(level.NextNodeId) is { Open: true, Completed: false }
        && Database.Career?.GetLevelDataById(level.NextNodeId) is { } next && IsLesson(next) ? next : null;

    /// <summary>All levels of the road that this one belongs to, in order, with the trophy at its end if there is one.</summary>
    public static CareerDefinition[] RoadWith(CareerDefinition level)
    {
        List<CareerDefinition> road = [level];
        while (AllLevels.FirstOrDefault(l => LeadsTo(l, road[0])) is { } before) road.Insert(0, before);
        while (AllLevels.FirstOrDefault(l => LeadsTo(road[^1], l)) is { } after) road.Add(after);
        return [.. road];

        static bool LeadsTo(CareerDefinition one, CareerDefinition other) =>
            one.Type != CareerNodeType.Reward && one.NextNodeId == other.Id && other.PreviousNodes.Contains(one.Id);
    }

    public static int Urgency(CareerDefinition level) =>
        level.Type switch { CareerNodeType.Special => 1, CareerNodeType.Reward => 3, _ => 2 };

    /// <summary>Nothing on the map is left to do, though trophies won elsewhere may open more.</summary>
    public bool IsFinished => Next == null;
}
