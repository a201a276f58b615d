/*
 * Puts one controlled player on the training ground and shows what his animator is doing. Work
 * sets up the man, the camera and the list of states, writes down how long the single actions
 * last, and adds the panel. From then on, Update handles the keys, refreshes the panel and moves
 * the camera along with him. The animator field also tells whether Work has run, as Update does
 * nothing while it is null.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.UI;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>
/// A single player with the ball. He obeys the usual keys, and the state of his animation is shown next to him. E and Q play the next and previous
/// state, T slows time down step by step, F makes him face you, so that he runs sideways and backwards. For single clips, use `ClipViewer`.
/// </summary>
public sealed class MovesTool : TrainingGround
{
    private static readonly float[] Speeds = [1, 0.5f, 0.2f, 0.05f];
    /// <summary>
    /// These are read straight from the animator as floats, while the two lists below go through
    /// the player's controller.
    /// </summary>
    private static readonly string[] Shown = ["waitForTurn", "defending", "passangle", "kicknum", "tricknum"];
    private static readonly DebugAnimatorParam[] Numbers =
        [DebugAnimatorParam.Speed, DebugAnimatorParam.Direction, DebugAnimatorParam.Angle,
            DebugAnimatorParam.TurnDot, DebugAnimatorParam.XDot, DebugAnimatorParam.ZDot];
    private static readonly DebugAnimatorParam[] Truths =
        [DebugAnimatorParam.Passing, DebugAnimatorParam.Shooting, DebugAnimatorParam.Trick,
            DebugAnimatorParam.IdlePivot, DebugAnimatorParam.LocomotionPivot, DebugAnimatorParam.Vybeh];

    /// <summary>
    /// Filled once by Work. The report clones the entries it picks, because a JSON node can have
    /// only one parent.
    /// </summary>
    private readonly JsonArray lengths = [];
    private readonly Text names = new("", Theme.Figures(26)), values = new("", Theme.Figures(26)) { Align = Align.End };
    private SoccerPlayer man = null!;
    private Animator animator = null!;
    private SceneObject eye = null!;
    private AnimationState[] states = [];
    /// <summary>
    /// shown is an index into states. It starts at -1, so that the first E plays state 0.
    /// </summary>
    private int shown = -1, speed;
    private bool facesYou;

    /// <summary>The actions that take longest.</summary>
    public override void WriteInto(JsonObject report) =>
        report["longestStates"] = new JsonArray([.. lengths.OrderByDescending(l => (double)l!["seconds"]!).Take(5).Select(l => l!.DeepClone())]);

    protected override IEnumerator<Wait> Work()
    {
        man = AddMan(default, 90);
        man.GiveBall(Ball);
        SwitchControlledPlayer(man, ignoreTimer: true, force: true);
        animator = man.Get<Animator>()!;
        eye = World.Create("eye").Add(new Camera { Depth = 100, FieldOfView = 30 }).Object;
        // Leaving out states without a motion is what allows the code below to use Motion without
        // a check.
        states = [.. animator.Graph.Layers.SelectMany(l => l.States).Where(s => s.Motion != null)];
        // Only actions that end by themselves, on layers above the first, are measured, each by
        // its first clip. A clip of 1.2 seconds at speed 1.5 counts as 0.8.
        foreach (AnimationState state in states.Where(s => s.Layer.Index > 0 && !s.Motion!.Clips[0].Loops))
            lengths.Add(new JsonObject { ["state"] = state.Name, ["seconds"] = Math.Round(state.Motion!.Clips[0].Length / state.Speed, 2) });
        Workbench.Write(Folder, "states", lengths.DeepClone());
        World.Ui.Add(new Canvas(WindowLayers.Hud)
        {
            Children =
            {
                new Plate(Theme.Panel(Theme.Ink.Fade(0.8f)))
                {
                    Left = 40, Top = 40, Width = 560, Height = 620,
                    Children = { new Row(20) { Fill = 24, Children = { names, values } } },
                },
            },
        }, this);
        IsOver = true;
        yield break;
    }

    protected override void Update()
    {
        // Work sets animator, eye and states without a yield in between, so once the animator is
        // there, the others are too.
        if (animator == null) return;
        // Goes from 1 to 0.5, 0.2 and 0.05, then back to 1.
        if (Input.IsPressed(Key.T)) Time.RunAt(Speeds[speed = (speed + 1) % Speeds.Length]);
        if (Input.IsPressed(Key.E)) PlayState(1);
        if (Input.IsPressed(Key.Q)) PlayState(-1);
        // Flips the flag when F is pressed and leaves it alone otherwise.
        facesYou ^= Input.IsPressed(Key.F);
        if (facesYou) man.Controller.KeepFacing(eye.Position);
        ShowValues();
        Vector3 place = man.Position;
        // Camera and target share the same X offset, so the view runs straight along Z, dropping
        // 2.9 over a distance of 15, and the man stands 1.5 beside its middle.
        eye.Position = place + new Vector3(-1.5f, 4.5f, -15);
        eye.Rotation = Mathx.LookRotation(place + new Vector3(-1.5f, 1.6f, 0) - eye.Position);
    }

    private void PlayState(int step)
    {
        shown = (shown + step + states.Length) % states.Length;
        animator.Play(states[shown].Id, states[shown].Layer.Index);
    }

    private void ShowValues()
    {
        // Each line needs one entry in both lists, or names and values would slip apart.
        var (left, right) = (new List<string>(), new List<string>());
        foreach (AnimationLayer layer in animator.Graph.Layers)
        {
            int id = animator.CurrentState(layer.Index);
            left.Add(layer.Name);
            // Drops the whole part, so 2.35 shows as 0.35.
            float share = animator.NormalizedTime(layer.Index) % 1;
            right.Add(string.Create(CultureInfo.InvariantCulture, $"{layer.States.First(s => s.Id == id).Name} {share:0.00}"));
        }
        foreach (DebugAnimatorParam param in Numbers) Inspect(param, DebugAnimatorParamType.Float);
        foreach (DebugAnimatorParam param in Truths) Inspect(param, DebugAnimatorParamType.Bool);
        foreach (string name in Shown)
        {
            left.Add(name);
            right.Add(animator.GetFloat(Animator.Id(name)).ToString("0.00", CultureInfo.InvariantCulture));
        }
        (names.Value, values.Value) = (string.Join('\n', left), string.Join('\n', right));

        // Uses the values text as scratch space: the controller writes its words there and they
        // are read back at once. That's why the finished columns are assigned only after the last
        // call.
        void Inspect(DebugAnimatorParam param, DebugAnimatorParamType type)
        {
            ((NewPlayerController)man.Controller).UpdateDebugParam(param, type, values);
            left.Add(param.ToString());
            right.Add(values.Value);
        }
    }
}
