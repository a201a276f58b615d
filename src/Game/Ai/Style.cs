namespace Corvane.Dravolin.Ai;

/// <summary>How a team prefers to play. It follows from its strongest line, so that users get to know their opponents.</summary>
/// <param name="Onwards">What each unit closer to the goal is worth when the carrier looks for a free player.</param>
/// <param name="WorthwhileGain">A carrier with time only passes to somebody this much farther ahead. Negative: he also passes back, which keeps the
/// ball moving.</param>
/// <param name="Hunts">Seconds after losing the ball in which the closest player chases it, wherever it is.</param>
/// <param name="Deep">How far behind its usual places it waits for the opponents.</param>
public sealed record Style(float Onwards, float WorthwhileGain, float Hunts, float Deep)
{
    /// <summary>Wants the ball back at once, and goes straight for goal with it.</summary>
    public static readonly Style Storms = new(Onwards: 1, WorthwhileGain: 0, Hunts: 5, Deep: -4);
    /// <summary>Passes the ball around until somebody is free.</summary>
    public static readonly Style Combines = new(Onwards: 0.7f, WorthwhileGain: -10, Hunts: 0, Deep: 0);
    /// <summary>Waits in front of its own goal, and breaks away when it has won the ball.</summary>
    public static readonly Style Counters = new(Onwards: 1.1f, WorthwhileGain: 0, Hunts: 0, Deep: 7);

    public static Style Of(TeamAttributes ratings) =>
        ratings.Midfield >= Math.Max(ratings.Attack, ratings.Defense) ? Combines : ratings.Attack > ratings.Defense ? Storms : Counters;
}
