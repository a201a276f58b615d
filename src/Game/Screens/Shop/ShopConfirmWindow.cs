using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Shop;

/// <summary>
/// A close look before buying. Kits are shown on a player who can be turned. The answer is available at once, because another question may be open by
/// the time the window has closed. Animations should wait for <see cref="HasGone"/>.
/// </summary>
public sealed class ShopConfirmWindow : GameWindow
{
    private const float Wide = 900, PictureHeight = 620;

    private static readonly Face
        Ground = Theme.Panel(Gradient.Down((0, Theme.White), (1, Theme.Mist)), 32).Raised(30, 60, 0.45f),
        Sky = Theme.Panel(Gradient.Down((0, Colour.Hex("#4C86FF")), (1, Colour.Hex("#1B3FC4"))), 24);

    private readonly Group stage = new() { Fill = 0 };
    private QuickMatchPlayerModel? model;

    public bool IsConfirmed { get; private set; }
    public bool IsUp { get; private set; }
    /// <summary>True also while it disappears.</summary>
    public bool IsSeen => MainCanvas.Visible;
    /// <summary>The window has closed, or has opened again with another question.</summary>
    public Wait HasGone => Wait.Until(() => IsUp || !IsSeen);

    protected override Canvas Build() => new(WindowLayers.Popup)
    {
        TakesKeys = true, Solid = true, Back = () => ButtonClicked(false), Children = { Dialog.Shade(() => ButtonClicked(false)), stage },
        ComesUnasked = true, // ignores early presses, because nobody should buy what he hasn't read
    };

    /// <summary>Asks about a kit, shown on the captain or goalkeeper of the player's team.</summary>
    /// <param name="offer">Key of the text on the button if the kit is already owned.</param>
    public Wait Ask(string title, string kind, TeamJersey kit, int price, string? why = null, bool keeps = false, string? offer = null)
    {
        model ??= Object.AddChild("model").Add(new QuickMatchPlayerModel { RestingYaw = -10, CanChangeKit = false });
        TeamDatabase teams = Database.Teams!;
        TeamDefinition team = teams.GetTeamById(Competitions.MyTeam(GameType.RealCareer)) // beginners only have the club of the basics
            ?? teams.GetTeamById(Competitions.MyTeam(GameType.Pratcise)) ?? teams.GetTeamById(Core.RealCareerDefaultTeamID)!;
        model.TeamChanged(team);
        if (keeps) model.ChangeMesh(Database.Players!.GetPlayersByTeamId(team.ID).First(), isGoalkeeper: true, isCaptain: false);
        model.PreviewKit = kit;
        model.DefaultAnimation();
        (model.View.Low, model.View.High, model.View.Fill) = (-0.12f, 3.78f, 0); // he also buys shorts and socks
        return Ask(title, kind, model.View, price, why, Theme.Panel(CosmeticProduct.GroundOf(kit.Kit), 24), offer);
    }

    /// <param name="why">Shown instead of the price: how to get something that can't be bought now.</param>
    /// <param name="ground">Background of the picture. Null for the sky.</param>
    public Wait Ask(string title, string kind, Widget picture, int price, string? why = null, Face? ground = null, string? offer = null)
    {
        (IsUp, IsConfirmed) = (true, false);
        stage.Children.Clear();
        stage.Children.Add(new Plate(Ground)
        {
            Width = Wide, Comes = From.Small, Solid = true,
            Children =
            {
                new Column(32)
                {
                    Left = 40, Right = 40, Top = 40, Bottom = 56, Align = Align.Stretch,
                    Children =
                    {
                        new Plate(ground ?? Sky)
                        {
                            Height = PictureHeight, Children = { new Lights(), new Clip { Fill = 0, Children = { picture } } },
                        },
                        new Group
                        {
                            Height = 84,
                            Children =
                            {
                                new Column(6)
                                {
                                    Left = 8, Align = Align.Start,
                                    Children =
                                    {
                                        new Text(title, Theme.Display(56), Theme.Ink) { MaxWidth = 400 },
                                        new Text(kind, Theme.Body(26), Theme.BodyOnWhite),
                                    },
                                },
                                why == null ? Price(price) : new Text(why, Theme.Name(34, 800), Theme.Ink) { Right = 4, MaxWidth = 380 },
                            },
                        },
                        Answers(why == null ? "buy" : "take", why == null ? "label_buy" : offer),
                    },
                },
            },
        });
        Show();
        return Wait.Until(() => !IsUp);
    }

    private static Row Price(int price) => new(16)
    {
        Right = 4,
        Children =
        {
            Widgets.Icon(Signs.Coin, 62),
            new Text(CurrencyText.ConvertCoinsToText(price), Theme.Figures(58), Theme.Ink) { MaxWidth = 300 },
        },
    };

    /// <param name="word">Null if there is nothing to confirm.</param>
    private Row Answers(string yes, string? word)
    {
        var answers = new Row(28) { Height = 104, Align = Align.Stretch };
        answers.Children.Add(word != null ? No("label_notnow", Theme.WhiteButton) : No("label_back", Theme.SunButton));
        if (word != null)
            answers.Children.Add(new PlateButton(yes, Loc.Get(word), Theme.SunButton, 58) { Grow = 1.3f, Clicked = () => ButtonClicked(true) });
        return answers;
    }

    private PlateButton No(string words, ButtonLook look) =>
        new("not now", Loc.Get(words), look, 44) { Grow = 1, Clicked = () => ButtonClicked(false) };

    private void ButtonClicked(bool buys)
    {
        if (!IsUp) return;
        IsConfirmed = buys;
        Hide();
    }

    /// <summary>Closing the window without an answer buys nothing.</summary>
    public override void Hide()
    {
        IsUp = false;
        base.Hide();
    }

    private sealed class Lights : Widget
    {
        private readonly Beams beams = new(plateLean: 0);

        public Lights() => Fill = 0;

        protected override void Draw(Brush brush) => beams.Draw(brush, Frame);
    }
}
