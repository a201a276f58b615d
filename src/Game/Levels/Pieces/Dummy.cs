using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>A plastic man or a cone that notices whoever comes near. It stands or slides to and fro until somebody runs it down.</summary>
internal sealed class Dummy
{
    public const string Name = "dummy";

    private const float PushHeight = 2.6f;

    private readonly int code;

    /// <param name="code">The code of its zone while it stands.</param>
    /// <param name="reach">Width of his zone.</param>
    public Dummy(PratciseData level, string look, Vector3 at, int code, float reach = 2.6f)
    {
        this.code = code;
        Target = Target.Put(level, look, at, fallen: look.StartsWith(Name, StringComparison.Ordinal) ? "dummy-white" : "");
        Zone = level.Object.AddChild("reach", at).Add(new PratciseCheckpoint
        {
            Parent = level, Name = Name, IntData = code, Size = new Vector2(reach), Height = 3, Unseen = true,
        });
        Slider = new Slider(Target.Object);
    }

    public Target Target { get; }
    public PratciseCheckpoint Zone { get; }
    public Slider Slider { get; }
    public bool Stands => Zone.IntData == code;

    public void Stand(Vector3 at, float yaw)
    {
        Target.SetDefaultPos(at, yaw);
        Target.Body.IsKinematic = true;
        (Zone.Position, Zone.IntData) = (at, code);
        Zone.Show();
    }

    /// <summary>Removes it together with its zone.</summary>
    public void Hide()
    {
        Zone.IntData = 0;
        Zone.Hide();
        Target.Object.SetActive(false);
    }

    public void Drive(float dt)
    {
        if (!Stands) return;
        Slider.Move(dt);
        Zone.Position = Target.Object.Position;
    }

    /// <summary>Throws it over, away from this point.</summary>
    public void Knock(Vector3 from, float impulse)
    {
        Zone.IntData = 0;
        Target.Body.IsKinematic = false;
        Vector3 at = Target.Object.Position, away = (at - from).Flat().Normalized();
        Target.Body.Push(away * impulse, at + new Vector3(0, PushHeight, 0));
    }
}
