using Corvane.Dravolin.Screens.Club.Common;
using Corvane.Dravolin.Screens.Club.Statistics;

namespace Corvane.Dravolin.Screens.Club.Tour;

public enum RealCareerTutorialType
{
    None,
    /// <summary>A window with a title, a text and one button.</summary>
    Ok,
    /// <summary>Only one button of the screen can be pressed.</summary>
    Button,
    /// <summary>A hand points at something, and the screen continues by itself.</summary>
    Hand,
    /// <summary>A text beside something. Any press continues.</summary>
    Bubble,
}

/// <summary>A step of the tour. Its id is its position, counted from 1.</summary>
public sealed record RealCareerTutorialPart(int Id, RealCareerTutorialType Type)
{
    /// <summary>The screen that must be open if the tour is resumed here.</summary>
    public RealCareerSubscenes Subscene { get; init; } = RealCareerSubscenes.Main;
    public RealCareerStatisticsSubsceneType StatisticsSubscene { get; init; }

    public string TextKeyTitle { get; init; } = "";
    public string TextKeyDesc { get; init; } = "";

    /// <summary>Name of the widget that the step is about.</summary>
    public string At { get; init; } = "";
    /// <summary>Darkens the rest of the screen.</summary>
    public bool ShowMask { get; init; }
    /// <summary>Disables the screen's own buttons. The tour can only be resumed at such a step.</summary>
    public bool BlockBackButton { get; init; }
    /// <summary>Seconds before the hand appears.</summary>
    public float HandDelay { get; init; }
}
