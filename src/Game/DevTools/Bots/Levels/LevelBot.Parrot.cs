using Corvane.Engine.Input;

namespace Corvane.Dravolin.DevTools.Bots.Levels;

/// <summary>
/// The parrot plays normally until an attempt succeeds. From then on it repeats exactly the same input without looking. If that keeps winning, the
/// level is too easy.
/// </summary>
public sealed partial class LevelBot
{
    private static readonly Key[] Pressed = [Key.Right, Key.Left, Key.Up, Key.Down, PassKey, ShootKey, SpecialKey];

    private readonly List<int> tape = [];
    private int repeated;

    /// <summary>The input in each frame of the successful attempt.</summary>
    public IReadOnlyList<int>? Learnt { get; set; }
    /// <summary>This attempt repeats recorded input.</summary>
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

    /// <summary>The holder never steers: he sprints straight ahead, or holds the button that wins the ball.</summary>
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
