using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

public enum HandState { None, Tap, TapAndHold, Swipe }

/// <summary>
/// An animated hand that shows which gesture to make. It moves in real time, because the game may be stopped. Positions on the canvas are relative to
/// its centre, with y pointing up.
/// </summary>
public sealed class TutorialHand : Component
{
    /// <summary>Size of the hand when released and when pressed.</summary>
    private const float ScaleFrom = 1, ScaleTo = 0.8f;
    private const float ScaleSpeed = 0.5f;
    private const float HoldPressed = 3, HoldReleased = 0.5f, SwipeRest = 1.5f; // seconds
    private const float ReleaseSpeed = 4; // multiple of the speed when pressing
    private const float MoveSpeed = 3;
    /// <summary>Canvas units for one unit of the trail's width.</summary>
    private const float TrailUnit = 160;
    private const float Size = 170;

    private static readonly Colour TrailColour = new(1, 244 / 255f, 79 / 255f);
    /// <summary>Position of the fingertip within the picture.</summary>
    private static readonly Vector2 Fingertip = new(0.49f, 0.2f);

    private static readonly Drawing Hand = new("tutorial-hand", 48, 48,
    [
        new Stroke("M19 22V12a4.500 4.500 0 0 1 9 0v11l11 3c3 .8 4 3 3.500 6L40 46H21L8 32c-2.500-3 2-7 5-4.500l6 4.500Z")
        {
            LineWidth = 3.4f, Line = Theme.Ink, Place = Matrix3x2.CreateScale(0.9f, new Vector2(24, 26)),
        },
        new Stroke("M19 22V12a4.500 4.500 0 0 1 9 0v11l11 3c3 .8 4 3 3.500 6L40 46H21L8 32c-2.500-3 2-7 5-4.500l6 4.500Z")
        {
            Fill = Colour.White, Place = Matrix3x2.CreateScale(0.9f, new Vector2(24, 26)),
        },
    ]);

    private readonly Image handImg = new(Hand) { Left = 0, Top = 0, Width = Size, Height = Size, Pivot = Fingertip };
    private readonly Plate wave = new(new Face(Colour.Clear) { Radius = 60, RimWidth = 10, Rim = Theme.Sun })
    {
        Left = 0, Top = 0, Width = 120, Height = 120, Alpha = 0,
    };
    private readonly Trail trail = new() { Left = 0, Top = 0, Width = 1, Height = 1 };
    private Canvas mainCanvas = null!;
    private HandState currentState;
    private Sequence? swipe;
    /// <summary>On the pitch, or on the canvas.</summary>
    private Vector3 positionFrom, positionTo;
    private bool onPitch;
    private Vector2 position;
    private float currentScale = ScaleFrom, currentAlpha = 1, posLerpSpeed = 1, trailWidth = 0.15f;
    private float holdScaleTime, alphaLerpTimer = 1;
    private bool scaleDown, particleOnTap, fingerHeld, isPaused;

    public bool IsActive { get; private set; }

    /// <summary>Stops and hides the hand.</summary>
    public bool Paused
    {
        get => isPaused;
        set
        {
            isPaused = value;
            if (!IsActive) return;
            mainCanvas.Visible = !value;
            wave.Alpha = 0;
        }
    }

    protected override void Awake()
    {
        mainCanvas = World.Ui.Add(new Canvas(WindowLayers.Hand) { Children = { trail, wave, handImg } }, this);
        DisableHand();
    }

    public void Setup(HandState state, Vector3 pos, bool isWorldPos) => Setup(state, pos, Vector3.Zero, isWorldPos, 0.15f, 1);

    public void Setup(HandState state, Vector3 posFrom, Vector3 posTo, bool isWorldPos, float trailWidth, float posLerpSpeed)
    {
        DisableHand();
        currentState = state is HandState.Tap or HandState.TapAndHold or HandState.Swipe ? state : HandState.None;
        IsActive = currentState != HandState.None;
        isPaused = !IsActive;
        mainCanvas.Visible = IsActive;
        if (!IsActive) return;
        (positionFrom, positionTo, onPitch) = (posFrom, posTo, isWorldPos);
        (this.trailWidth, this.posLerpSpeed) = (trailWidth, posLerpSpeed);
        if (state == HandState.Swipe)
        {
            swipe = Run(SwipeAnimation());
            return;
        }
        (scaleDown, particleOnTap, currentScale) = (true, true, ScaleFrom);
        holdScaleTime = state == HandState.TapAndHold ? HoldPressed : 0;
        (currentAlpha, alphaLerpTimer, position) = (0, 0, OnCanvas(positionFrom));
        Place();
    }

    /// <summary>Calculated in each frame, because the camera may still move.</summary>
    private Vector2 OnCanvas(Vector3 point)
    {
        if (!onPitch) return World.Ui.Size / 2 + new Vector2(point.X, -point.Y);
        return World.Ui.FromViewport(World.Stage.Camera?.WorldToViewport(point) ?? new Vector3(0.5f));
    }

    public void DisableHand()
    {
        swipe?.Stop();
        swipe = null;
        fingerHeld = IsActive = isPaused = particleOnTap = false;
        (currentState, currentScale, currentAlpha, trail.Alpha, wave.Alpha) = (HandState.None, ScaleFrom, 1, 0, 0);
        mainCanvas.Visible = false;
    }

    // ---------------------------------------------------------------- tap

    protected override void FollowPicture()
    {
        if (!IsActive || isPaused) return;
        float dt = Time.UnscaledDeltaTime;
        FadeTrail(dt);
        FadeWave(dt);
        if (currentState == HandState.Swipe) return;
        Pulse(dt);
        position = OnCanvas(positionFrom);
        if (alphaLerpTimer < 1) currentAlpha = alphaLerpTimer = MathF.Min(1, alphaLerpTimer + dt * 4);
        Place();
    }

    private void Pulse(float dt)
    {
        float end = scaleDown ? ScaleTo : ScaleFrom;
        if (currentScale != end)
        {
            currentScale = Mathx.MoveTowards(currentScale, end, dt * ScaleSpeed);
            if (currentScale != ScaleTo || !particleOnTap) return;
            particleOnTap = false;
            (wave.Alpha, wave.Scale, wave.Offset) = (1, new Vector2(0.4f), position - new Vector2(60));
            return;
        }
        if (holdScaleTime > 0)
        {
            holdScaleTime -= dt;
            return;
        }
        scaleDown = !scaleDown;
        if (scaleDown) particleOnTap = true;
        if (currentState == HandState.TapAndHold) holdScaleTime = scaleDown ? HoldPressed : HoldReleased;
    }

    private void FadeWave(float dt)
    {
        if (wave.Alpha <= 0) return;
        wave.Alpha = MathF.Max(0, wave.Alpha - dt * 1.8f);
        wave.Scale += new Vector2(dt * 2.2f);
    }

    private void Place()
    {
        handImg.Offset = position - Fingertip * Size;
        handImg.Scale = new Vector2(currentScale);
        handImg.Alpha = currentAlpha;
    }

    // ---------------------------------------------------------------- swipe

    private IEnumerator<Wait> SwipeAnimation()
    {
        const float Fade = 1 / (ScaleFrom - ScaleTo);
        while (true)
        {
            (fingerHeld, currentScale, currentAlpha, position) = (false, ScaleFrom, 0, OnCanvas(positionFrom));
            while (currentScale > ScaleTo)
            {
                currentScale = MathF.Max(ScaleTo, currentScale - Time.UnscaledDeltaTime * ScaleSpeed);
                currentAlpha = MathF.Min(1, (ScaleFrom - currentScale) * Fade);
                Place();
                yield return Next();
            }
            fingerHeld = true;
            for (float t = 0; t < 1;)
            {
                t = MathF.Min(1, t + Time.UnscaledDeltaTime * posLerpSpeed * MoveSpeed);
                Vector2 start = OnCanvas(positionFrom);
                position = Vector2.Lerp(start, OnCanvas(positionTo), t * t);
                trail.Set(start, position, trailWidth * TrailUnit);
                Place();
                yield return Next();
            }
            fingerHeld = false;
            while (currentScale < ScaleFrom)
            {
                float step = Time.UnscaledDeltaTime * ScaleSpeed * ReleaseSpeed;
                currentScale = MathF.Min(ScaleFrom, currentScale + step);
                currentAlpha = MathF.Max(0, currentAlpha - step * Fade);
                Place();
                yield return Next();
            }
            while (trail.Alpha > 0) yield return Next();
            yield return Wait.RealSeconds(SwipeRest);
            yield return Next();
        }
    }

    private Wait Next() => isPaused ? Wait.Until(() => !isPaused) : Wait.Frame;

    private void FadeTrail(float dt) => trail.Alpha = Mathx.Clamp01(trail.Alpha + dt * (fingerHeld ? 10 : -6));

    /// <summary>The trail behind the finger.</summary>
    private sealed class Trail : Widget
    {
        private readonly Vector2[] points = new Vector2[2];
        private float lineWidth;

        public void Set(Vector2 from, Vector2 to, float width) => (points[0], points[1], lineWidth) = (from, to, width);

        protected override void Draw(Brush brush) => brush.Ribbon(points, lineWidth * 0.4f, lineWidth, TrailColour.Fade(0.2f), TrailColour);
    }
}
