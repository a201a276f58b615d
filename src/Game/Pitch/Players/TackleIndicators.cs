using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Marks under a player: a yellow ring for the user's player, which glows inside while he has the ball, and brackets for the opponent he goes for.
/// The ring also shows his stamina, because a separate gauge would cover ball and players. The object follows the drawn body, and other marks are
/// attached to it.
/// </summary>
public sealed class TackleIndicators : Component
{
    private static readonly Colour Lit = GroundPictures.Sun.Mix(Colour.White, 0.4f);
    private static readonly Vector3 Wide = new(1.1f);

    private const float Shines = 0.6f; // how strongly the ring glows inside
    private const float Flashes = 0.3f; // seconds for which it lights up
    private const float Calm = 0.15f; // seconds by which the marks trail the body, so that they don't twitch with every step
    private const float OverNeck = 0.75f; // units from the neck up to the tip of the pointer
    private const float Lowest = 2; // units from the grass to that tip, at least, for a player who lies there

    private BallOwner? man;
    private Animator? body;
    private Vector3 leans, velocity, head, headVelocity;
    private bool follows;
    private SpriteRenderer tackler = null!, glow = null!, tacklee = null!, ripple = null!, flash = null!;
    private float sinceWon = float.MaxValue, sinceCame = float.MaxValue, sinceFlash = float.MaxValue;

    /// <summary>Where the tip of a pointer belongs: just over his head, even when he bends.</summary>
    public SceneObject Top { get; private set; } = null!;

    /// <summary>
    /// 1 while he is on the grass or close to it, 0 while he is so high that marks on the grass would be far below him, or <see cref="Waits"/>.
    /// </summary>
    public float IsAtTheGrass { get; private set; } = 1;

    /// <summary>
    /// A goalkeeper falls and gets up with the ball that he has caught. Everybody watches that, and nobody can steer him yet: no mark covers it.
    /// </summary>
    public bool Waits { get; private set; }

    public bool IsTackler => tackler.Visible;
    public bool IsTacklee => tacklee.Visible;

    protected override void Awake()
    {
        (man, body) = (Object.Parent?.Get<BallOwner>(), Object.Parent?.Get<Animator>());
        Top = Object.AddChild("top", new Vector3(0, PitchMeasures.SeenHeight, 0));
        float ground = GroundPictures.GroundBelow(Object);
        flash = Object.Lay("a press was heard", GroundPictures.Disc, GroundPictures.RingSize, Lit, ground);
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

    /// <summary>A ring closes in on him: this is the user's player now.</summary>
    public void Come() => sinceCame = 0;
    /// <summary>The user asked for another player but keeps this one. The ring comes twice, so that the press doesn't seem ignored.</summary>
    public void Stay()
    {
        Flash();
        sinceCame = -Comes;
    }
    /// <summary>A press was heard, but has no other answer yet. The ring lights up, large enough to be seen from the stands, and closes in again.</summary>
    /// <param name="isLost">An opponent has taken the ball before the user's kick.</param>
    public void Flash(bool isLost = false)
    {
        (sinceFlash, flashes) = (0, isLost ? GroundPictures.Coral : Lit);
        if (!isLost) Come();
    }
    private Colour flashes = Lit;
    public bool IsLit => sinceFlash < Flashes;
    public bool IsComing => IsTackler && sinceCame < Comes;
    private float Coming => (sinceCame + Comes) % Comes;
    /// <summary>Seconds.</summary>
    public const float Comes = 0.3f;
    /// <summary>The pointer over him hops meanwhile, because a ring is hard to see on snow. 0 is down, 1 the top.</summary>
    public float Hop => IsComing ? MathF.Sin(Coming / Comes * MathF.PI) : 0;

    /// <summary>The ring widens while the user presses a button, to show that the press counts even before the player can act on it.</summary>
    public void Answer(bool isPressed)
    {
        tackler.Object.LocalScale = isPressed ? Wide : Vector3.One;
        Fill();
    }

    /// <summary>He has won the ball because the user went for it: a ring spreads over the grass.</summary>
    public void Won() => (sinceWon, spreads) = (0, Lit);
    /// <summary>An opponent has taken the ball off the user's player: a red ring spreads, because a stumble is easily overlooked from the stands.</summary>
    public void Lost() => (sinceWon, spreads) = (0, GroundPictures.Coral);
    private Colour spreads = Lit;

    /// <summary>The ring that spreads after the ball was won or lost. When the user takes over this player, it closes in on him instead.</summary>
    private void Ripple()
    {
        const float lasts = 0.5f; // seconds
        const float widest = 0.6f; // how much the ring grows
        const float comesFrom = 1.4f; // how much larger it is when it begins to close in
        bool isComing = IsComing;
        LightUp();
        ripple.Visible = sinceWon < lasts || isComing;
        if (!ripple.Visible) return;
        float left = isComing ? 1 - Coming / Comes : 1 - sinceWon / lasts;
        ripple.Object.LocalScale = new Vector3(1 + (isComing ? comesFrom * left * left : widest * (1 - left * left)));
        ripple.Colour = (isComing ? Lit : spreads).Fade((isComing ? 1 - left * left : left) * IsAtTheGrass);
        (sinceWon, sinceCame) = (sinceWon + Time.DeltaTime, sinceCame + Time.DeltaTime);
    }

    private void LightUp()
    {
        const float larger = 0.7f, strong = 0.75f;
        flash.Visible = IsLit;
        if (!flash.Visible) return;
        float left = 1 - sinceFlash / Flashes;
        flash.Object.LocalScale = new Vector3(1 + larger * left);
        flash.Colour = flashes.Fade(strong * left * IsAtTheGrass);
        sinceFlash += Time.DeltaTime;
    }

    /// <summary>The ring glows for a ball at his feet, not for one that he plays in the air.</summary>
    private void Fill()
    {
        const float low = 1.2f; // units
        bool isAtHisFeet = man is { HasBall: true } && Ball.Instance is { Position.Y: < low };
        glow.Colour = GroundPictures.Sun.Fade(isAtHisFeet ? Shines * IsAtTheGrass : 0);
    }

    /// <summary>What is left of his stamina is shown on the side of the camera, whichever way he turns.</summary>
    private void TellBreath()
    {
        if (!IsTackler || man == null || World.Stage.Camera is not { } camera) return;
        tackler.Material = GroundPictures.RingLeft(man.Controller.Stamina);
        tackler.Object.Rotation = Mathx.LookRotation(-Vector3.UnitY, camera.Object.Forward.Flat());
    }

    /// <summary>A player who leans or reaches for the ball is drawn up to a step from his position. The marks follow the drawn body.</summary>
    protected override void FollowPicture()
    {
        Ripple();
        TellBreath();
        bool followed = follows;
        follows = body != null && (IsTackler || IsTacklee || man is { HasBall: true });
        if (follows)
        {
            // The step aside stays where it is when he turns. Only his lean turns with him.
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
        bool waited = Waits;
        Waits = man is { Type: FieldObjectType.Goalkeeper, HasBall: true, Controller.IsOnTheGround: true };
        if (waited && !Waits && IsTackler) Come();
        const float low = 0.45f, high = 0.85f; // units from the grass to the lowest part of his body: a runner's stride stays below
        float toes = MathF.Min(pose.Joint(Bone.ToeL).Y, pose.Joint(Bone.ToeR).Y);
        float lowest = MathF.Min(toes, MathF.Min(pose.Joint(Bone.Pelvis).Y, pose.Joint(Bone.Head).Y));
        float now = Waits ? 0 : Mathx.InverseLerp(high, low, lowest);
        if (now != IsAtTheGrass) (tackler.Colour, tacklee.Colour) = (GroundPictures.Sun.Fade(now), GroundPictures.Coral.Fade(now));
        IsAtTheGrass = now;
        Fill();
    }

    /// <summary>The middle of the body seen from above, between head and feet.</summary>
    private static Vector3 Middle(BodyPose pose) =>
        (pose.Joint(Bone.Head) / 2 + (pose.Joint(Bone.ToeL) + pose.Joint(Bone.ToeR)) / 4).Flat();

    public void SetIsTacklee(bool t)
    {
        tacklee.Visible = t;
        if (t) tackler.Visible = glow.Visible = false;
    }

    public void Hide() => tackler.Visible = glow.Visible = tacklee.Visible = false;
}
