using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>How a cup looks and what it says in the menu. Its rules are in <see cref="CupRules"/>. All four cups share one screen.</summary>
public sealed record CupLook(CupRules Rules, GameModeType Mode, MapLook Map, Texture Ground)
{
    public required ConfirmWindowContext RestartQuestion { get; init; }
    /// <summary>Explains why an outdated run starts over. May contain two years.</summary>
    public string UpdateText { get; init; } = "gamemode_copa_update";
    /// <summary>Asks for a club or a nation.</summary>
    public string ChooseText { get; init; } = "tournament_choose";
    /// <summary>Shown after winning the cup.</summary>
    public required string WonText { get; init; }
    /// <summary>Shown after a defeat.</summary>
    public string LostText { get; init; } = "copa_msg_lost";
    /// <summary>Shows no message after a lost final.</summary>
    public bool IsSilentAboutFinal { get; init; }

    /// <summary>How many stars are needed and, in some languages, how many a level gives.</summary>
    public string WayIn =>
        $"{WithBold("copa_qualify_info1", Rules.StarsToQualify)} {WithBold("copa_qualify_info2", Loc.Get("copa_qualify_info3"))}".TrimEnd();

    private static string WithBold<T>(string key, T value) => string.Format(Loc.Get(key, ""), string.Format(Core.BoldRichText, value));

    // ---------------------------------------------------------------- the four cups

    public static readonly CupLook Copa = new(CupRules.Copa, GameModeType.Copa, Colours("#FFD60A", "#C98F00", "#03402A"),
        Backgrounds.Make("copa", "#12B76A", "#078A4F", "#04533A", [.. SunRays()]))
    {
        RestartQuestion = ConfirmWindowContext.CopaTeam, WonText = "copa_playoff_won", IsSilentAboutFinal = true,
    };

    public static readonly CupLook Euro = new(CupRules.Euro, GameModeType.Euro, Colours("#6FE0FF", "#1E8FD0", "#081B70"),
        Backgrounds.Make("euro", "#2E7BFF", "#1440C8", "#0A1F7A", [.. RingOfStars()]))
    {
        RestartQuestion = ConfirmWindowContext.EuroTeam, WonText = "euro_playoff_won", UpdateText = "gamemode_euro_update",
    };

    public static readonly CupLook LoC = new(CupRules.LoC, GameModeType.LOC, Colours("#FF8CF0", "#B03FA8", "#1A0A52"),
        Backgrounds.Make("loc", "#7A3CFF", "#4116A8", "#1D0A5C", [.. Beams()]))
    {
        RestartQuestion = ConfirmWindowContext.LoCTeam, WonText = "loc_playoff_won", LostText = "loc_msg_lost", IsSilentAboutFinal = true,
        UpdateText = "gamemode_loc_update", ChooseText = "season_choose",
    };

    public static readonly CupLook Qatar = new(CupRules.Qatar, GameModeType.Qatar, Colours("#FFD9A0", "#C98A4A", "#3D0819"),
        Backgrounds.Make("qatar", "#C42450", "#8A1538", "#4A0A20", [.. Dunes()]))
    {
        RestartQuestion = ConfirmWindowContext.QatarTeam, WonText = "qatar_playoff_won",
    };

    public static readonly CupLook[] All = [Copa, Euro, LoC, Qatar];

    /// <summary>The cup whose qualification or end has this number.</summary>
    public static CupLook? Finished(int type) => Array.Find(All, c => c.Rules.QualifyFinished == type || c.Rules.PlayoffFinished == type);

    // ---------------------------------------------------------------- backgrounds

    private static MapLook Colours(string way, string edge, string dark) => new(Colour.Hex(way), Colour.Hex(edge), Colour.Hex(dark));

    private static IEnumerable<Stroke> SunRays()
    {
        static string Tip(float turn) => $"{620 + 1700 * MathF.Cos(turn):0} {1080 - 1700 * MathF.Sin(turn):0}";
        for (int i = 0; i < 24; i++)
            yield return new Stroke($"M620 1080L{Tip((i - 0.25f) * MathF.PI / 12)}L{Tip((i + 0.25f) * MathF.PI / 12)}Z")
            {
                Fill = Theme.Sun.Fade(0.09f),
            };
        yield return new Stroke("M390 1080a230 230 0 1 0 460 0a230 230 0 1 0 -460 0Z") { Fill = Theme.Sun.Fade(0.16f) };
    }

    private static IEnumerable<Stroke> RingOfStars()
    {
        for (int i = 0; i < 12; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.PI / 6);
            var place = Matrix3x2.CreateTranslation(595 + 430 * cos, 555 + 330 * sin);
            yield return new Stroke(Signs.StarPath) { Fill = Colour.White.Fade(0.1f), Place = Matrix3x2.CreateScale(1.9f) * place };
        }
    }

    private static IEnumerable<Stroke> Beams()
    {
        for (int i = 0; i < 7; i++)
            yield return new Stroke($"M{150 + i * 270} 1100L{-150 + i * 300} 0H{110 + i * 300}Z") { Fill = Colour.White.Fade(0.05f) };
        yield return new Stroke("M0 1000Q340 900 680 1000T1420 1000T1920 960V1080H0Z") { Fill = Colour.Black.Fade(0.18f) };
    }

    private static IEnumerable<Stroke> Dunes()
    {
        yield return new Stroke("M0 860Q250 700 560 850T1100 810T1920 860V1080H0Z") { Fill = Colour.Hex("#FFD9A0").Fade(0.12f) };
        yield return new Stroke("M0 960Q350 830 720 950T1500 930T1920 960V1080H0Z") { Fill = Colour.Hex("#FFD9A0").Fade(0.16f) };
        for (int i = 0; i < 15; i++) yield return new Stroke($"M{i * 130} 150l65 46 65-46Z") { Fill = Colour.White.Fade(0.08f) };
    }
}
