using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// The view of a camera that stands still. While the instructions are shown, it zooms out and shifts aside so that they hide nothing of the task.
/// </summary>
internal sealed class StillPicture : Component
{
    // The instructions cover about a third of the picture on the left.
    private const float Wider = 1.3f; // factor of the field of view
    private const float Aside = 0.16f; // shift, as a share of the picture's width
    private const float Pace = 3; // how fast the picture returns, per second

    private Vector3 place;
    private float lens, words;
    private bool isRead;

    public required Camera Eye { get; init; }
    /// <summary>Distance from the camera to the middle of the course.</summary>
    public required float Distance { get; init; }

    public void MakeRoom()
    {
        if (words <= 0) (place, lens) = (Eye.Object.Position, Eye.FieldOfView);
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
