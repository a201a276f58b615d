using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.MyTeam;

/// <summary>A slowly turning ball.</summary>
internal sealed class TurningBall : ModelView
{
    private const float DegreesPerSecond = 40;
    private static readonly Quaternion Leans = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, 0.4f);

    /// <param name="owner">The ball is removed together with this object.</param>
    public TurningBall(SceneObject owner) : base(owner.AddChild("ball").Add(BallPicture.Large())) => (Low, High) = (-1.06f, 1.06f);

    public RealCareerCosmeticDefinition Ball { set => Model.Material = BallPicture.LookOf(value.UseDefault ? null : value.Texture); }

    protected override void Draw(Brush brush)
    {
        float turn = (float)(Model.World.Time.UnscaledNow * DegreesPerSecond % 360) * MathF.PI / 180;
        Model.Object.Rotation = Leans * Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn);
        base.Draw(brush);
    }
}
