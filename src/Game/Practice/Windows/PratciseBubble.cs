using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>
/// The coach's instructions: what to do, and with which keys or gestures. The bubble points at a place on the pitch. Opened by the hint button, it
/// hangs below that button, unless it would hide part of the task, and time stops until it is closed.
/// </summary>
public sealed class PratciseBubble : GameWindow
{
    private const float Widest = 470, WidthWithoutTitle = 250;
    private const float Tail = 46;
    private const float EdgeX = 56, EdgeTop = 150; // distance kept from the edges of the screen
    private const float Beside = 90; // gap between the bubble and the player it points at
    private const float Close = 62;
    private const float UnderFeet = 24;
    private const float UnderTip = 230;
    private const float OverPrompt = 250; // height of the prompt on the right, from the bottom
    private const float JustOverPrompt = 156; // the same on the left, where the prompt stands lower
    private const float PromptWidth = 480;
    private const int Between = 4; // places to try between the lower corners
    private const float Above = 5.2f; // height above the grass, in world units: just over a player's head

    private static readonly Drawing Down = new("tail-down", 90, 50, [new Stroke("M0 0H84L60 48Z") { Fill = Colour.White }]);
    private static readonly Drawing Rightwards = new("tail-right", 90, 50, [new Stroke("M22 4V46L66 34Z") { Fill = Colour.White }]);
    private static readonly Drawing Up = new("tail-up", 90, 50, [new Stroke("M0 50H84L66 2Z") { Fill = Colour.White }]);

    private readonly Text title = new("", Theme.Display(52), Theme.Ink) { Wraps = true };
    private readonly Text words = new("", Theme.Body(34), Theme.Ink) { Wraps = true };
    private readonly Image tail = new(Down) { Width = 90, Height = 50 };
    private readonly HowTo howTo = new() { Top = 14, MaxWidth = Widest };
    private readonly Text allStars = new("", Theme.Body(26, 700), Theme.BodyOnWhite) { MaxWidth = Widest - 130 };
    private readonly Row forAllStars = new(4) { Top = 10 };
    private Plate plate = null!;
    private Vector3? place;
    private bool stopsTime;

    protected override Canvas Build()
    {
        for (int i = 0; i < 3; i++) forAllStars.Children.Add(new Image(Signs.Star) { Width = 34, Height = 34 });
        allStars.Left = 10;
        forAllStars.Children.Add(allStars);
        plate = new Plate(Theme.Panel(Theme.White).Raised(22, 60, 0.4f))
        {
            Left = 0, Top = 0, Comes = From.Small,
            Children =
            {
                new Column(14)
                {
                    Left = 44, Right = 44, Top = 36, Bottom = 40, MaxWidth = Widest, Align = Align.Start,
                    Children = { title, words, howTo, forAllStars },
                },
                tail,
            },
        };
        return new Canvas(WindowLayers.Prompt) { Children = { plate } };
    }

    public string GetCurrentText => words.Value;

    /// <summary>Shows a short message during play.</summary>
    public void Setup(string text, Vector3 at) => Setup("", text, default, at);

    /// <param name="text">"|" starts a new line.</param>
    /// <param name="at">Position in the world. Null: below the hint button.</param>
    public void Setup(string heading, string text, Control.Orders.Can can, Vector3? at = null)
    {
        title.Value = heading;
        title.Visible = heading.Length > 0;
        words.Value = string.Join("\n", text.Split('|'));
        words.Visible = text.Length > 0;
        howTo.Width = title.Visible ? Widest : WidthWithoutTitle;
        PratciseGame? game = PratciseGame.Instance;
        howTo.Set(can);
        forAllStars.Visible = title.Visible && game is { AskedForAllStars.Length: > 0 };
        allStars.Value = game?.AskedForAllStars ?? "";
        place = at;
    }

    // ---------------------------------------------------------------- opened by the player

    /// <summary>The hint button opens and closes the bubble.</summary>
    public void Clicked()
    {
        if (IsHidden)
        {
            stopsTime = true;
            Time.Stop(this);
            Show();
        }
        else Hide();
    }

    public override void Hide()
    {
        if (stopsTime) Time.Go(this);
        stopsTime = false;
        base.Hide();
    }

    // ---------------------------------------------------------------- position on the screen

    protected override void FollowPicture()
    {
        if (!MainCanvas.Visible) return;
        howTo.Follow(World);
        Vector2 size = plate.Frame.Size, room = World.Ui.Size;
        if (size.X <= 0) return; // the first layout hasn't happened yet
        if (place is not { } point)
        {
            var below = new Rect(room.X - EdgeX - size.X, EdgeTop + Tail, size.X, size.Y);
            Rect free = !HidesSomebody(below) && !HidesField(below) ? below : Aside(below, room);
            (tail.Visible, plate.Offset) = (free == below, new Vector2(free.X, free.Y));
            PointWith(Up, new Vector2(size.X / 2 - 190, -size.Y / 2 - 23));
            return;
        }
        if (OnlyCornerIsFree)
        {
            StandInCorner(size, room);
            return;
        }
        tail.Visible = true;
        Vector2 tip = Seen(point + new Vector3(0, Above, 0));
        if (LooksUp && tip.X - Close - size.X >= EdgeX) StandBehind(tip, size);
        else if (tip.Y - size.Y - Tail >= EdgeTop) HangAbove(tip, size, room);
        else if (tip.X - Close - size.X >= EdgeX) StandBehind(tip, size);
        else HangBelow(point, size);
        if (HidesSomebody(new Rect(plate.Offset.X, plate.Offset.Y, size.X, size.Y))) StandInCorner(size, room);
    }

    /// <summary>A place where the bubble hides no player and, if possible, no field. The touch stick needs the lower left corner.</summary>
    private Rect Aside(Rect below, Vector2 room)
    {
        float foot = room.Y - EdgeX - below.Height;
        Rect[] places = [below with { Y = room.Y - OverPrompt - below.Height }, below with { Y = foot }, below with { X = EdgeX }, below];
        if (PlayerInputManager.Instance is not { IsOnScreen: true })
            places = [below with { X = EdgeX, Y = foot }, .. places];
        Rect[] free = [.. places.Where(one => !HidesSomebody(one.Grow(UnderFeet)))];
        return free is [] ? Behind.Freest(World, places) : free.FirstOrDefault(one => !HidesField(one), free[0]);
    }

    private void StandInCorner(Vector2 size, Vector2 room)
    {
        float foot = PratciseGame.Instance?.Screens.TapToPlay.IsAtLeft == true ? JustOverPrompt : EdgeX;
        var corner = new Rect(EdgeX, room.Y - foot - size.Y, size.X, size.Y);
        float right = room.X - EdgeX - size.X;
        Rect[] places =
        [
            corner, corner with { X = right, Y = room.Y - OverPrompt - size.Y },
            corner with { Y = EdgeTop }, corner with { X = right, Y = EdgeTop },
            // Players who stand far apart leave room between them.
            .. Enumerable.Range(1, Between).Select(i => corner with { X = Mathx.Lerp(EdgeX, right - PromptWidth, (float)i / Between) }),
        ];
        Rect[] clear = [.. places.Where(one => !HidesSomebody(one))];
        Rect free = clear is [] ? places.MinBy(one => Behind.Men(World, one) + Behind.UsersMan(World, one)) // his own counts twice
            : clear.FirstOrDefault(one => !HidesField(one), clear[0]);
        (plate.Offset, tail.Visible) = (new Vector2(free.X, free.Y), false);
    }

    /// <summary>Converts a place on the pitch to the screen.</summary>
    private Vector2 Seen(Vector3 point) => World.Ui.FromViewport(World.Stage.Camera?.WorldToViewport(point) ?? new Vector3(0.5f));

    private bool HidesSomebody(Rect words) => Behind.Men(World, words) > Behind.Hardly;

    private bool HidesField(Rect words)
    {
        if (PratciseGame.Instance?.Data is not LevelFrame level) return false;
        foreach (PratciseCheckpoint field in level.FieldsAhead)
            foreach (Vector2 corner in (ReadOnlySpan<Vector2>)[default, new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)])
                if (words.Contains(Seen(field.Position + new Vector3(corner.X * field.Size.X, 0, corner.Y * field.Size.Y) / 2))) return true;
        return false;
    }

    /// <summary>
    /// True if every other place is needed: by a set piece and its wall, by a camera that looks along the course from behind the player, or by one
    /// that shows everything.
    /// </summary>
    private static bool OnlyCornerIsFree => PratciseGame.Instance
        is { Mode: not (PratciseGameMode.Normal or PratciseGameMode.Unknown) }
        or { CameraFollow.CurrentMode.Type: CameraFollowType.Relative }
        or { Data.Layout: { Eye: not null } or { ShowsAll: true } };

    /// <summary>The player faces up the screen, so the bubble must not hide the team-mates he passes to.</summary>
    private static bool LooksUp =>
        PratciseGame.Instance?.ControlledPlayer is { } man && MathF.Abs(Mathx.DeltaAngle(man.Object.Yaw, 0)) < 45;

    private void HangAbove(Vector2 tip, Vector2 size, Vector2 room)
    {
        float left = Math.Clamp(tip.X - size.X * 0.3f, EdgeX, MathF.Max(EdgeX, room.X - EdgeX - size.X));
        plate.Offset = new Vector2(left, tip.Y - size.Y - Tail);
        PointWith(Down, new Vector2(Math.Clamp(tip.X - left, 70, size.X - 70) - size.X / 2 - 15, size.Y / 2 + 23));
    }

    /// <summary>The player runs to the right, so the bubble stands on his left.</summary>
    private void StandBehind(Vector2 tip, Vector2 size)
    {
        float top = MathF.Max(EdgeTop, MathF.Min(tip.Y + UnderTip, World.Ui.Size.Y - EdgeX) - size.Y);
        plate.Offset = new Vector2(MathF.Max(EdgeX, tip.X - Beside - size.X), top);
        PointWith(Rightwards, new Vector2(size.X / 2 + 21, Math.Clamp(tip.Y + 30 - top, 60, size.Y - 60) - size.Y / 2));
    }

    private void HangBelow(Vector3 point, Vector2 size)
    {
        Vector2 feet = Seen(point);
        float left = Math.Clamp(feet.X - size.X * 0.92f, EdgeX, MathF.Max(EdgeX, World.Ui.Size.X - EdgeX - size.X));
        plate.Offset = new Vector2(left, MathF.Min(feet.Y + Tail + UnderFeet, World.Ui.Size.Y - EdgeX - size.Y));
        PointWith(Up, new Vector2(Math.Clamp(feet.X - left, 70, size.X - 70) - size.X / 2 - 20, -size.Y / 2 - 23));
    }

    private void PointWith(Drawing shape, Vector2 place) => (tail.Texture, tail.Offset) = (shape, place);
}
