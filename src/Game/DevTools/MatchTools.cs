using Corvane.Dravolin.Match;
using Corvane.Dravolin.Match.Replay;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.DevTools;

/// <summary>What a developer wants in every match of this run; the ordinary game knows none of it.</summary>
public static class MatchTools
{
    /// <param name="replay">Records the match; R shows it again.</param>
    /// <param name="cast">Another generation plays.</param>
    public static void Add(World world, bool replay, Cast? cast = null) => world.Scenes.Register(Core.SceneMain, "match", _ =>
    {
        GameScenes.BuildMatch(world, cast);
        world.Create<ThoughtView>("thoughts");
        if (replay) world.Create<ReplayManager>("replay");
    });
}
