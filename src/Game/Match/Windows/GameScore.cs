using System.Globalization;
using Corvane.Dravolin.Match.Rules;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>Teams and score at the top left. In a shoot-out, a second row has a mark for every kick.</summary>
public sealed class GameScore : GameWindow
{
    /// <summary>Position and size of the bar, in canvas units. The clock follows at <see cref="End"/>.</summary>
    public const float Left = 40, Top = 28, Height = 60, Gap = 5, TeamWidth = 156, ScoreWidth = 126;
    public const float End = Left + 2 * TeamWidth + ScoreWidth + 3 * Gap;
    /// <summary>Including the arrow below it.</summary>
    public const float Bottom = Top + Height + 27;

    private const string PrevScoreValueFormat = "({0}-{1})";
    /// <summary>Per second. Fast, because a half-visible bar looks like a fault.</summary>
    private const float FadeSpeed = 6;

    private static readonly TextStyle ScoreType = Theme.Display(45) with { Condense = 0.9f, Tracking = 0 };
    private static readonly Face ScorePlate = HudPlate(Gradient.Down((0, Colour.Hex("#2F66FF")), (1, Theme.Azure)));

    private readonly TeamPlate homeTeam = new(TeamSide.Home), awayTeam = new(TeamSide.Away);
    private readonly Text homeValue = new("0", ScoreType), awayValue = new("0", ScoreType);
    private readonly Text prevMatchScoreValue = new("", Theme.Figures(26));
    private Widget attempts = null!, prevMatchScore = null!;
    private readonly AttackSign attack = new() { Comes = From.Above };
    private readonly PenaltyMarks homeMarks = new(), awayMarks = new();
    private (int Home, int Away) shown;
    private (int Home, int Away)? shownTotal;
    private float canvasAlpha = 1;

    /// <summary>The score shown. A match sets its own here.</summary>
    public MatchScore Score { get; set; } = new();

    internal static Face HudPlate(Gradient fill) => Theme.Plate(fill, 8).Raised(8, 14);

    protected override Canvas Build() => new(WindowLayers.Hud)
    {
        Children =
        {
            attack,
            new Column(8)
            {
                Left = Left, Top = Top, Align = Align.Start, Comes = From.Above,
                Children =
                {
                    new Row(Gap)
                    {
                        Children =
                        {
                            homeTeam,
                            new Plate(ScorePlate)
                            {
                                Width = ScoreWidth, Height = Height,
                                Children =
                                {
                                    new Row(11)
                                    {
                                        MaxWidth = ScoreWidth - 22, Shrinks = true,
                                        Children = { homeValue, new Text("-", ScoreType, Colour.White.Fade(0.55f)), awayValue },
                                    },
                                },
                            },
                            awayTeam,
                        },
                    },
                    (attempts = new Row(Gap) { Visible = false, Children = { homeMarks, awayMarks } }),
                    (prevMatchScore = new Plate(Theme.Plate(Theme.Ink.Fade(0.7f), 8))
                    {
                        Left = TeamWidth + Gap, Width = ScoreWidth, Height = 40, Visible = false, Children = { prevMatchScoreValue },
                    }),
                },
            },
        },
    };

    // ---------------------------------------------------------------- score

    /// <summary>Goals of the match, or of its shoot-out.</summary>
    public (int Home, int Away) Goals =>
        IsPenaltyMode ? Score.Kicks : (Score.HomeScore, Score.AwayScore);

    private void ShowScore()
    {
        (int home, int away) = Goals;
        (int, int)? total = Score.Total;
        if (home != shown.Home) Show(homeValue, home);
        if (away != shown.Away) Show(awayValue, away);
        shown = (home, away);
        if (total != shownTotal)
        {
            shownTotal = total;
            prevMatchScore.Visible = total != null;
            prevMatchScoreValue.Value = total is var (h, a) ? string.Format(CultureInfo.InvariantCulture, PrevScoreValueFormat, h, a) : "";
        }
        homeMarks.Show(Score.HomePenalties.Marks, Score.MarksDue);
        awayMarks.Show(Score.AwayPenalties.Marks, Score.MarksDue);

        static void Show(Text figure, int goals)
        {
            figure.Value = goals.ToString(CultureInfo.InvariantCulture);
            figure.Animate(Change.Scale, 2, 1, 0.6f, Ease.Pop);
        }
    }

    // ---------------------------------------------------------------- teams

    public void SetHomeTeam(TeamDefinition def) => homeTeam.Set(def, TeamNames.Here.Letters(def));
    public void SetAwayTeam(TeamDefinition def) => awayTeam.Set(def, TeamNames.Here.Letters(def));

    /// <summary>Makes both team plates as wide as the wider name needs.</summary>
    public void SetTeamRectWidth() => homeTeam.NameWidth = awayTeam.NameWidth = TeamPlate.WidestName;

    /// <summary>Shows which team the user plays for, and which goal he attacks.</summary>
    /// <param name="direction">1 to the right, -1 to the left, 0 if the computer plays both teams.</param>
    public void SetAttack(TeamSide side, float direction) => attack.Set(side, direction);

    // ---------------------------------------------------------------- shoot-out

    /// <summary>In a shoot-out, no clock runs, and the arrow is hidden because both teams shoot at the same goal.</summary>
    public bool IsPenaltyMode => attempts.Visible;
    public void SetPenaltyMode(bool p)
    {
        attempts.Visible = p;
        if (p) SetAttack(default, 0);
    }

    // ---------------------------------------------------------------- opacity

    public float Opacity => MainCanvas.Alpha;

    public void SetAlpha(float alpha, bool instant)
    {
        canvasAlpha = alpha;
        if (instant || IsHidden) MainCanvas.Alpha = alpha;
    }

    protected override void Update()
    {
        ShowScore();
        if (World.Stage.Camera is { } camera) attack.PointAsSeen(camera, MainCanvas.Alpha > 0 ? Time.DeltaTime : 0);
        MainCanvas.Alpha = Mathx.MoveTowards(MainCanvas.Alpha, canvasAlpha, Time.DeltaTime * FadeSpeed);
    }

    private const float ToLeft = 180, Upwards = -90, Downwards = 90;

    /// <summary>How a direction along the pitch appears in the picture: right, left, up or down, in degrees clockwise from the right.</summary>
    /// <param name="way">1 or -1 along the pitch.</param>
    public static float AsSeen(Camera camera, float way)
    {
        Vector3 seen = Vector3.Transform(new Vector3(way, 0, 0), Quaternion.Inverse(camera.Object.Rotation));
        return MathF.Abs(seen.X) > MathF.Abs(seen.Z) ? seen.X > 0 ? 0 : ToLeft : seen.Z > 0 ? Upwards : Downwards;
    }

    /// <summary>Crest and abbreviation in the shirt's colours. Mirrored for the away team.</summary>
    private sealed class TeamPlate : Plate
    {
        public const float WidestName = 68;

        private readonly Plate bar = new(Theme.Plate(Theme.White, 4)) { Top = 8, Bottom = 8, Width = 9 };
        private readonly Image logo = new() { Width = 43, Height = 43 };
        private readonly Text teamName = new("", Theme.Display(36)) { Align = Align.Center };
        private readonly TeamSide side;

        public TeamPlate(TeamSide side) : base(HudPlate(Theme.Ink))
        {
            this.side = side;
            bool mirrored = side == TeamSide.Away;
            (Width, Height) = (TeamWidth, GameScore.Height);
            if (mirrored) bar.Right = 8; else bar.Left = 8;
            Children.Add(bar);
            Children.Add(mirrored
                ? new Row(11) { Right = 24, Children = { teamName, logo } }
                : new Row(11) { Left = 24, Children = { logo, teamName } });
        }

        public float NameWidth { set => teamName.Width = value; }

        public void Set(TeamDefinition def, string name)
        {
            (logo.Texture, teamName.Value) = (TeamLooks.Here.Crest(def), name);
            Colour shirt = def.Shirt(side);
            Face = HudPlate(shirt) with { RimWidth = 2, Rim = Theme.Ink };
            teamName.Colour = shirt.InkOn();
            bar.Face = Theme.Plate(def.Worn(side).Second, 4);
        }
    }

    /// <summary>Arrows below the user's team that point to where it attacks, as seen in the picture.</summary>
    private sealed class AttackSign : Plate
    {
        private const float Wide = 104, High = 30, Step = 24, ArrowHigh = 20;

        private static readonly Drawing Arrow = new("attack", 24, 20, [new Stroke("M2 1H11L21 10L11 19H2L11 10Z") { Fill = Colour.White }]);

        private readonly Image[] arrows = new Image[3];
        private float attacks;
        /// <summary>Seconds for which the arrows stay large. After a change of ends many users first run the wrong way.</summary>
        private float large;

        public AttackSign() : base(Theme.Plate(Theme.Ink.Fade(0.95f), 7))
        {
            (Top, Width, Height, Pivot) = (GameScore.Top + GameScore.Height - 3, Wide, High, new Vector2(0.5f, 0));
            for (int i = 0; i < arrows.Length; i++)
                Children.Add(arrows[i] = new Image(Arrow) { Width = Step, Height = ArrowHigh, Top = 7, Left = (Wide - Step) / 2 + (i - 1) * Step });
        }

        public void Set(TeamSide side, float to)
        {
            const float untilKnown = 8; // seconds
            if (to != 0 && to == -attacks) large = untilKnown;
            attacks = to;
            Visible = to != 0;
            Left = GameScore.Left + (TeamWidth - Wide) / 2 + (side == TeamSide.Away ? TeamWidth + ScoreWidth + 2 * Gap : 0);
        }

        /// <summary>
        /// Follows the camera: at some throw-ins left and right are swapped, and from behind a goalkeeper all attacks go up the screen.
        /// </summary>
        public void PointAsSeen(Camera camera, float passed)
        {
            large = MathF.Max(0, large - passed);
            Scale = new Vector2(1 + Mathx.Clamp01(large));
            float turn = AsSeen(camera, attacks);
            for (int i = 0; i < arrows.Length; i++)
            {
                arrows[i].Tint = Theme.Sun.Fade(0.45f + 0.275f * (turn == ToLeft ? arrows.Length - 1 - i : i));
                arrows[i].Rotation = turn;
            }
        }
    }
}
