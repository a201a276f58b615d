/*
 * Shows up to five buttons as a window onto the model's list of kits. The row keeps no choice of
 * its own: a click goes to the model, and Refresh copies the model's state back into the buttons
 * and texts. The same five buttons are reused for other kits as the window moves along the list.
 */
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.Teams;

/// <summary>A row with at most five kits around the current one, and its name below.</summary>
public sealed class KitRow : Column
{
    private const int Most = 5;
    private const float ButtonSize = 78;

    private readonly QuickMatchPlayerModel model;
    private readonly Row row = new(8);
    private readonly Text kitText = new("", Theme.Name(24)), kitNumberText = new("", Theme.Figures(24));

    /// <summary>In the club career, bought kits are put on elsewhere.</summary>
    private readonly LocalizedUIText more = new("kit_more_club", Theme.Body(24), Theme.White)
    {
        Width = 190, Wraps = true, Align = Align.Start, Visible = false,
    };

    public KitRow(QuickMatchPlayerModel model) : base(12)
    {
        this.model = model;
        Children.Add(row);
        Children.Add(new Row(14) { Children = { kitText, kitNumberText } });
        for (int i = 0; i < Most; i++)
        {
            // Each button needs its own copy, because the lambda would otherwise see the loop's
            // final i, which is 5. First is read only at the click, so it fits the window as it is
            // then.
            int place = i;
            row.Children.Add(new KitButton { Name = $"{model.Side} kit {i + 1}", Clicked = () => model.ChooseKit(First + place) });
        }
        // Has to come after the buttons, because Refresh and Worn find them by their index in the
        // row.
        row.Children.Add(more);
    }

    /// <summary>Tells where the other kits are that this team may wear.</summary>
    public bool HasMoreElsewhere { set => more.Visible = value; }

    /// <summary>
    /// Index of the kit on the first button, with the current kit in the middle except near the
    /// ends. With 8 kits, index 4 gives 4 - 2 = 2, and index 7 gives 5, clamped to 3, so that kits
    /// 3 to 7 show. With five kits or fewer it is 0; without Math.Max the upper limit could fall
    /// below 0, and Clamp would throw.
    /// </summary>
    private int First => Math.Clamp(model.Kits.Index - Most / 2, 0, Math.Max(0, model.Kits.All.Count - Most));

    /// <summary>The button of the current kit.</summary>
    public Widget Worn => row.Children[model.Kits.Index - First];

    /// <summary>Call this when the team or the kit has changed.</summary>
    public void Refresh()
    {
        // JerseyOf can't look up a shirt without a team.
        if (model.Team == null) return;
        for (int i = 0; i < Most; i++)
        {
            var button = (KitButton)row.Children[i];
            int kit = First + i;
            button.Visible = !model.IsGoalkeeper && kit < model.Kits.All.Count;
            if (button.Visible) button.Setup(model.JerseyOf(model.Kits.All[kit]), model.Kits.All[kit], kit == model.Kits.Index);
        }
        // Being for sale is checked before the type, because such a kit is also an alternative
        // one.
        kitText.Value = Loc.Get(model.IsGoalkeeper ? "goalie_kit" : model.IsOnLockedKit ? "kit_for_sale" : model.CurrentKitType switch
        {
            KitType.Home => "home_kit", KitType.Away => "away_kit", _ => "alternative_kit",
        });
        kitNumberText.Value = model.IsGoalkeeper ? "1/1" : $"{model.Kits.Index + 1}/{model.Kits.All.Count}";
    }

    private sealed class KitButton : Button
    {
        private static readonly Face Worn = Theme.Plate(Theme.White, 14).Raised(10, 20, 0.3f), Idle = Theme.Plate(Theme.White.Fade(0.22f), 14);

        private readonly Image shirt = new() { Width = 60, Height = 60 };
        private readonly Widget locked = new Plate(Theme.Disc(Theme.Ink) with { RimWidth = 3, Rim = Theme.White })
        {
            Width = 40, Height = 40, Right = -2, Bottom = -10, Children = { Widgets.Icon(Icons.Lock, 20) },
        };
        private bool isWorn;

        public KitButton()
        {
            (Width, Height) = (ButtonSize, ButtonSize);
            Children.Add(shirt, locked);
        }

        public void Setup(TeamJersey jersey, KitCycle.Kit kit, bool worn)
        {
            isWorn = worn;
            shirt.Texture = jersey.RenderSprite;
            // Dimmed only until it is tried on; the lock stays in both cases.
            shirt.Alpha = kit.IsForSale && !worn ? 0.5f : 1;
            locked.Visible = kit.IsForSale;
        }

        protected override void Draw(Brush brush) => brush.Plate(Frame, isWorn ? Worn : Idle, Colour.White);
    }
}
