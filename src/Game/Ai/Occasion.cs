using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>Which of two teams the user plays by hand.</summary>
public enum UserSide { None, Own, Opponents }

/// <summary>A match as it stands for one of its teams: what besides the ratings makes players better or worse in it.</summary>
/// <param name="Length">From 1 for the shortest.</param>
/// <param name="Ease">So many points the user's opponents are worse than they are called.</param>
/// <param name="Lead">So many goals the team feels to be ahead.</param>
/// <param name="Worse">So many points it is called worse than its opponent.</param>
/// <param name="Form">Of the day, from −1 for the best to 1 for the worst.</param>
/// <param name="Hand">What the user plays with.</param>
public readonly record struct Occasion(
    UserSide User, int Length = 1, int Ease = 0, int Lead = 0, int Worse = 0, float Form = 0, Hand Hand = Hand.Keys);
