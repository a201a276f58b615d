using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Practice;

/// <summary>A zone on the grass that tells its level who enters and leaves it.</summary>
public sealed class PratciseCheckpoint : Component
{
    private const int FramesAfterPickUp = 3;
    private const float Shoulder = 0.55f;
    /// <summary>The trigger is this much smaller than the paint: a player whose shoulder or ring merely overlaps the edge hasn't entered.</summary>
    private const float OnlyBrushed = 2 * Shoulder;

    private Collider volume = null!;
    private ZoneMark? mark;
    private bool marked;
    private float grown = 1;

    public required PratciseData Parent { get; init; }
    /// <summary>A number that the level's rules identify it by: a turn, or a code.</summary>
    public int IntData { get; set; }
    public string Name { get; init; } = "";
    public Vector2 Size { get; init; } = new(8);
    public float Height { get; init; } = 4;
    public string Label { get; init; } = "";
    public float LabelYaw { get; init; }
    public float LabelAside { get; init; }
    public bool Unseen { get; init; }

    public Vector3 Position { get => Object.Position; set => Object.Position = value; }

    /// <summary>The point of the zone closest to another point.</summary>
    public Vector3 Nearest(Vector3 to)
    {
        Vector3 half = new(Size.X / 2, 0, Size.Y / 2);
        return Vector3.Clamp(to.Flat(), Position.Flat() - half, Position.Flat() + half);
    }

    /// <summary>How far a place is inside the edge. Negative if it is outside.</summary>
    public float Depth(Vector3 at) => MathF.Min(Size.X / 2 - MathF.Abs(at.X - Position.X), Size.Y / 2 - MathF.Abs(at.Z - Position.Z));

    /// <summary>Whether a ball at this place touches the zone, at any angle and in the air too.</summary>
    public bool Touches(Vector3 ball)
    {
        const float radius = PitchMeasures.BallRadius;
        Vector3 at = Object.ToLocal(ball);
        return MathF.Abs(at.X) < Size.X / 2 + radius && MathF.Abs(at.Z) < Size.Y / 2 + radius && at.Y > 0 && at.Y < Height + radius;
    }

    /// <summary>True even if only the player's shoulder is inside.</summary>
    public bool Holds(SoccerPlayer man) => Depth(man.Position) > -Shoulder;

    /// <summary>How the zone looks. <see cref="ZoneState"/> explains what each look tells the player.</summary>
    public ZoneState Look
    {
        get;
        set
        {
            field = value;
            if (mark != null) mark.State = value;
        }
    }

    protected override void Awake()
    {
        Object.Layer = Layers.Checkpoint;
        // A red zone only counts if the whole ball is inside: otherwise it feels unfair to a player who ran clear of it.
        float edge = Unseen ? 0 : Look == ZoneState.Danger ? 2 * OnlyBrushed : OnlyBrushed;
        volume = Object.Add(new Collider
        {
            Shape = new Shape.Box(new Vector3(Size.X - edge, Height, Size.Y - edge)), Center = new Vector3(0, Height / 2, 0),
            IsTrigger = true, Mask = 1 << Layers.Player | 1 << Layers.Ball,
        });
        if (!Unseen) mark = Object.AddChild("mark").Add(new ZoneMark
        {
            Size = Size, Label = Label, LabelYaw = LabelYaw, LabelAside = LabelAside, State = Look,
        });
    }

    // ---------------------------------------------------------------- entering and leaving

    protected override void OnTriggerEnter(Collider other)
    {
        if (!marked && !JustPickedUp(other, 0)) Parent.UpdateProgress(this, Owner(other));
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (!marked && !JustPickedUp(other, FramesAfterPickUp - 1)) Parent.UpdateProgressExit(this, Owner(other));
    }

    private static SceneObject Owner(Collider other) => other.Object.GetInParents<FieldObject>()?.Object ?? other.Object;

    /// <summary>The ball jumps a little when a player picks it up or releases it. That must not count as entering or leaving.</summary>
    private bool JustPickedUp(Collider other, int frames) =>
        other.Get<PhysicsBallMovement>() is { } ball && Time.Frame - ball.LastKinematicChangeFrame <= frames;

    /// <summary>Reports nothing more until <see cref="Unmark"/>.</summary>
    public void Mark() => marked = true;
    public void Unmark() => marked = false;

    // ---------------------------------------------------------------- looks

    /// <summary>The zone has been reached.</summary>
    public void GreenColors(bool audio = false)
    {
        Look = ZoneState.Done;
        if (audio) AudioManager.Instance?.PlayRandomSoundOfType(SoundType.PratciseCheckpoint);
    }

    /// <summary>Something went wrong here.</summary>
    public void RedColors() => Look = ZoneState.Danger;
    /// <summary>The zone to reach now.</summary>
    public void WhiteColors() => Look = ZoneState.Next;

    public bool IsShown => volume.Enabled;

    /// <summary>The zone has given its bonus or penalty, which it does only once.</summary>
    public void Spend()
    {
        IntData = 0;
        Look = ZoneState.Done;
    }

    /// <summary>Removes the zone: it is invisible and reports nothing.</summary>
    public void Hide()
    {
        volume.Enabled = false;
        mark?.Object.SetActive(false);
    }

    public void Show()
    {
        volume.Enabled = true;
        mark?.Object.SetActive(true);
    }

    /// <summary>Grows out of the grass in a third of a second.</summary>
    public void FadeIn()
    {
        Show();
        grown = 0;
    }

    /// <summary>Vanishes in a burst of confetti.</summary>
    public void PlayParticles()
    {
        Parent.Cheer(Position + Vector3.UnitY * PitchMeasures.SeenHeight); // he stands there
        Hide();
    }

    protected override void Update()
    {
        if (grown >= 1 || mark == null) return;
        grown = MathF.Min(1, grown + 3 * Time.DeltaTime);
        mark.Object.LocalScale = new Vector3(1 - (1 - grown) * (1 - grown));
    }
}
