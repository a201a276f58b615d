using Corvane.Engine.Input;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>
/// The parrot plays well until an attempt goes well; from then on he presses the very same keys at the very same moments, with his
/// eyes shut. A level that he wins so again and again asks nothing of anybody.
/// </summary>
public sealed partial class LevelBot
{
    private static readonly Key[] Pressed = [Key.Right, Key.Left, Key.Up, Key.Down, PassKey, ShootKey, SpecialKey];

    private readonly List<int> tape = [];
    private int repeated;

    /// <summary>What he pressed in each frame of the attempt that went well; he plays it again and again.</summary>
    public IReadOnlyList<int>? Learnt { get; set; }
    /// <summary>His eyes are shut in this attempt.</summary>
    public bool Repeats { get; private set; }

    private void Remember()
    {
        int keys = 0;
        for (int i = 0; i < Pressed.Length; i++)
            if (Input.IsHeld(Pressed[i])) keys |= 1 << i;
        tape.Add(keys);
    }

    private void Repeat()
    {
        Repeats = true;
        int keys = repeated < Learnt!.Count ? Learnt[repeated++] : 0;
        for (int i = 0; i < Pressed.Length; i++) Input.SetKey(Pressed[i], (keys & 1 << i) != 0);
    }

    /// <summary>The holder never steers: he runs straight ahead at a sprint, or holds the button that wins the ball.</summary>
    private void HoldOn()
    {
        bool defends = Ball.Owner is not { ParentTeam.IsPlayerControlled: true } && Ball.Object.Active;
        Input.SetKey(ShootKey, defends);
        Input.SetKey(SpecialKey, !defends);
        if (defends) Stand(); else Run(Vector3.UnitX);
    }

    private void AttemptIsOver()
    {
        if (skill == Skill.Parrot && Game.Data is Practice.LevelFrame { HasWon: true } && tape.Count > 0) Learnt ??= [.. tape];
        tape.Clear();
        (Repeats, repeated) = (false, 0);
    }
}
