/*
 * Turns a pointer position or an arrow key into a number between two limits. Pointer down starts a
 * drag, and both it and later moves go through Follow, which works only until pointer up. Dragging
 * and arrows assign Value, whose setter rounds, clamps and raises Changed; SetSilently only
 * clamps.
 */
using System.Numerics;

namespace Corvane.Engine.Ui;

/// <summary>A value between <see cref="Least"/> and <see cref="Most"/>, changed by dragging or with the arrow keys.</summary>
public class Slider : Widget
{
    private float value;

    public float Least { get; set; }
    public float Most { get; set; } = 1;
    /// <summary>0 allows any value.</summary>
    public float Step { get; set; }
    public Action<float>? Changed { get; set; }
    /// <summary>Space for the knob at both ends.</summary>
    protected const float EndRoom = 22;

    public float Value
    {
        get => value;
        set
        {
            // Steps count from Least, and clamping comes last because rounding can overshoot: with
            // 0 to 11 in steps of 4, 11 rounds to 12 and is cut to 11.
            float v = Math.Clamp(Step > 0 ? Least + MathF.Round((value - Least) / Step) * Step : value, Least, Most);
            if (v == this.value) return;
            this.value = v;
            Changed?.Invoke(v);
        }
    }

    /// <summary>Changes the value without an event.</summary>
    public void SetSilently(float to) => value = Math.Clamp(to, Least, Most);

    public float Share => Most > Least ? (value - Least) / (Most - Least) : 0;
    public bool IsDragged { get; private set; }

    protected internal override bool TakesPointer => true;
    protected internal override bool TakesFocus => true;

    protected internal override void OnPointerDown(Vector2 point)
    {
        IsDragged = true;
        Follow(point);
    }

    protected internal override void OnPointerDrag(Vector2 point, Vector2 move) => Follow(point);
    protected internal override void OnPointerUp(Vector2 point, bool inside) => IsDragged = false;

    private void Follow(Vector2 point)
    {
        // With the frame at 100 and 244 wide, the knob travels from 122 to 322, so a pointer at
        // 172 gives a quarter of the range.
        if (IsDragged) Value = Least + (Most - Least) * Math.Clamp((point.X - Frame.X - EndRoom) / (Frame.Width - 2 * EndRoom), 0, 1);
    }

    protected internal override bool OnArrow(int x, int y)
    {
        if (x == 0) return false;
        Value += x * (Step > 0 ? Step : (Most - Least) / 10);
        return true;
    }
}
