using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;
using Corvane.Engine.Particles;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>Water and snow kicked up by boots and ball.</summary>
internal sealed class Spray : Component
{
    private const float Ankle = 0.5f; // an ankle closer to the grass than this belongs to a foot on the ground
    private const float Slow = 7; // units a second: slower players kick nothing up
    // Drops for each unit of the way. The ball touches the ground all the time.
    private const float UnderBoot = 3.2f;
    private const float UnderBall = 2.8f;
    private const float Kick = 14; // a ball that is suddenly this much faster was kicked
    private const int AtKick = 14; // drops at a kick

    // Separate, because decoration must not change a match.
    private readonly RandomSource random = new(77);
    private ParticleSystem? water, snow;
    private float ballSpeed;

    public WeatherType Ground { get; set; }

    protected override void LateUpdate()
    {
        if (Ground is not (WeatherType.Rain or WeatherType.Snow) || Time.DeltaTime <= 0) return;
        ParticleSystem drops = Ground == WeatherType.Snow ? snow ??= MakeSnow() : water ??= MakeWater();
        IReadOnlyList<Renderer> all = World.Stage.Renderers;
        for (int i = 0; i < all.Count; i++)
        {
            if (all[i] is not FigureRenderer { Visible: true, Pose: { } pose } body || body.Object.Get<SoccerPlayer>() is not { } man) continue;
            float speed = man.Controller.RealAvgSpeed;
            if (speed < Slow) continue;
            foreach (Bone foot in (ReadOnlySpan<Bone>)[Bone.FootL, Bone.FootR])
            {
                if (body.Object.ToWorld(pose.Joint(foot)) is not { Y: < Ankle } place) continue;
                Throw(drops, place, man.Object.Forward * speed, speed * UnderBoot * Time.DeltaTime);
            }
        }
        if (Ball.Instance is not { } ball) return;
        float now = ball.Speed;
        float many = now - ballSpeed > Kick ? AtKick : now > Slow ? now * UnderBall * Time.DeltaTime : 0;
        if (ball.Position.Y < 1 && ball.Get<SeenBall>() is not { IsHidden: true }) Throw(drops, ball.Position, ball.Movement.Body.Velocity, many);
        ballSpeed = now;
    }

    /// <param name="count">A fraction is the chance of one more drop.</param>
    private void Throw(ParticleSystem drops, Vector3 place, Vector3 along, float count)
    {
        for (count += random.Value; count >= 1; count--)
        {
            var aside = new Vector3(random.Range(-2.2f, 2.2f), random.Range(2.5f, 6.5f), random.Range(-2.2f, 2.2f));
            drops.Emit(place with { Y = 0.1f }, aside + along.Flat() * 0.25f, random.Range(drops.Size.From, drops.Size.To));
        }
    }

    private ParticleSystem MakeWater() => Make(new ParticleSystem(Weather.Falling("#EEF6FFE0"), 260)
    {
        Life = (0.3f, 0.55f), Size = (0.08f, 0.19f), Gravity = new Vector3(0, -22, 0), Stretch = 0.02f,
    });

    private ParticleSystem MakeSnow() => Make(new ParticleSystem(Weather.Falling("#FFFFFFE0"), 200)
    {
        Life = (0.3f, 0.6f), Size = (0.1f, 0.24f), Growth = 1.5f, Gravity = new Vector3(0, -14, 0), Drag = 1.5f,
    });

    private ParticleSystem Make(ParticleSystem system)
    {
        (system.Order, system.IsRound) = (20, true);
        return Object.Add(system);
    }
}
