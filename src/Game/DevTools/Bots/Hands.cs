using Corvane.Dravolin.Control;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.DevTools.Bots;

public enum Skill { Idle, Holder, Hopeless, Clumsy, Middling, Wild, Good, Parrot }

/// <summary>Presses keys, stick, screen and mouse for all bots, through the same input as a real player.</summary>
public abstract partial class Hands : Component
{
    protected const Key PassKey = Key.K, ShootKey = Key.L, SpecialKey = Key.J;

    protected const int Finger = 1;

    private readonly float[] letGoAt = new float[Enum.GetValues<Key>().Length];
    private Vector2 strokeFrom, strokeTo;
    private float strokeLeft, strokeLasts;
    private Vector3? followed;
    /// <summary>What the finger does after it is lifted.</summary>
    private Action? afterwards;
    private const float ComesUp = 0.001f;
    private bool chases;
    private RandomSource? random;

    /// <summary>Separate from the game's random numbers, so that the recorded input gives the same match without the bot.</summary>
    protected new RandomSource Random => random ??= World.Random.Apart();

    protected override void Update()
    {
        if (strokeLeft > 0) MoveFinger();
        else if (afterwards is { } next)
        {
            afterwards = null;
            next();
        }
        LiftThumbs();
        for (int i = 0; i < letGoAt.Length; i++)
        {
            if (letGoAt[i] <= 0 || (letGoAt[i] -= Time.UnscaledDeltaTime) > 0) continue;
            Input.SetKey((Key)i, false);
        }
    }

    /// <summary>Arrow keys use the nearest of eight directions; a stick can use any.</summary>
    protected void Run(Vector3 way)
    {
        if (HasScreen) PushStick(way);
        else if (HasMouse) LeadByMouse(way);
        else PressArrows(Input, StickView.Towards(World, way));
    }

    /// <summary>Points towards a player as seen on the screen.</summary>
    protected void PointAt(Vector3 from, Vector3 to) => Push(WayInPicture(from, to));

    /// <summary>Points clearly to one side of a place, for example to choose a corner of the goal.</summary>
    protected void PointBeside(Vector3 from, Vector3 middle, Vector3 side)
    {
        const float clearly = 35;
        Vector2 ahead = WayInPicture(from, middle), aside = WayInPicture(from, side);
        float turn = MathF.CopySign(clearly, ahead.X * aside.Y - ahead.Y * aside.X);
        Push(Vector2.Transform(ahead, Matrix3x2.CreateRotation(turn * Mathx.Deg2Rad)));
    }

    private Vector2 WayInPicture(Vector3 from, Vector3 to)
    {
        Vector3 seen = World.Stage.Camera!.WorldToScreen(to) - World.Stage.Camera.WorldToScreen(from);
        return Vector2.Normalize(new Vector2(seen.X, seen.Y));
    }

    private void Push(Vector2 push)
    {
        if (HasScreen) PushStick(push); else PressArrows(Input, push);
    }

    /// <summary>Presses the arrow keys closest to this direction, or releases all.</summary>
    public static void PressArrows(InputState input, Vector2 push)
    {
        const float eighth = 0.383f;
        input.SetKey(Key.Right, push.X > eighth);
        input.SetKey(Key.Left, push.X < -eighth);
        input.SetKey(Key.Up, push.Y > eighth);
        input.SetKey(Key.Down, push.Y < -eighth);
    }

    protected void Hold(Key key, float seconds)
    {
        if (HasScreen && ButtonOf(key) is >= 0 and var button)
        {
            Thumb(button, seconds);
            return;
        }
        if (letGoAt[(int)key] > 0) return;
        Input.SetKey(key, true);
        letGoAt[(int)key] = seconds;
    }

    /// <summary>While he holds a kick key, he keeps pointing at the target.</summary>
    protected bool IsPressing(Key key) => letGoAt[(int)key] > 0 || (HasScreen && thumbs[ButtonOf(key)] > 0);

    protected void Tap(Key key) => Hold(key, Touched);

    protected void Sprint()
    {
        if (HasScreen) HoldButton(true);
        else if (HasMouse) sprints = true;
        else Input.SetKey(SpecialKey, true);
    }

    protected void Release(Key key)
    {
        if (HasScreen && ButtonOf(key) is >= 0 and var button) SetThumb(button, 0);
        else if (HasMouse) sprints = false;
        else if (letGoAt[(int)key] <= 0) Input.SetKey(key, false);
    }

    /// <summary>Presses the special key again, even during a sprint.</summary>
    protected void Special()
    {
        Release(SpecialKey);
        if (HasScreen) pressesAnew = true; else Tap(SpecialKey);
    }

    // ---------------------------------------------------------------- a finger on the pitch

    /// <summary>Uses whole pixels, as screens do, so that recordings are exact.</summary>
    protected void Put(int finger, Vector2 place, bool down)
    {
        place = new Vector2(MathF.Round(place.X), MathF.Round(place.Y));
        if (HasMouse) Input.SetMouse(place, down); else Input.SetFinger(finger, place, down);
    }

    protected bool IsStroking => strokeLeft > 0;
    /// <summary>A tap or swipe is in progress.</summary>
    protected bool IsTouching => IsStroking && !chases;

    /// <summary>Once the ball is won, the finger that chases is free for other things.</summary>
    protected virtual bool HasWonBall => false;

    /// <param name="on">A place on the pitch that the finger follows while the camera moves.</param>
    /// <param name="chase">Lift the finger as soon as the ball is won.</param>
    protected void Stroke(Vector2 from, Vector2 to, float seconds, Vector3? on = null, bool chase = false)
    {
        if (IsStroking)
        {
            if (strokeLeft <= ComesUp) afterwards = () => Stroke(from, to, seconds, on, chase);
            return;
        }
        (strokeFrom, strokeTo, strokeLeft, strokeLasts, followed, chases) = (from, to, seconds, seconds, on, chase);
        Put(Finger, from, true);
    }

    /// <summary>Stops chasing, because a team-mate is closer.</summary>
    protected void StopChasing()
    {
        if (chases && IsStroking) strokeLeft = ComesUp;
    }

    private void MoveFinger()
    {
        strokeLeft = chases && HasWonBall ? 0 : strokeLeft - Time.UnscaledDeltaTime;
        if (followed is { } place) strokeFrom = strokeTo = Seen(place);
        Put(Finger, Vector2.Lerp(strokeTo, strokeFrom, Mathx.Clamp01(strokeLeft / strokeLasts)), IsStroking);
    }

    protected Vector2 Seen(Vector3 place) => Seen(World, place);

    /// <summary>The position of a place on the screen, or the closest point that a finger can reach.</summary>
    public static Vector2 Seen(World world, Vector3 place)
    {
        Vector3 at = world.Stage.Camera!.WorldToScreen(place);
        const float bar = 110; // height of the bar at the top, with the pause button
        return Vector2.Clamp(new Vector2(at.X, at.Y), new Vector2(20), world.Input.ScreenSize - new Vector2(20, bar));
    }
}
