/*
 * Lets the player adjust the game, with each control writing to the player's settings as soon as
 * it's used. Build creates the controls from the saved values, then UpdateSwipeLabel and
 * LangUpdated fill in what depends on the current choice; the change handlers call the same two
 * methods again. LangUpdated sets only the plain texts, not those made as LocalizedUIText. The
 * nested classes are the cards for the two ways to play and the stepper for the language.
 */
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens;

/// <summary>Sound, music, mouse controls and language. All changes apply at once and are saved.</summary>
public sealed class Settings : MenuWindow
{
    private const float Wide = 1400, Gap = 20;

    private static readonly Face Dark = Theme.Panel(Theme.Ink.Fade(0.62f));

    /// <summary>
    /// Set in Build, which must run before any of the update methods below.
    /// </summary>
    private ControlsCard swipe = null!, buttons = null!;
    private Image flag = null!;
    private Text language = null!, versionText = null!;

    /// <summary>
    /// Made together with BarExtras, on its first use. Until then they are null, and LangUpdated
    /// skips them.
    /// </summary>
    private PlateButton? fullScreen, keys;

    protected internal override Widget? BarExtras => field ??= new Row(20)
    {
        Children =
        {
            // The key alone wouldn't help players with a mouse or gamepad.
            (fullScreen = new PlateButton("full screen", Loc.Get("settings_fullscreen"), Theme.WhiteButton, 34)
            {
                Height = 80, Clicked = World.Platform.ToggleFullScreen,
            }),
            (keys = new PlateButton("help", Loc.Get("settings_keys"), Theme.WhiteButton, 34, Icons.Info)
            {
                Height = 80, Clicked = () => Menu.Detour(new Spot(MenuContext.Help)),
            }),
        },
    };

    protected override Canvas Build()
    {
        var sounds = new ToggleSwitch("sounds", PlayerSettings.Sounds) { IsMain = true, Changed = ToggleSound };
        var music = new ToggleSwitch("music", PlayerSettings.Music) { Changed = ToggleMusic };
        // Each card sets a fixed value instead of toggling, so clicking the chosen card leaves the
        // choice as it is.
        swipe = new ControlsCard("swipe", Icons.Drag, "settings_controls_swipe", "settings_swipe_desc") { Clicked = () => ToggleSwipe(true) };
        buttons = new ControlsCard("buttons", Icons.Tap, "settings_controls_buttons", "settings_buttons_desc")
        {
            Clicked = () => ToggleSwipe(false),
        };
        flag = new Image { Width = 96, Height = 72 };
        language = new Text("", Theme.Body(38, 700)) { Width = 260, Align = Align.Center };
        var languages = new LanguageChooser(Turn, new Row(24) { Children = { flag, language } });
        var canvas = new Canvas(WindowLayers.Screen)
        {
            Children =
            {
                new Column(Gap)
                {
                    Top = 170, Bottom = 40, Justify = Align.Center, Comes = From.Below.OneByOne,
                    Children =
                    {
                        Line(Icons.Sound, "settings_sounds", sounds),
                        Line(Icons.Music, "settings_music", music),
                        new LocalizedUIText("settings_controls_note", Theme.Body(28), Theme.White) { MaxWidth = Wide },
                        new Row(Gap) { Width = Wide, Height = 244, Align = Align.Stretch, Children = { swipe, buttons } },
                        Line(Icons.Globe, "settings_language", languages),
                        (versionText = new Text("", Theme.Body(26), Theme.White.Fade(0.75f)) { Top = 24 }),
                    },
                },
            },
        };
        // Both calls need the widgets made above: they mark the chosen card and fill in the flag,
        // the language name and the version.
        UpdateSwipeLabel();
        LangUpdated();
        return canvas;
    }

    private static Plate Line(Texture icon, string key, Widget control)
    {
        // The control is placed from the right edge, the icon and word from the left, so the
        // length of a translation doesn't move the control.
        control.Right = 36;
        var word = new LocalizedUIText(key, Theme.Display(48)) { MaxWidth = 600 };
        return new Plate(Dark)
        {
            Width = Wide, Height = 140,
            Children = { new Row(40) { Left = 48, Children = { Widgets.Icon(icon, 52, Theme.Sun), word } }, control },
        };
    }

    // ---------------------------------------------------------------- changes

    /// <summary>The click is audible whether the sound is switched on or off.</summary>
    private static void ToggleSound(bool on)
    {
        // Switched before the click is played, so that the sound is requested under the new
        // setting.
        PlayerSettings.ToggleSounds(on);
        if (on) AudioManager.Instance?.PlayRandomSoundOfType(SoundType.ButtonClick);
    }

    private void ToggleMusic(bool on)
    {
        PlayerSettings.SetMusic(on);
        Menu.PlayMusic(on);
    }

    private void ToggleSwipe(bool on)
    {
        PlayerSettings.SetSwipe(on);
        UpdateSwipeLabel();
    }

    /// <summary>
    /// Exactly one card is chosen, because both follow the same saved setting.
    /// </summary>
    private void UpdateSwipeLabel() => (swipe.IsChosen, buttons.IsChosen) = (PlayerSettings.Swipe, !PlayerSettings.Swipe);

    /// <summary>Changes to the next or previous language, wrapping around.</summary>
    private void Turn(int way)
    {
        // With no manager or only a single language there is nothing to turn to.
        if (LocalizationManager.GetManager() is not { Localizations: { Length: > 1 } all }) return;
        // FindIndex gives -1 for an unknown label, which then counts as the first language. Adding
        // the length keeps the remainder from going negative: with 5 languages, one step back from
        // 0 gives (0 - 1 + 5) % 5 = 4, and one step on from 4 gives 10 % 5 = 0.
        int now = Array.FindIndex(all, l => l.LanguageLabel == Loc.CurrentLanguageLabel);
        Loc.ChangeLanguage(all[(Math.Max(now, 0) + way + all.Length) % all.Length].SystemLanguage, save: true);
        // Comes after the change, because it looks up the language by the current label.
        LangUpdated();
    }

    private void LangUpdated()
    {
        // If the current language isn't found, all of these texts keep their old values, the
        // version line too.
        if (LocalizationManager.GetManager()?.GetLocalizationByLabel(Loc.CurrentLanguageLabel) is not { } now) return;
        (flag.Texture, language.Value) = (now.Icon, now.Name);
        versionText.Value = $"{Loc.Get("label_version")} {World.Platform.Version}";
        fullScreen?.Text = Loc.Get("settings_fullscreen");
        keys?.Text = Loc.Get("settings_keys");
    }

    // ---------------------------------------------------------------- parts

    /// <summary>One way to play with mouse or touch. The selected one is white, with a tick.</summary>
    private sealed class ControlsCard : Button
    {
        private static readonly Face White = Theme.Panel(Theme.White), Ticked = Theme.Disc(Theme.Done);
        private static readonly Face Empty = Theme.Disc(Colour.Clear) with { RimWidth = 5, Rim = Theme.Haze.Fade(0.6f) };

        private readonly Image icon;
        private readonly Text title, sentence;
        private readonly Plate mark;

        public ControlsCard(string name, Texture sign, string titleKey, string sentenceKey)
        {
            (Name, Grow, IsUpright) = (name, 1, true);
            icon = Widgets.Icon(sign, 60);
            title = new LocalizedUIText(titleKey, Theme.Display(46)) { MaxWidth = 440 };
            Children.Add(new Row(28) { Left = 40, Top = 34, Height = 66, Children = { icon, title } });
            Children.Add(sentence = new LocalizedUIText(sentenceKey, Theme.Body(29, 500)) { Left = 40, Right = 40, Top = 124, Wraps = true });
            // The tick must stay the first child of the mark, because IsChosen shows and hides it
            // by that index.
            Children.Add(mark = new Plate(Empty) { Right = 40, Top = 34, Width = 64, Height = 64, Children = { Widgets.Icon(Icons.Check, 38) } });
        }

        /// <summary>
        /// Setting it recolours the content and the mark. The ground is chosen in Draw, which reads
        /// this value each time.
        /// </summary>
        public bool IsChosen
        {
            get;
            set
            {
                field = value;
                (icon.Tint, title.Colour, sentence.Colour) = value
                    ? (Theme.Azure, Theme.Ink, Theme.BodyOnWhite)
                    : (Theme.Haze, Colour.White, Theme.Mist);
                (mark.Face, mark.Children[0].Visible) = (value ? Ticked : Empty, value);
            }
        }

        protected override void Draw(Brush brush) => brush.Plate(Frame, IsChosen ? White : Dark, Colour.White);
    }

    /// <summary>Chooses the language with an arrow on each side.</summary>
    private sealed class LanguageChooser : SteppedPlate
    {
        private readonly Action<int> turn;

        /// <summary>
        /// The face is clear because the line that holds the chooser already draws a plate.
        /// </summary>
        public LanguageChooser(Action<int> turn, Widget shown) : base(new Face(Colour.Clear))
        {
            (Name, Width, Height, this.turn) = ("language", 620, 92, turn);
            Children.Add(shown);
            AddArrows(92);
        }

        /// <summary>
        /// A step back may not be larger than the number of languages, because Turn adds that
        /// number only once before it takes the remainder.
        /// </summary>
        public override void Step(int by) => turn(by);

        protected override Button NewArrow(Texture sign) => new Arrow(sign);

        private sealed class Arrow : PlateButton
        {
            public Arrow(Texture sign) : base("", Theme.AzureButton)
            {
                Height = 84;
                Children.Add(Widgets.Icon(sign, 34));
            }

            /// <summary>
            /// The arrows don't take the focus themselves; stepping belongs to the chooser as a
            /// whole.
            /// </summary>
            protected override bool TakesFocus => false;
        }
    }
}
