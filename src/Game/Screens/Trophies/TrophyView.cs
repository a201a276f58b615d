using Corvane.Dravolin.Pitch.Looks;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Trophies;

/// <summary>A trophy in 3D. It turns in the light, or stands in the dark.</summary>
internal sealed class TrophyView : ModelView
{
    private const float DarkLight = 0.16f;
    private const float LightUpTime = 0.45f; // seconds
    // Degrees.
    private const float FirstYaw = -25; // it starts slightly turned
    private const float Lingers = 24; // it shows front and back longer than its side, because some are as thin as a shield

    private double since = double.NaN, begun = double.NaN;

    /// <param name="owner">The trophy is removed together with this object.</param>
    public TrophyView(World world, TrophyDefinition trophy, SceneObject owner) : base(ModelOf(world, trophy, owner)) =>
        (Low, High) = (-0.06f, 2.12f);

    private static MeshRenderer ModelOf(World world, TrophyDefinition trophy, SceneObject owner)
    {
        SceneObject model = TrophyModel.Create(world, trophy.Mesh);
        model.SetParent(owner);
        // There are no models in headless play.
        MeshRenderer renderer = model.Get<MeshRenderer>()
            ?? model.Add(new MeshRenderer(new Mesh { Positions = [], Indices = [] }, new Material("plain")));
        renderer.Visible = false;
        return renderer;
    }

    /// <summary>Degrees per second.</summary>
    public float Speed { get; init; } = 24;
    /// <summary>Degrees by which it is ahead of the others.</summary>
    public float Ahead { get; init; }
    public bool IsLit { get; set; } = true;

    /// <summary>Switches on the light above it.</summary>
    public void LightUp()
    {
        IsLit = true;
        since = Now;
    }

    protected override void Draw(Brush brush)
    {
        float light = !IsLit ? 0 : double.IsNaN(since) ? 1 : Math.Clamp((float)(Now - since) / LightUpTime, 0, 1);
        Tint = Colour.White.Mix(Colour.Black, (1 - light) * (1 - DarkLight));
        if (double.IsNaN(begun)) begun = Now;
        float turned = FirstYaw + Ahead + (float)((Now - begun) * Speed % 360);
        Model.Object.Rotation = Mathx.Turn(IsLit ? turned - Lingers * MathF.Sin(2 * turned * Mathx.Deg2Rad) : 0);
        base.Draw(brush);
    }
}
