using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Graphics;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>
/// A stack of boxes that bursts apart where the ball hits it. One box glows. If the ball hits that one first, it stays in the air, glows faster and
/// faster, and blows up the whole stack.
/// </summary>
internal sealed class BoxShootCareer : KnockDown
{
    public static readonly Needs Needs = new(Places: "start boxes:5 panaks", Numbers: "speed");

    private const int FirstPoints = 10;
    private const int MostFold = 8; // points double with each hit, up to this factor
    private const int FirstGlows = 5; // the first box that glows is one of the first five
    private const float Reach = 10; // of the blast when the ball hits a box
    private const float Force = 1.5f;
    private const float MegaReach = 15; // of the blast when it hits the box that glows
    private const float MegaForce = 10;
    private const float MegaTime = 1; // seconds before that blast
    private const float Upwards = 2; // blasts come from this far below, so that boxes fly up
    private const float PanakEdge = 7.5f; // dummies slide this far to either side
    private const float Nearer = 4; // for penalties the boxes stand this much closer to the ball

    private readonly Collider[] near = new Collider[48];
    private Slider[] panaks = [];
    private Sparkles sparkles = null!;
    private SpriteRenderer halo = null!;
    private Vector3 ahead;
    /// <summary>The glow pulses faster and faster before the explosion.</summary>
    private float hurry;
    private int fold;
    private bool hasBurst, isMega, wasMega;

    /// <summary>If the ball hits this one first, it takes all the others with it.</summary>
    public Target Glow { get; private set; } = null!;
    protected override float Patience => 3;
    protected override bool HasPenalties => true;
    /// <summary>How far the stack is moved for penalties, so that it stands in the goal.</summary>
    private Vector3 Moved => IsPenalty ? StagedKick.PenaltySpot.Flat() - Spot(UserPlaces).At - new Vector3(Nearer, 0, 0) : default;

    protected override int NextPoints()
    {
        int points = FirstPoints * fold;
        fold = Math.Min(fold * 2, MostFold);
        return points;
    }

    protected override void Build()
    {
        Targets = [.. Spots("boxes").Select(b => Target.Put(this, "box", b.At, b.Yaw))];
        foreach (Target box in Targets) box.Object.Add(new Touch { Level = this });
        panaks = [.. Spots("panaks").Select(p => new Slider(Toys.Put(Object, "dummy-red", p.At, p.Yaw))
        {
            From = p.At.Z - PanakEdge, To = p.At.Z + PanakEdge, Speed = Number("speed"),
        })];
        foreach (Slider panak in panaks) panak.Thing.Get<RigidBody>()!.IsKinematic = true;
        ahead = Mathx.Direction(Spot(UserPlaces).Yaw);
        halo = GroundMarks.Halo(Object, default, 7, GroundPictures.Sun);
        sparkles = new Sparkles(Object);
        base.Build();
    }

    protected override void Place(bool first)
    {
        StopSequences();
        if (first) wasMega = false;
        (fold, hasBurst, isMega) = (1, false, false);
        base.Place(first);
        if (ChallengeType != LevelChallengeType.Score) ResetTargets();
        foreach ((Slider panak, LevelPlace place) in panaks.Zip(Spots("panaks")))
        {
            panak.Up = Kicks % 2 == 1;
            panak.Thing.LocalPosition = (place.At + Moved) with { Z = Random.Range(panak.From + 2, panak.To - 2) };
        }
        Glow = Targets[Random.Range(0, wasMega ? Targets.Length : Math.Min(FirstGlows, Targets.Length))];
        foreach (Target box in Targets) Toys.Recolour(box.Object, box == Glow ? "glow-box" : "box");
    }

    protected override void ResetTargets()
    {
        LevelPlace[] places = Spots("boxes");
        for (int i = 0; i < Targets.Length; i++)
        {
            Targets[i].Body.IsKinematic = false;
            Targets[i].SetDefaultPos(places[i].At + Moved, places[i].Yaw);
        }
    }

    protected override void Tick(float dt)
    {
        foreach (Slider panak in panaks) panak.Move(dt);
        base.Tick(dt);
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        GlowUpdate();
    }

    private void GlowUpdate()
    {
        hurry = isMega ? hurry + Time.DeltaTime * 4 : 0;
        float beat = 0.5f + 0.5f * MathF.Sin((float)Time.Now * 8 * (1 + hurry));
        halo.Visible = !hasBurst || isMega;
        halo.Object.Position = Glow.Object.Position + new Vector3(0, 0.85f, 0) - ahead * 1.2f;
        halo.Colour = GroundPictures.Sun.Mix(ZoneMark.Danger, Mathx.Clamp01(hurry / 4)).Fade(0.35f + 0.45f * beat);
        halo.Size = new Vector2(6 + beat * (1 + hurry));
    }

    protected override void Fly()
    {
        if (!isMega) base.Fly();
    }

    /// <summary>This level only makes sense with points or a clock.</summary>
    protected override void Judge()
    {
        if (ChallengeType is LevelChallengeType.Time or LevelChallengeType.Score) base.Judge();
        else Fail(Why.Rest);
    }

    // ---------------------------------------------------------------- explosions

    /// <summary>Tells the level when something hits this box.</summary>
    private sealed class Touch : Component
    {
        public required BoxShootCareer Level { get; init; }

        protected override void OnCollision(in Collision collision)
        {
            if (collision.Other.Object == Level.Ball.Object) Level.HitBy(Object, collision.ApproachSpeed);
        }
    }

    private void HitBy(SceneObject box, float speed)
    {
        if (BlockAll || !Kick.HasLeft || hasBurst) return;
        hasBurst = true;
        if (box == Glow.Object) Run(MegaExplosion(speed));
        else Explode(Ball.Position, Reach, speed * Force);
    }

    private IEnumerator<Wait> MegaExplosion(float speed)
    {
        (isMega, wasMega) = (true, true);
        Glow.Body.IsKinematic = true;
        yield return Wait.Seconds(MegaTime);
        Marvel(Glow.Object.Position);
        foreach (Target box in Targets) box.ForceUpdateCounter(); // even one that lands where it stood
        Glow.Body.IsKinematic = false;
        Explode(Glow.Object.Position - ahead, MegaReach, speed * MegaForce);
        isMega = false;
    }

    private void Explode(Vector3 centre, float reach, float strength)
    {
        sparkles.Burst(centre, 4, 90);
        AudioManager.Instance?.Play(Cues.Burst, 1, centre);
        int count = World.Physics.Overlap(centre, reach, 1 << Layers.Obstacle, near);
        Vector3 below = centre - new Vector3(0, Upwards, 0);
        for (int i = 0; i < count; i++)
        {
            if (near[i].Get<RigidBody>() is not { } body) continue;
            Vector3 middle = near[i].Object.Position + new Vector3(0, 0.85f, 0);
            float weaker = 1 - MathF.Min(Vector3.Distance(centre, middle) / reach, 1);
            Vector3 off = new(Random.Range(-0.4f, 0.4f), 0.3f, Random.Range(-0.4f, 0.4f));
            body.Push((middle - below).Normalized() * (strength * weaker), middle + off);
        }
    }
}
