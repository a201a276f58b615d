using Corvane.Dravolin.Screens.Club.Common;
using Corvane.Dravolin.Screens.Club.Statistics;

namespace Corvane.Dravolin.Screens.Club.Tour;

public enum RealCareerTutorialType
{
    None,
    /// <summary>A window with a title, some words and one button.</summary>
    Ok,
    /// <summary>One button of the screen can be pressed, and nothing else.</summary>
    Button,
    /// <summary>A hand points at something; the screen goes on by itself.</summary>
    Hand,
    /// <summary>Words beside something; any press leads on.</summary>
    Bubble,
}

/// <summary>One step of the guided tour through the club. Its number is its place among the steps, from 1.</summary>
public sealed record RealCareerTutorialPart(int Id, RealCareerTutorialType Type)
{
    /// <summary>What must be open when the tour is taken up again here.</summary>
    public RealCareerSubscenes Subscene { get; init; } = RealCareerSubscenes.Main;
    public RealCareerStatisticsSubsceneType StatisticsSubscene { get; init; }

    public string TextKeyTitle { get; init; } = "";
    public string TextKeyDesc { get; init; } = "";

    /// <summary>Name of the widget that it is about.</summary>
    public string At { get; init; } = "";
    /// <summary>The rest of the screen is darkened.</summary>
    public bool ShowMask { get; init; }
    /// <summary>The screen's own buttons rest meanwhile; only such steps can be taken up again.</summary>
    public bool BlockBackButton { get; init; }
    /// <summary>Seconds before the hand appears.</summary>
    public float HandDelay { get; init; }
}
