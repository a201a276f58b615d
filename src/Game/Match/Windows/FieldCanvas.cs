using System.Globalization;
using System.Numerics;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// Both teams and the score, painted on the grass before a kick-off, and where the user's team attacks: in one row behind
/// the centre circle, between the wingers, where nobody stands. The home team always comes first, as in the score at the top.
/// The figures lie on a mat: between them the halfway line would read as one more.
/// </summary>
public sealed class FieldCanvas : Component
{
    /// <summary>Units of the world.</summary>
    private const float Behind = 45, LogoAside = 7, LogoSize = 4.2f, ScoreAside = 2.2f, ScoreSize = 4.2f, LettersAside = 11.9f, LettersSize = 4.5f;
    private const float MatWide = 9.2f, MatLong = 19;
    /// <summary>Longer than wide, because the camera sees the pitch at a low angle.</summary>
    private const float Stretch = 5.2f;
    /// <summary>Turned so far towards who looks at the kick-off, figures stand upright and crests are still level.</summary>
    private const float Upright = 0.7f;
    private const float FadeSpeed = 2;
    /// <summary>
    /// Below crest and letters of the user's team, as in the score at the top: beside the other team's they would seem to be its own.
    /// </summary>
    private const float ArrowAside = (LogoAside + LettersAside) / 2, ArrowBelow = 16, ArrowSize = 3.8f, ArrowStretch = 3.9f;

    private static readonly Drawing Arrow = new("field-attack", 96, 48,
        [new Stroke("M4 6H22L34 24L22 42H4L16 24ZM34 6H52L64 24L52 42H34L46 24ZM64 6H82L94 24L82 42H64L76 24Z") { Fill = Colour.White }]);

    private static readonly Drawing Mat = new("field-mat", 184, 96,
        [
            new Stroke("M28 2H176Q184 2 182 10L166 86Q164 94 156 94H8Q0 94 2 86L18 10Q20 2 28 2Z") { Fill = Theme.Azure },
            new Stroke("M82 43H104L102 53H80Z") { Fill = Colour.White.Fade(0.6f) },
        ]);

    private static readonly TextStyle ScoreType = Theme.Figures(100) with { Condense = 0.84f };
    private static readonly TextStyle LettersType = Theme.Figures(60);

    private Half home = null!, away = null!;
    private SceneObject arrowPlace = null!;
    private SpriteRenderer arrow = null!, mat = null!;
    private bool showsArrow;
    private float alpha;
    private bool fades;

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
        mat = Object.AddChild("mat on the grass", new Vector3(0, GroundPictures.GroundHeight, Behind))
            .Lay("mat", Paint(), MatWide, Colour.White, 0, 0);
        mat.Material.Texture = Mat;
        mat.Size = new Vector2(MatWide, MatLong);
        mat.Order--; // below the figures
        (home, away) = (Make("home", -1), Make("away", 1));
        arrowPlace = Object.AddChild("attack on the grass");
        arrow = arrowPlace.Lay("arrow", Paint(), ArrowSize, Colour.White, 0, 0);
        arrow.Material.Texture = Arrow;
        arrow.Size = new Vector2(ArrowSize, ArrowSize / 2 * ArrowStretch);
        Apply(0);
    }

    private Half Make(string name, int side)
    {
        return new Half(Lay("crest", LogoAside, LogoSize), Lay("score", ScoreAside, ScoreSize), Lay("letters", LettersAside, LettersSize));

        SpriteRenderer Lay(string part, float aside, float size)
        {
            SceneObject place = Object.AddChild($"{name} {part} on the grass", new Vector3(side * aside, GroundPictures.GroundHeight, Behind));
            place.Yaw = Mathx.YawOf(place.Position - CameraModes.KickOffPlace) * Upright;
            SpriteRenderer sprite = place.Lay(part, Paint(), size, Colour.White, 0, 0);
            sprite.Size = new Vector2(size, size * Stretch);
            return sprite;
        }
    }

    private static Material Paint() => new("unlit") { Blend = Blend.Alpha };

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

    /// <param name="side">Of the user.</param>
    /// <param name="direction">1 to the right, -1 to the left; 0 when the computer plays both sides.</param>
    public void SetAttack(TeamSide side, float direction)
    {
        showsArrow = direction != 0;
        arrowPlace.LocalPosition = new Vector3(side == TeamSide.Home ? -ArrowAside : ArrowAside, GroundPictures.GroundHeight, Behind - ArrowBelow);
        arrowPlace.Yaw = direction < 0 ? 180 : 0;
    }

    public void SetLetters(string home, string away)
    {
        this.home.SetLetters(home);
        this.away.SetLetters(away);
    }

    public void SetHomeScore(int score) => home.SetScore(score);
    public void SetAwayScore(int score) => away.SetScore(score);

    public void ShowDefault()
    {
        fades = false;
        Apply(1);
    }

    public void HideAlphaOut() => fades = true;
    public bool IsSeen => alpha > 0;

    protected override void Update()
    {
        if (!fades) return;
        Apply(Mathx.Clamp01(alpha - Time.DeltaTime * FadeSpeed));
        fades = alpha > 0;
    }

    private void Apply(float to)
    {
        alpha = to;
        float paint = to * to * to; // white shines through long: nothing of it is left when the ball moves
        home.SetAlpha(paint);
        away.SetAlpha(paint);
        mat.Visible = to > 0;
        mat.Colour = Colour.White.Fade(paint);
        arrow.Visible = showsArrow && to > 0;
        arrow.Colour = Theme.Sun.Fade(paint * 0.9f);
    }
}
