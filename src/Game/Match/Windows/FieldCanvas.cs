using System.Globalization;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// Shows both teams with their goals before a kick-off, and the direction in which the user's team attacks. It hangs in front of the crowd, behind
/// all players, and stays at the same place of the picture. Each team is on the side that it defends, so they swap at half-time. That is why each has
/// its own board in the colour of its shirt, with arrows towards the goal that it attacks: two numbers side by side would look like the score, home
/// team first.
/// </summary>
public sealed class FieldCanvas : Component
{
    // Sizes in units of the whole display, in which the two boards side by side are 31 wide.
    private const float Wide = 31, BoardAside = 19, BoardWide = 14.4f, BoardHigh = 4;
    // Positions from the centre of a board.
    private const float LogoAt = -4.7f, LogoSize = 4.4f, LettersAt = 0.1f, LettersSize = 4.3f, ScoreAt = 5, ScoreSize = 3.9f,
        MatWide = 4.4f, MatHigh = 4.8f;
    // The arrows beside a board, between it and the other one.
    private const float ArrowsAt = 10.4f, ArrowsSize = 5.2f;
    // The tab that says "your team". It is above the user's board: elsewhere it would seem to belong to somebody else.
    private const float TabAbove = 3.6f, TabWide = 5.6f, TabHigh = 3.2f, YouHigh = 1.9f;

    private const float Distance = 55; // distance from the camera
    private const float HeightInPicture = 0.6f; // height in the picture; 1 is the upper edge
    private const float WidthInPicture = 0.47f; // share of the width of a picture with the usual shape
    private const float UsualShape = 16 / 9f;

    private const float FadeSpeed = 2.5f; // per second
    // Seconds in which both boards turn round and show the other team, and how long they hang as before.
    private const float TurnTime = 0.7f, HangTime = 0.45f;
    private const float Growth = 0.12f; // it appears slightly smaller and grows

    private static readonly Drawing Arrow = new("field-attack", 96, 48,
        [new Stroke("M4 6H22L34 24L22 42H4L16 24ZM34 6H52L64 24L52 42H34L46 24ZM64 6H82L94 24L82 42H64L76 24Z") { Fill = Colour.White }]);

    private static readonly Drawing Mat = new("field-mat", 88, 96,
        [new Stroke("M28 2H80Q88 2 86 10L70 86Q68 94 60 94H8Q0 94 2 86L18 10Q20 2 28 2Z") { Fill = Theme.Azure }]);

    /// <summary>Coloured like a shirt.</summary>
    private static readonly Drawing Board = new("field-board", 288, 80,
    [
        new Stroke("M24 3H277Q285 3 283 11L269 69Q267 77 259 77H11Q3 77 5 69L17 11Q19 3 24 3Z")
        {
            Fill = Colour.White, LineWidth = 4, Line = Theme.Ink,
        },
    ]);

    private static readonly Drawing Tab = new("field-tab", 140, 80,
        [new Stroke("M24 2H130Q138 2 136 10L122 70Q120 78 112 78H10Q2 78 4 70L16 10Q18 2 24 2Z") { Fill = Theme.Ink.Fade(0.82f) }]);

    private static readonly TextStyle ScoreType = Theme.Figures(100) with { Condense = 0.84f };
    private static readonly TextStyle LettersType = Theme.Figures(60);

    /// <summary>Home is on the left, and on the right after half-time.</summary>
    private Half home = null!, away = null!;
    private SceneObject board = null!;
    private SpriteRenderer tab = null!, you = null!;
    private int parts;
    private bool hasUser, isUserHome, isWanted;
    private float alpha;
    /// <summary>1 or more if the teams have just changed ends, 0 once each team is shown over its own half.</summary>
    private float turning;

    private sealed record Half(
        SceneObject Place, SpriteRenderer Board, SpriteRenderer Mat, SpriteRenderer Logo, SpriteRenderer Score, SpriteRenderer Letters,
        SpriteRenderer Arrows)
    {
        private Colour shirt = Theme.Ink;

        public void SetLogo(Texture logo) => Logo.Material.Texture = logo;
        public void SetScore(int score) => Score.Material.Texture = Figure(score);

        public void SetName(string letters, Colour shirt)
        {
            this.shirt = shirt;
            Letters.Material.Texture = new Lettering(letters, LettersType, shirt.InkOn(), Colour.Clear);
        }

        public void SetAlpha(float alpha)
        {
            foreach (SpriteRenderer part in (ReadOnlySpan<SpriteRenderer>)[Mat, Logo, Score, Letters])
                (part.Visible, part.Colour) = (alpha > 0, Colour.White.Fade(alpha));
            (Board.Visible, Board.Colour) = (alpha > 0, shirt.Fade(alpha));
        }

        /// <param name="isUsers">The user has to know where he attacks, so his arrows are yellow.</param>
        public void SetArrows(float alpha, bool isUsers) =>
            (Arrows.Visible, Arrows.Colour) = (alpha > 0, (isUsers ? Theme.Sun : Colour.White).Fade(alpha * 0.9f));
    }

    public static Texture Figure(int score) =>
        new Lettering(score.ToString(CultureInfo.InvariantCulture), ScoreType, Colour.White, Theme.Ink.Fade(0.22f));

    protected override void Awake()
    {
        board = Object.AddChild("score over the pitch");
        (home, away) = (Make(attacks: 1), Make(attacks: -1));
        tab = Hang(board, Tab, TabWide, TabHigh);
        var word = new Lettering(Loc.Get("game_your_team"), LettersType, Colour.White, Colour.Clear);
        you = Hang(board, null, word.SideFor(YouHigh), word.SideFor(YouHigh));
        you.Material.Texture = word;
        Apply(0);
    }

    /// <param name="attacks">1 to the right, -1 to the left.</param>
    private Half Make(float attacks)
    {
        SceneObject place = board.AddChild("half");
        SpriteRenderer arrows = Hang(place, Arrow, ArrowsSize, ArrowsSize / 2, ArrowsAt * attacks);
        if (attacks < 0) arrows.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI);
        return new Half(place, Hang(place, Board, BoardWide, BoardHigh), Hang(place, Mat, MatWide, MatHigh, ScoreAt),
            Hang(place, null, LogoSize, LogoSize, LogoAt), Hang(place, null, ScoreSize, ScoreSize, ScoreAt),
            Hang(place, null, LettersSize, LettersSize, LettersAt), arrows);
    }

    private SpriteRenderer Hang(SceneObject on, Drawing? picture, float wide, float high, float aside = 0)
    {
        var paint = new Material("unlit") { Blend = Blend.Alpha };
        if (picture != null) paint.Texture = picture;
        SceneObject part = on.AddChild("part", new Vector3(aside, 0, 0));
        return part.Add(new SpriteRenderer(paint, new Vector2(wide, high)) { Order = parts++ });
    }

    protected override void FollowPicture()
    {
        if (alpha <= 0 || World.Stage.Camera is not { } camera) return;
        float high = MathF.Tan(camera.FieldOfView / 2 * Mathx.Deg2Rad) * Distance;
        board.Rotation = camera.Object.Rotation;
        board.Position = camera.Object.Position + Vector3.Transform(new Vector3(0, HeightInPicture * high, Distance), board.Rotation);
        float grown = 1 - Growth * (1 - alpha) * (1 - alpha);
        float shape = MathF.Min(UsualShape, Input.ScreenSize.X / Input.ScreenSize.Y); // a wide window doesn't make it larger, a narrow one must not cut it
        board.LocalScale = new Vector3(2 * high * shape * WidthInPicture / Wide * grown);
        float turned = MathF.Cos(Mathx.Smooth(MathF.Min(1, turning)) * MathF.PI); // -1: as before, 0: only the boards' edges are visible
        foreach ((Half half, float side) in (ReadOnlySpan<(Half, float)>)[(home, -1), (away, 1)])
        {
            half.Place.LocalPosition = new Vector3(side * MathF.CopySign(BoardAside, turned), 0, 0);
            half.Place.LocalScale = new Vector3(MathF.Max(0.01f, MathF.Abs(turned)), 1, 1);
        }
    }

    public void SetHomeTeam(Texture logo, int score)
    {
        home.SetLogo(logo);
        home.SetScore(score);
    }

    public void SetAwayTeam(Texture logo, int score)
    {
        away.SetLogo(logo);
        away.SetScore(score);
    }

    /// <param name="direction">Of the user's team: 1 to the right, -1 to the left, 0 if the computer plays both teams.</param>
    public void SetAttack(float direction)
    {
        (hasUser, isUserHome) = (direction != 0, direction > 0);
        tab.Object.LocalPosition = you.Object.LocalPosition = new Vector3(-BoardAside * direction, TabAbove, 0);
    }

    /// <summary>Sets the abbreviation and shirt colour of each team.</summary>
    public void SetNames((string Letters, Colour Shirt) home, (string Letters, Colour Shirt) away)
    {
        this.home.SetName(home.Letters, home.Shirt);
        this.away.SetName(away.Letters, away.Shirt);
    }

    public void SetHomeScore(int score) => home.SetScore(score);
    public void SetAwayScore(int score) => away.SetScore(score);

    /// <summary>The boards first hang as before and then turn round. Otherwise the new order would look like a mistake.</summary>
    public void ChangeEnds() => turning = 1 + HangTime / TurnTime;

    public void ShowDefault() => isWanted = true;
    public void HideAlphaOut() => isWanted = false;
    public bool IsSeen => isWanted || alpha > 0;

    protected override void Update()
    {
        float wanted = isWanted ? 1 : 0;
        if (turning > 0 && (alpha == 1 || !isWanted)) turning = MathF.Max(0, turning - Time.DeltaTime / TurnTime);
        else if (alpha == wanted) return;
        Apply(Mathx.MoveTowards(alpha, wanted, Time.DeltaTime * FadeSpeed));
    }

    private void Apply(float to)
    {
        alpha = to;
        float paint = to * to * to; // white stays visible longest: it must be gone when the ball moves
        home.SetAlpha(paint);
        away.SetAlpha(paint);
        float settled = turning == 0 ? paint : 0;
        home.SetArrows(settled, hasUser && isUserHome);
        away.SetArrows(settled, hasUser && !isUserHome);
        tab.Visible = you.Visible = hasUser && settled > 0;
        tab.Colour = you.Colour = Colour.White.Fade(paint);
    }
}
