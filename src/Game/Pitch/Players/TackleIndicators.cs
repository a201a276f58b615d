using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Marks under a player: a sun ring for the one the user steers, which lights up the grass within while the ball is his, and brackets
/// for the opponent he goes for. Their object stays where the body is seen, and other marks hang from it. As he sprints his ring runs empty:
/// a gauge beside him would be one thing more that lies over ball and men.
/// </summary>
public sealed class TackleIndicators : Component
{
    private static readonly Colour Lit = GroundPictures.Sun.Mix(Colour.White, 0.4f);
    private static readonly Vector3 Wide = new(1.1f);

    /// <summary>How strongly the ring of the man with the ball shines inwards. Anything darker than the ground would be a hole in it.</summary>
    private const float Shines = 0.6f;
    /// <summary>Seconds by which the marks trail the body, so that they don't twitch with every step.</summary>
    private const float Calm = 0.15f;
    /// <summary>From the neck up to where a pointer's tip belongs; and its least height over the grass, for a man who lies there.</summary>
    private const float OverNeck = 0.75f, Lowest = 2;

    private BallOwner? man;
    private Animator? body;
    private Vector3 leans, velocity, head, headVelocity;
    private bool follows;
    private SpriteRenderer tackler = null!, glow = null!, tacklee = null!, ripple = null!;
    private float sinceWon = float.MaxValue, sinceCame = float.MaxValue;

    /// <summary>Where a pointer's tip belongs: close over his head, wherever he bends it.</summary>
    public SceneObject Top { get; private set; } = null!;

    /// <summary>0 while he flies so high that marks on the grass would lie far below him; 1 when he is on it or nearly.</summary>
    public float IsAtTheGrass { get; private set; } = 1;

    public bool IsTackler => tackler.Visible;
    public bool IsTacklee => tacklee.Visible;

    protected override void Awake()
    {
        (man, body) = (Object.Parent?.Get<BallOwner>(), Object.Parent?.Get<Animator>());
        Top = Object.AddChild("top", new Vector3(0, PitchMeasures.SeenHeight, 0));
        float ground = GroundPictures.GroundBelow(Object);
        tackler = Object.Lay("own player", GroundPictures.Ring, GroundPictures.RingSize, GroundPictures.Sun, ground);
        glow = Object.Lay("ball at his feet", GroundPictures.Glow, GroundPictures.RingSize, GroundPictures.Sun, ground);
        ripple = Object.Lay("ball won", GroundPictures.Ring, GroundPictures.RingSize, Lit, ground);
        tacklee = Object.Lay("opponent in focus", GroundPictures.Brackets, GroundPictures.RingSize, GroundPictures.Coral, ground);
    }

    public void SetIsTackler(bool t)
    {
        if (t && !tackler.Visible) Come();
        tackler.Visible = t;
        glow.Visible = t;
        if (t) tacklee.Visible = false;
        Fill();
    }

    /// <summary>A ring runs inwards to him: this is whom the user steers.</summary>
    public void Come() => sinceCame = 0;
    /// <summary>Asked for another man the user keeps this one: the ring comes twice, or he would take it for no answer.</summary>
    public void Stay() => sinceCame = -Comes;
    public bool IsComing => IsTackler && sinceCame < Comes;
    private float Coming => (sinceCame + Comes) % Comes;
    /// <summary>Seconds.</summary>
    public const float Comes = 0.3f;
    /// <summary>The pointer over him hops meanwhile, for a ring is hardly seen on snow: 0 on his head, 1 at its highest.</summary>
    public float Hop => IsComing ? MathF.Sin(Coming / Comes * MathF.PI) : 0;

    /// <summary>The ring widens while the user presses a button: he sees that it counts even before his man can act on it.</summary>
    public void Answer(bool isPressed)
    {
        tackler.Object.LocalScale = isPressed ? Wide : Vector3.One;
        Fill();
    }

    /// <summary>He has won the ball because the user went for it: a ring runs out over the grass.</summary>
    public void Won() => sinceWon = 0;

    /// <summary>
    /// The ring that runs outwards after a won ball. When the user's control goes to another man, it runs inwards to him instead and so
    /// shows who it is.
    /// </summary>
    private void Ripple()
    {
        const float lasts = 0.5f, widest = 0.6f, comesFrom = 1.4f;
        bool isComing = IsComing;
        ripple.Visible = sinceWon < lasts || isComing;
        if (!ripple.Visible) return;
        float left = isComing ? 1 - Coming / Comes : 1 - sinceWon / lasts;
        ripple.Object.LocalScale = new Vector3(1 + (isComing ? comesFrom * left * left : widest * (1 - left * left)));
        ripple.Colour = Lit.Fade((isComing ? 1 - left * left : left) * IsAtTheGrass);
        (sinceWon, sinceCame) = (sinceWon + Time.DeltaTime, sinceCame + Time.DeltaTime);
    }

    /// <summary>For the ball at his feet, not for one that he plays in the air.</summary>
    private void Fill()
    {
        const float low = 1.2f; // units
        bool isAtHisFeet = man is { HasBall: true } && Ball.Instance is { Position.Y: < low };
        glow.Colour = GroundPictures.Sun.Fade(isAtHisFeet ? Shines * IsAtTheGrass : 0);
    }

    /// <summary>What is left is seen nearest to the camera, before his feet, wherever he turns.</summary>
    private void TellBreath()
    {
        if (!IsTackler || man == null || World.Stage.Camera is not { } camera) return;
        tackler.Material = GroundPictures.RingLeft(man.Controller.Stamina);
        tackler.Object.Rotation = Mathx.LookRotation(-Vector3.UnitY, camera.Object.Forward.Flat());
    }

    /// <summary>A man who leans into his run or reaches for the ball is seen up to a step away from his position: the marks go there.</summary>
    protected override void FollowPicture()
    {
        Ripple();
        TellBreath();
        bool followed = follows;
        follows = body != null && (IsTackler || IsTacklee || man is { HasBall: true });
        if (follows)
        {
            // Whoever is drawn a step aside stays there when he turns: only how he leans turns with him.
            Vector3 aside = Object.Parent!.ToLocal(Object.Parent.Position + body!.Body.Aside);
            leans = Mathx.SmoothDamp(leans, Middle(body.Body) - aside, ref velocity, followed ? Calm : 0, Time.DeltaTime);
            Object.LocalPosition = aside + leans;
            Vector3 over = body.Body.Joint(Bone.Head) - aside + new Vector3(0, OverNeck * body.Body.Stature, 0);
            head = Mathx.SmoothDamp(head, over with { Y = MathF.Max(over.Y, Lowest) }, ref headVelocity, followed ? Calm : 0, Time.DeltaTime);
            Top.LocalPosition = head - leans;
            Land(body.Body);
        }
        else if (followed) (Object.LocalPosition, IsAtTheGrass) = (default, 1);
    }

    private void Land(BodyPose pose)
    {
        const float low = 0.45f, high = 0.85f; // units from the grass up to whatever of him is lowest: a runner's step stays below
        float toes = MathF.Min(pose.Joint(Bone.ToeL).Y, pose.Joint(Bone.ToeR).Y);
        float lowest = MathF.Min(toes, MathF.Min(pose.Joint(Bone.Pelvis).Y, pose.Joint(Bone.Head).Y));
        float now = Mathx.InverseLerp(high, low, lowest);
        if (now != IsAtTheGrass) (tackler.Colour, tacklee.Colour) = (GroundPictures.Sun.Fade(now), GroundPictures.Coral.Fade(now));
        IsAtTheGrass = now;
        Fill();
    }

    /// <summary>The middle of the body as seen from above: between head and feet.</summary>
    private static Vector3 Middle(BodyPose pose) =>
        (pose.Joint(Bone.Head) / 2 + (pose.Joint(Bone.ToeL) + pose.Joint(Bone.ToeR)) / 4).Flat();

    public void SetIsTacklee(bool t)
    {
        tacklee.Visible = t;
        if (t) tackler.Visible = glow.Visible = false;
    }

    public void Hide() => tackler.Visible = glow.Visible = tacklee.Visible = false;
}
