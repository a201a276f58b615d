using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>
/// Everything an outfield player can do, and on layer 3 what only a goalkeeper does. Saves go to the right; "mirrored" turns them to the left.
/// </summary>
internal static class GoalkeeperGraph
{
    // Values of "gkJumpNum".
    public const int MasterCatch = 1, MediumCatch = 2, DiveCatch = 3, EasyJump = 4, EasyCatch = 5, PickUp = 6, FailedJump = 7;
    /// <summary>States in which he gets up from the grass. The second one also works without the ball.</summary>
    internal static readonly string[] Rising = ["getUp", "stand_with_ball", "vybeh_standup"];
    /// <summary>States in which he stands or bends down for a ball.</summary>
    internal static readonly string[] CatchesStanding = ["easycatch", "zdvihnutie_lopty"];
    internal static readonly (string State, int Number)[] Dives =
        [("master_catch", MasterCatch), ("medium_jump_catch", MediumCatch), ("dive_catch", DiveCatch), ("jumptoside_fail_backup", FailedJump)];
    /// <summary>Share of getting up after which his feet carry him.</summary>
    private const float OnHisFeet = 0.45f;

    public static AnimationGraph Build(Dictionary<string, Clip> clips)
    {
        AnimationGraph graph = OutfieldGraph.Declare(clips)
            .Trigger("gkJump", "gkVybeh", "vykop", "passhands", "obzretie").Integer("gkJumpNum").Integer("gkVybehNum").Float("gkJumpHeight")
            .Bool("holdsBall").Pulse("gkStaysUp");
        OutfieldGraph.Locomotion(graph, goalkeeper: true);
        OutfieldGraph.WithBall(graph);
        OutfieldGraph.WithoutBall(graph);
        Saves(graph);
        Holding(graph);
        return graph;
    }

    private static void Saves(AnimationGraph graph)
    {
        AnimationLayer hands = graph.Layer("goalkeeper");
        hands.Empty("None");
        hands.GoFromAny("None", 0.15f).When("forcestop");

        Add("getUp", new RisingMix(graph));
        Add("stand_with_ball", Clip("standWithBall"));
        Add("vybeh_standup", Clip("smotherUp"));
        Save("master_catch", Clip("diveHigh"), MasterCatch, "getUp");
        Save("medium_jump_catch", Clip("diveMedium"), MediumCatch, "stand_with_ball");
        Save("dive_catch", Clip("diveLow"), DiveCatch, "getUp");
        Save("catch_easy_jump", Clip("catchJump"), EasyJump, "None");
        Save("easycatch", Clip("catchChest"), EasyCatch, "None");
        Save("zdvihnutie_lopty", Clip("catchLow"), PickUp, "None");
        Save("jumptoside_fail_backup", new MissMix(graph), FailedJump, "getUp");
        // If he has no ball by now, he must not pull his hands to his chest.
        foreach (string caught in CatchesStanding) hands.Go(caught, "None", 0.3f).After(0.55f).WhenOff("holdsBall");
        // He doesn't stay bent down while the next shot goes in.
        foreach (string caught in CatchesStanding)
            foreach ((string dive, int number) in Dives)
                hands.Go(caught, dive, 0.1f).When("gkJump").WhenIs("gkJumpNum", number).WhenOff("holdsBall");

        Add("vybeh_catch", Clip("smother"), "vybeh_standup");
        Add("vybeh_fail", Clip("smotherMiss"));
        hands.Go("None", "vybeh_catch", 0.06f).When("gkVybeh").WhenIs("gkVybehNum", 1);
        hands.Go("None", "vybeh_fail", 0.06f).When("gkVybeh");

        Add("vykop_z_ruk", Clip("dropKick"));
        Add("rozohravka_rukou", Clip("handThrow"));
        Add("goalkeeper_obzretie", Clip("lookBack"), mirrors: true);
        hands.Go("None", "vykop_z_ruk", 0.08f).When("vykop");
        hands.Go("None", "rozohravka_rukou", 0.08f).When("passhands");
        hands.Go("None", "goalkeeper_obzretie", 0.15f).When("obzretie");

        ClipMix Clip(string name) => new SingleClip(graph.Clip(name));

        void Save(string state, ClipMix motion, int number, string next)
        {
            Add(state, motion, next, mirrors: true);
            hands.Go(state, "None", 0.2f).When("gkStaysUp");
            hands.Go("None", state, 0.06f).When("gkJump").WhenIs("gkJumpNum", number);
            // The next shot doesn't wait until he stands upright.
            foreach (string rising in Rising) hands.Go(rising, state, 0.12f).After(OnHisFeet).When("gkJump").WhenIs("gkJumpNum", number);
        }

        AnimationState Add(string state, ClipMix motion, string next = "None", bool mirrors = false)
        {
            AnimationState made = hands.State(state, motion);
            made.MirroredBy = mirrors || state is "getUp" or "stand_with_ball" ? "mirrored" : null;
            made.Behaviour = new AnimatorDispatcher();
            hands.Go(state, next, next == "None" ? 0.2f : 0.1f).After(0.96f);
            return made;
        }
    }

    /// <summary>Holds the ball at the chest, whatever the legs do.</summary>
    public static void Holding(AnimationGraph graph)
    {
        AnimationLayer arms = graph.Layer("holding", BodyMask.UpperBody);
        arms.Empty("None");
        arms.State("hold", "holdBall");
        arms.Go("None", "hold", 0.15f).WhenOn("holdsBall");
        arms.Go("hold", "None", 0.1f).WhenOff("holdsBall");
    }
}
