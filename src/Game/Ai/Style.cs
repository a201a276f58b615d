namespace Corvane.Dravolin.Ai;

/// <summary>How a team prefers to play. It follows from its strongest line, so that one gets to know one's opponents.</summary>
/// <param name="Onwards">Worth of each unit nearer to the goal, where the carrier looks for a free man.</param>
/// <param name="WorthwhileGain">Who has time passes only to gain so much; below 0 he also plays back, and keeps the ball moving.</param>
/// <param name="Hunts">Seconds for which the nearest goes after a ball that was just lost, wherever that is.</param>
/// <param name="Deep">So far behind its usual places it waits for the others.</param>
public sealed record Style(float Onwards, float WorthwhileGain, float Hunts, float Deep)
{
    /// <summary>Wants the ball back at once, and straight to the goal with it.</summary>
    public static readonly Style Storms = new(Onwards: 1, WorthwhileGain: 0, Hunts: 5, Deep: -4);
    /// <summary>Lets the ball run until somebody is free.</summary>
    public static readonly Style Combines = new(Onwards: 0.7f, WorthwhileGain: -10, Hunts: 0, Deep: 0);
    /// <summary>Waits before its own goal, and is gone when it has won the ball.</summary>
    public static readonly Style Counters = new(Onwards: 1.1f, WorthwhileGain: 0, Hunts: 0, Deep: 7);

    public static Style Of(TeamAttributes ratings) =>
        ratings.Midfield >= Math.Max(ratings.Attack, ratings.Defense) ? Combines : ratings.Attack > ratings.Defense ? Storms : Counters;
}
