using Corvane.Dravolin.DevTools.Bots.Levels;
using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Content;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>What the keys can do is played in <see cref="CompetitionLevelTests"/>.</summary>
public class CareerLevelTests
{
    private const float Frame = 1 / 60f;
    /// <summary>Here a team-mate or a ball straight at the goalkeeper may do it alone.</summary>
    private static readonly string[] Lucky = ["career-pair", "career-pair-slide", "career-pair-all", "career-save"];

    public static TheoryData<string> Levels => [.. LevelEntry.Names(ContentFolder.Beside).Where(n => n.StartsWith("career-"))];

    [Theory, MemberData(nameof(Levels))]
    public void Fingers_win_it(string level)
    {
        for (ulong seed = 1; seed <= 4; seed++)
            if (Play(level, "swiper", seed, 200).Result == LevelResult.Success) return;
        Assert.Fail("lost or stood still four times");
    }

    [Theory, MemberData(nameof(Levels))]
    public void Nobody_wins_by_waiting(string level)
    {
        if (!Lucky.Contains(level)) Assert.Equal(0, Play(level, "idle", seed: 1, 40).ActualObjectives);
    }

    private static PratciseGame Play(string level, string skill, ulong seed, float seconds)
    {
        World world = Worlds.New(seed);
        GameScenes.Register(world);
        PlayerSettings.SetSwipe(skill == "swiper");
        LevelEntry.Start(world, level);
        world.KeepAcrossScenes(world.Create("bot").Add(LevelBot.OfSkill(skill)).Object);
        for (float t = 0; t < seconds && PratciseGame.Instance is not { Result: not LevelResult.None }; t += Frame) world.Step(Frame);
        return PratciseGame.Instance!;
    }
}
