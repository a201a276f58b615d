using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>Which of the two teams the user plays.</summary>
public enum UserSide { None, Own, Opponents }

/// <summary>A match from the point of view of one team: everything except ratings that makes its players better or worse.</summary>
/// <param name="Length">1 is the shortest match.</param>
/// <param name="Ease">Rating points by which the user's opponents play worse than they are rated.</param>
/// <param name="Lead">The lead in goals, as the team feels it.</param>
/// <param name="Worse">Rating points by which the team is rated lower than its opponent.</param>
/// <param name="Form">Form of the day, from −1 (best) to 1 (worst).</param>
/// <param name="Hand">What the user plays with.</param>
public readonly record struct Occasion(
    UserSide User, int Length = 1, int Ease = 0, int Lead = 0, int Worse = 0, float Form = 0, Hand Hand = Hand.Keys);
