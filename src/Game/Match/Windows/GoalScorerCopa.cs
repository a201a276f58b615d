using System.Globalization;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>The banner after a goal: the scorer, and below him the assist or the number of his goals.</summary>
public sealed class GoalScorerCopa : GameWindow
{
    private const string Hattrick = "HATTRICK!";
    private const int LongName = 25, LargeName = 68, SmallName = 54;
    /// <summary>As low as possible, so that the scorer is visible down to his feet.</summary>
    private const float Tall = 158;
    // The entrance in steps per second. The reflection at its end is faster.
    private const float AnimSpeed = 3;
    private const float GlintSpeed = 4.5f;
    private const float End = 6; // number of steps

    private static readonly Gradient Sheen = Gradient.Across((0, Colour.White.Fade(0.2f)), (0.6f, Colour.White.Fade(0)));
    private static readonly Gradient Glint =
        Gradient.Across((0, Colour.White.Fade(0)), (0.5f, Colour.White.Fade(0.55f)), (1, Colour.White.Fade(0)));
    private static readonly Colour OwnGoalGrey = Colour.Hex("#5B6782");

    private readonly Text jersey = new("", Theme.Display(LargeName), Theme.Sun), scorerName = new("", Theme.Display(LargeName)) { Grow = 1 };
    private readonly Text flavourText = new("", Theme.Display(28), Theme.Ink), flavourLabel = new("", Theme.Display(25), Theme.Ink.Fade(0.65f));
    private readonly Text cheer = new(Loc.Get("game_goal"), Theme.Display(92)) { Right = 84, Bottom = 50, Width = 320, Align = Align.End };
    private readonly Image flavourIcon = Widgets.Icon(Icons.Pass, 28, Theme.Ink), teamLogo = new() { Width = 120, Height = 120 };
    private Plate band = null!, glint = null!;
    private Widget banner = null!, flavourBg = null!;
    private TapWords hint = null!;
    private float timer;

    /// <summary>The banner is still appearing.</summary>
    public bool IsShowing { get; private set; }

    protected override Canvas Build() => new(WindowLayers.Goal)
    {
        Comes = From.Here.AtOnce, // its entrance is animated here
        Children =
        {
            (banner = new Group
            {
                Left = 96, Right = 96, MaxWidth = Theme.WidestHud - 192, Bottom = 24, Height = Tall,
                Children =
                {
                    (band = new Plate(BandFace(Theme.Azure))
                    {
                        Left = 24, Right = 24, Bottom = 46, Height = 100,
                        Children =
                        {
                            new Plate(Theme.Plate(Sheen, 20)) { Fill = 0 },
                            (glint = new Plate(Theme.Plate(Glint, 4)) { Left = 0, Top = 0, Bottom = 0, Width = 160 }),
                        },
                    }),
                    new Row(26) { Left = 220, Right = 440, Bottom = 54, Height = 84, Children = { jersey, scorerName } },
                    cheer,
                    new Plate(Theme.Plate(Theme.White, 22).Raised(20, 40))
                    {
                        Left = 0, Bottom = 8, Width = 176, Height = 150, Children = { teamLogo },
                    },
                    (flavourBg = new Plate(Theme.Plate(Theme.Sun))
                    {
                        Left = 208, Bottom = 6, Height = 50,
                        Children = { new Row(16) { Padding = new Vector2(32, 0), Children = { flavourIcon, flavourLabel, flavourText } } },
                    }),
                    (hint = new TapWords(26) { Right = 54, Bottom = 0 }),
                },
            }),
        },
    };

    private static Face BandFace(Colour colour) =>
        Theme.Plate(Gradient.Across((0, colour.Lighter(0.06f)), (1, colour.Darker(0.14f))), 20).Raised(30, 60, 0.5f);

    // ---------------------------------------------------------------- content

    /// <param name="numOfGoals">His goals in this match. 0 if they aren't counted.</param>
    public void SetScorer(Texture logo, TeamPlayerDefinition playerDef, int numOfGoals, bool ownGoal, TeamSide side)
    {
        (int number, string name) = NameOf(playerDef);
        Fill(logo, number, name, ownGoal ? OwnGoalGrey : Database.Teams?.GetTeamById(playerDef.TeamId)?.Shirt(side) ?? Theme.Azure);
        if (ownGoal) Say(Icons.Ball, "", Loc.Get("own_goal"));
        else if (numOfGoals == 0) Say(Icons.Ball, "", "");
        else if (numOfGoals % 3 != 0) Say(Icons.Ball, Loc.Get("challenge_result_goals"), numOfGoals.ToString(CultureInfo.InvariantCulture));
        else Say(Icons.Fire, "", Hattrick);
    }

    /// <summary>For a scorer who is in no squad.</summary>
    public void SetScorer(Texture logo, int jersey, string name, bool ownGoal)
    {
        Fill(logo, jersey, name, ownGoal ? OwnGoalGrey : Theme.Azure);
        Say(Icons.Ball, "", ownGoal ? Loc.Get("own_goal") : "");
    }

    public void SetAssister(TeamPlayerDefinition playerDef) =>
        Say(Icons.Pass, Loc.Get("game_goal_assister"), NameOf(playerDef).Name);

    private static (int Number, string Name) NameOf(TeamPlayerDefinition player)
    {
        (int number, string first, string last) = TeamCustomizationProgress.Instance.NameOf(player);
        return (number, $"{first} {last}".Trim());
    }

    private void Fill(Texture logo, int number, string name, Colour colour)
    {
        teamLogo.Texture = logo;
        jersey.Value = number.ToString(CultureInfo.InvariantCulture);
        scorerName.Value = name;
        scorerName.Style = jersey.Style = Theme.Display(jersey.Value.Length + 4 + name.Length < LongName ? LargeName : SmallName);
        band.Face = BandFace(colour);
        scorerName.Colour = cheer.Colour = colour.InkOn();
        jersey.Colour = scorerName.Colour == Theme.White ? Theme.Sun : Theme.Ink;
    }

    private void Say(Texture icon, string label, string text)
    {
        flavourIcon.Texture = icon;
        (flavourLabel.Value, flavourText.Value) = (label, text);
        flavourLabel.Visible = label.Length > 0;
        flavourBg.Visible = text.Length > 0;
    }

    // ---------------------------------------------------------------- entrance

    public override void Show()
    {
        if (IsShowing) return;
        (timer, IsShowing) = (0, true);
        base.Show();
        Place();
    }

    public override void Hide()
    {
        IsShowing = false;
        base.Hide();
    }

    /// <summary>Shows the banner again after a pause, without its entrance.</summary>
    public void ShowCanvas()
    {
        base.Show();
        timer = End;
        Place();
    }

    protected override void Update()
    {
        if (!IsHidden) hint.Follow(Input);
        if (!IsShowing) return;
        timer += Time.DeltaTime * (timer < 4 ? AnimSpeed : GlintSpeed);
        Place();
        IsShowing = timer < End;
    }

    private float Step(int from) => Mathx.Clamp01(timer - from);

    private void Place()
    {
        banner.Offset = new Vector2(0, (1 - Tweens.Eased(Ease.Out, Step(0))) * 1.4f * Tall);
        hint.Alpha = Step(3);
        glint.Offset = new Vector2(MathF.Min((timer - 4) * 0.5f, 1) * (band.Frame.Width - 160), 0);
        glint.Alpha = timer < 4 ? 0 : Step(4) * (1 - Step(5));
    }
}
