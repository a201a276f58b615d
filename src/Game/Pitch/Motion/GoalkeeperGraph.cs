using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>What an outfield player can do, and on layer 3 what only a goalkeeper does. Saves go to the right, "mirrored" to the left.</summary>
internal static class GoalkeeperGraph
{
    // Values of "gkJumpNum".
    public const int MasterCatch = 1, MediumCatch = 2, DiveCatch = 3, EasyJump = 4, EasyCatch = 5, PickUp = 6, FailedJump = 7;

    public static AnimationGraph Build(Dictionary<string, Clip> clips)
    {
        AnimationGraph graph = OutfieldGraph.Declare(clips)
            .Trigger("gkJump", "gkVybeh", "vykop", "passhands", "obzretie").Integer("gkJumpNum").Integer("gkVybehNum").Bool("holdsBall");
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

        Save("master_catch", "diveHigh", MasterCatch);
        Save("dive_catch", "diveLow", DiveCatch);
        Save("catch_easy_jump", "catchJump", EasyJump);
        Save("easycatch", "catchChest", EasyCatch);
        Save("zdvihnutie_lopty", "catchLow", PickUp);
        Save("jumptoside_fail_backup", "diveMiss", FailedJump);
        Do("medium_jump_catch", "diveMedium").When("gkJump").WhenIs("gkJumpNum", MediumCatch);
        Do("stand_with_ball", "standWithBall");
        hands.Go("medium_jump_catch", "stand_with_ball", 0.12f).After(0.96f);
        hands.Go("stand_with_ball", "None", 0.2f).After(0.95f);

        Do("vybeh_catch", "smother").When("gkVybeh").WhenIs("gkVybehNum", 1);
        Do("vybeh_fail", "smotherMiss").When("gkVybeh");
        Do("vybeh_standup", "smotherUp");
        hands.Go("vybeh_catch", "vybeh_standup", 0.12f).After(0.96f);
        hands.Go("vybeh_standup", "None", 0.2f).After(0.95f);
        hands.Go("vybeh_fail", "None", 0.2f).After(0.95f);

        Do("vykop_z_ruk", "dropKick").When("vykop");
        Do("rozohravka_rukou", "handThrow").When("passhands");
        Do("goalkeeper_obzretie", "lookBack").When("obzretie");
        foreach (string state in (string[])["vykop_z_ruk", "rozohravka_rukou", "goalkeeper_obzretie"]) hands.Go(state, "None", 0.2f).After(0.95f);

        void Save(string state, string clip, int number)
        {
            Do(state, clip).When("gkJump").WhenIs("gkJumpNum", number);
            hands.Go(state, "None", 0.2f).After(0.96f);
        }

        Transition Do(string state, string clip)
        {
            AnimationState made = hands.State(state, clip);
            made.MirroredBy = state.StartsWith("vyk", StringComparison.Ordinal) ? null : "mirrored";
            made.Behaviour = new AnimatorDispatcher { KeepRootMotion = true, GoalkeeperMode = true };
            return hands.Go("None", state, 0.06f);
        }
    }

    /// <summary>The ball at the chest while the legs do what they like.</summary>
    private static void Holding(AnimationGraph graph)
    {
        AnimationLayer arms = graph.Layer("holding", BodyMask.UpperBody);
        arms.Empty("None");
        arms.State("hold", "holdBall");
        arms.Go("None", "hold", 0.15f).WhenOn("holdsBall");
        arms.Go("hold", "None", 0.1f).WhenOff("holdsBall");
    }
}
