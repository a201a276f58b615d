using System.Globalization;
using System.Numerics;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// Both teams and the score, and where the user's team attacks: before a kick-off they hang upright before the crowd, behind everybody on
/// the pitch, and stay there in the picture wherever the camera glides. Each team hangs on its own side, so after the break they have changed
/// places, and the letters beside the crests say who is who.
/// </summary>
public sealed class FieldCanvas : Component
{
    /// <summary>Its own units; the whole row is 28 wide.</summary>
    private const float LogoAside = 7, LogoSize = 4.2f, ScoreAside = 2.2f, ScoreSize = 4.2f, LettersAside = 11.9f, LettersSize = 4.5f;
    private const float MatWide = 9.2f, MatHigh = 4.8f, BackWide = 31, BackHigh = 4;
    /// <summary>
    /// So far from the camera, with its middle there in the picture (1 is the upper edge), and as a share of its width, if it is as wide as most.
    /// </summary>
    private const float Away = 55, Up = 0.66f, Share = 0.44f, Shape = 16 / 9f;
    /// <summary>It comes and goes on its spot, from a little smaller.</summary>
    private const float FadeSpeed = 2.5f, Grows = 0.12f;
    /// <summary>
    /// Below crest and letters of the user's team, as in the score at the top: beside the other team's they would seem to be its own.
    /// </summary>
    private const float ArrowAside = (LogoAside + LettersAside) / 2, ArrowBelow = 3.3f, ArrowSize = 3.4f, TabWide = 1.7f;

    private static readonly Drawing Arrow = new("field-attack", 96, 48,
        [new Stroke("M4 6H22L34 24L22 42H4L16 24ZM34 6H52L64 24L52 42H34L46 24ZM64 6H82L94 24L82 42H64L76 24Z") { Fill = Colour.White }]);

    private static readonly Drawing Mat = new("field-mat", 184, 96,
        [
            new Stroke("M28 2H176Q184 2 182 10L166 86Q164 94 156 94H8Q0 94 2 86L18 10Q20 2 28 2Z") { Fill = Theme.Azure },
            new Stroke("M82 43H104L102 53H80Z") { Fill = Colour.White.Fade(0.6f) },
        ]);

    private static readonly Drawing Back = new("field-back", 620, 80,
        [new Stroke("M24 2H610Q618 2 616 10L602 70Q600 78 592 78H10Q2 78 4 70L16 10Q18 2 24 2Z") { Fill = Theme.Ink.Fade(0.82f) }]);

    private static readonly TextStyle ScoreType = Theme.Figures(100) with { Condense = 0.84f };
    private static readonly TextStyle LettersType = Theme.Figures(60);

    /// <summary>On the left and on the right: after the break the home team hangs on the right.</summary>
    private Half home = null!, away = null!;
    private SceneObject board = null!;
    private SpriteRenderer arrow = null!, mat = null!, back = null!, tab = null!;
    private int parts;
    private bool showsArrow, isWanted;
    private float alpha, attack;

    private sealed record Half(SpriteRenderer Logo, SpriteRenderer Score, SpriteRenderer Letters)
    {
        public void SetLogo(Texture logo) => Logo.Material.Texture = logo;

        public void SetScore(int score) => Score.Material.Texture = Figure(score);
        public void SetLetters(string letters) => Letters.Material.Texture = Paint(letters, LettersType);

        public void SetAlpha(float alpha)
        {
            Logo.Visible = Score.Visible = Letters.Visible = alpha > 0;
            Logo.Colour = Score.Colour = Letters.Colour = Colour.White.Fade(alpha * 0.93f);
        }
    }

    public static Texture Figure(int score) => Paint(score.ToString(CultureInfo.InvariantCulture), ScoreType);
    private static Lettering Paint(string letters, TextStyle type) => new(letters, type, Colour.White, Theme.Ink.Fade(0.22f));

    protected override void Awake()
    {
        board = Object.AddChild("score over the pitch");
        back = Hang(Back, BackWide, BackHigh);
        mat = Hang(Mat, MatWide, MatHigh);
        (home, away) = (Make(-1), Make(1));
        tab = Hang(Back, ArrowSize * TabWide, ArrowSize * 0.8f);
        arrow = Hang(Arrow, ArrowSize, ArrowSize / 2);
        Apply(0);
    }

    private Half Make(int side)
    {
        return new Half(Beside(LogoAside, LogoSize), Beside(ScoreAside, ScoreSize), Beside(LettersAside, LettersSize));

        SpriteRenderer Beside(float aside, float size)
        {
            SpriteRenderer sprite = Hang(null, size, size);
            sprite.Object.LocalPosition = new Vector3(side * aside, 0, 0);
            return sprite;
        }
    }

    private SpriteRenderer Hang(Drawing? picture, float wide, float high)
    {
        var paint = new Material("unlit") { Blend = Blend.Alpha };
        if (picture != null) paint.Texture = picture;
        return board.AddChild("part").Add(new SpriteRenderer(paint, new Vector2(wide, high)) { Order = parts++ });
    }

    protected override void FollowPicture()
    {
        if (alpha <= 0 || World.Stage.Camera is not { } camera) return;
        float high = MathF.Tan(camera.FieldOfView / 2 * Mathx.Deg2Rad) * Away;
        board.Rotation = camera.Object.Rotation;
        float turn = GameScore.AsSeen(camera, attack);
        arrow.Object.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -turn * Mathx.Deg2Rad);
        arrow.Visible = tab.Visible = showsArrow && turn % 180 == 0; // towards who looks, or away from him, it tells nothing
        board.Position = camera.Object.Position + Vector3.Transform(new Vector3(0, Up * high, Away), board.Rotation);
        float grown = 1 - Grows * (1 - alpha) * (1 - alpha);
        board.LocalScale = new Vector3(2 * high * Shape * Share / BackWide * grown);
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

    /// <param name="direction">Of the user's team: 1 to the right, -1 to the left; 0 when the computer plays both sides.</param>
    public void SetAttack(float direction)
    {
        (showsArrow, attack) = (direction != 0, direction);
        tab.Object.LocalPosition = arrow.Object.LocalPosition = new Vector3(-ArrowAside * direction, -ArrowBelow, 0);
    }

    public void SetLetters(string home, string away)
    {
        this.home.SetLetters(home);
        this.away.SetLetters(away);
    }

    public void SetHomeScore(int score) => home.SetScore(score);
    public void SetAwayScore(int score) => away.SetScore(score);

    public void ShowDefault() => isWanted = true;
    public void HideAlphaOut() => isWanted = false;
    public bool IsSeen => isWanted || alpha > 0;

    protected override void Update()
    {
        float wanted = isWanted ? 1 : 0;
        if (alpha != wanted) Apply(Mathx.MoveTowards(alpha, wanted, Time.DeltaTime * FadeSpeed));
    }

    private void Apply(float to)
    {
        alpha = to;
        float paint = to * to * to; // white shines through long: nothing of it is left when the ball moves
        home.SetAlpha(paint);
        away.SetAlpha(paint);
        mat.Visible = back.Visible = to > 0;
        back.Colour = mat.Colour = Colour.White.Fade(paint);
        arrow.Visible = tab.Visible = showsArrow && to > 0;
        tab.Colour = mat.Colour;
        arrow.Colour = Theme.Sun.Fade(paint * 0.9f);
    }
}
