using Corvane.Dravolin.DevTools.Rewind;
using Corvane.Dravolin.DevTools.TestPitch;
using Corvane.Dravolin.Match;

namespace Corvane.Dravolin.DevTools;

/// <summary>Adds developers' tools to every match of this run.</summary>
public static class MatchTools
{
    /// <param name="rewind">R goes back to any moment of the match.</param>
    /// <param name="cast">Another generation of footballers.</param>
    public static void Add(World world, bool rewind, Cast? cast = null) => world.Scenes.Register(Core.SceneMain, "match", _ =>
    {
        GameScenes.BuildMatch(world, cast);
        world.Create<ThoughtView>("thoughts");
        if (rewind) world.Create<ReplayManagerAiTest>("rewinder");
    });
}
