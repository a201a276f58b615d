using System.Globalization;
using System.Numerics;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>The first banner after a goal, with a light that goes round the crest. Matches show <see cref="GoalScorerCopa"/>.</summary>
public sealed class GoalScorer : GameWindow
{
    /// <summary>Steps of the entrance a second; one more part comes with each.</summary>
    private const float AnimSpeed = 3;
    private const int Alone = 3, WithAssister = 5;

    private readonly Image teamLogo = new() { Width = 150, Height = 150 };
    private readonly Text scorerName = new("", Theme.Display(70)), goalsText = new("", Theme.Display(40), Theme.Ink);
    private readonly Plate gradient = new(Theme.Disc(Gradient.Across((0, Theme.Sun.Fade(0)), (1, Theme.Sun)))) { Width = 230, Height = 230 };
    private Plate band = null!, goalsBg = null!;
    private float timer, angle, end = Alone;

    /// <summary>The entrance runs.</summary>
    public bool IsShowing { get; private set; }

    protected override Canvas Build() => new(WindowLayers.Goal)
    {
        Comes = From.Here.AtOnce, // its entrance has a clock of its own
        Children =
        {
            new Group
            {
                Left = 96, Bottom = 66, Width = 1200, Height = 290,
                Children =
                {
                    (band = new Plate(Theme.Plate(Theme.Azure, 20))
                    {
                        Left = 130, Right = 0, Bottom = 96, Height = 140, Pivot = new Vector2(0, 0.5f),
                    }),
                    new Row { Left = 290, Bottom = 120, Height = 92, Children = { scorerName } },
                    (goalsBg = new Plate(Theme.Plate(Theme.Sun))
                    {
                        Left = 290, Bottom = 40, Height = 68, Children = { new Row { Padding = new Vector2(36, 0), Children = { goalsText } } },
                    }),
                    new Group { Left = 20, Bottom = 50, Width = 230, Height = 230, Children = { gradient, teamLogo } },
                },
            },
        },
    };

    public void SetScorer(Texture logo, TeamPlayerDefinition playerDef, bool ownGoal)
    {
        (teamLogo.Texture, end) = (logo, Alone);
        string name = string.Create(CultureInfo.InvariantCulture, $"{playerDef.JerseyNumber}    {playerDef.FirstName} {playerDef.LastName}");
        scorerName.Value = ownGoal ? $"{name} ({Loc.Get("game_goal_own")})" : name;
    }

    public void SetAssister(TeamPlayerDefinition playerDef)
    {
        goalsText.Value = $"{Loc.Get("game_goal_assister")}    {playerDef.FirstName} {playerDef.LastName}";
        end = WithAssister;
    }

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

    protected override void Update()
    {
        if (IsHidden) return;
        angle = angle > 0 ? angle - 1 : 360;
        (gradient.Rotation, gradient.Alpha) = (angle, Light(angle));
        if (!IsShowing) return;
        timer += Time.DeltaTime * AnimSpeed;
        Place();
        IsShowing = timer < end;
    }

    /// <summary>Brightest above, darkest at the lower left.</summary>
    internal static float Light(float angle) => angle switch
    {
        < 45 or > 330 => 1,
        <= 160 => (160 - angle) / 115,
        _ => Mathx.Clamp01(1 - (330 - angle) / 90),
    };

    private void Place()
    {
        teamLogo.Alpha = Step(0);
        band.Scale = new Vector2(Step(1), 1);
        scorerName.Alpha = Step(2);
        goalsBg.Scale = new Vector2(1, end == WithAssister ? Step(3) : 0);
        goalsText.Alpha = Step(4);
    }

    private float Step(int from) => Mathx.Clamp01(timer - from);
}
