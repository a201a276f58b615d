using Corvane.Dravolin.Audio;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI.Maps;

/// <summary>Three stars, with the middle one offset. New stars land one after another.</summary>
public sealed class StarRow : Widget
{
    private const int Most = 3;
    private const float Gap = 4, Arch = 12;
    private const float TimeBetween = 0.3f, LandingTime = 0.3f; // seconds

    private readonly Image[] stars = new Image[Most];
    private int count;

    public StarRow(float size)
    {
        (Width, Height) = (Most * size + (Most - 1) * Gap, size + Arch);
        for (int i = 0; i < Most; i++)
        {
            float x = i * (size + Gap);
            Children.Add(new Image(Signs.MissingStar) { Left = x, Width = size, Height = size });
            Children.Add(stars[i] = new Image(Signs.Star) { Left = x, Width = size, Height = size, Visible = false });
        }
        IsArched = true;
    }

    public int Count
    {
        get => count;
        set
        {
            count = value;
            for (int i = 0; i < Most; i++) stars[i].Visible = i < value;
        }
    }

    /// <summary>True if the middle star is the highest, false if it is the lowest.</summary>
    public bool IsArched
    {
        set
        {
            for (int i = 0; i < Children.Count; i++) Children[i].Top = i / 2 == 1 == value ? 0 : Arch;
        }
    }

    /// <summary>All three stars on one line.</summary>
    public bool IsFlat
    {
        init
        {
            for (int i = 0; i < Children.Count; i++) Children[i].Top = value ? Arch / 2 : Arch;
        }
    }

    /// <summary>Animates from the old to the new number of stars. Returns the seconds until the last one has landed.</summary>
    public float StarsAnimation(int before, int now)
    {
        Count = now;
        for (int i = Math.Max(0, before); i < now; i++)
        {
            Image star = stars[i];
            GameSound sound = Cues.Stars[i];
            float delay = TimeBetween * (i - before + 1);
            star.Animate(Change.Alpha, 0, 1, LandingTime / 2, delay: delay);
            star.Animate(Change.Scale, 2.5f, 1, LandingTime, Ease.In, delay, () =>
            {
                Burst.At(star, Theme.Sun, 8, 60);
                AudioManager.Instance?.Play(sound);
            });
        }
        return now > before ? TimeBetween * (now - before) + LandingTime : 0;
    }
}
