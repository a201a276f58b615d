using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// What a camera sees that never moves. As long as the instructions are read it stands farther back and aside: nothing of the task lies under
/// them.
/// </summary>
internal sealed class StillPicture : Component
{
    /// <summary>The card takes about a third of the picture, at the left.</summary>
    private const float Wider = 1.3f, Aside = 0.16f, Pace = 3;

    private Vector3 place;
    private float lens, words;
    private bool isRead;

    public required Camera Eye { get; init; }
    /// <summary>From the camera to the middle of the course.</summary>
    public required float Distance { get; init; }

    protected override void Awake() => (place, lens) = (Eye.Object.Position, Eye.FieldOfView);

    public void MakeRoom()
    {
        (words, isRead) = (1, false);
        Show();
    }

    public void BeRead() => isRead = true;

    protected override void Update()
    {
        if (!isRead || words <= 0) return;
        words = MathF.Max(0, words - Pace * Time.DeltaTime);
        Show();
    }

    private void Show()
    {
        float share = Mathx.Smooth(words);
        Eye.FieldOfView = lens * Mathx.Lerp(1, Wider, share);
        float wide = 2 * Distance * MathF.Tan(Eye.FieldOfView * Mathx.Deg2Rad / 2) * World.Ui.Size.X / World.Ui.Size.Y;
        Eye.Object.Position = place - Eye.Object.Right * (wide * Aside * share);
    }
}
