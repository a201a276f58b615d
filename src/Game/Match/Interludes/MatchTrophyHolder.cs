using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>The stand beside the entrance of the teams. It holds the cup before a final, and otherwise the ball.</summary>
public sealed class MatchTrophyHolder : Component
{
    /// <summary>The place on its top.</summary>
    private static readonly Vector3 Top = new(0, 2.2f, 0);
    private SceneObject? trophy;

    protected override void Awake()
    {
        var stand = new MeshBuilder { Colour = Colour.Hex("#0E1F66") };
        Slab(1, 0, 0.3f);
        Slab(0.62f, 0.3f, Top.Y - 0.2f);
        stand.Colour = GroundPictures.Sun;
        Slab(0.9f, Top.Y - 0.2f, Top.Y);
        Object.Add(new MeshRenderer(stand.Build(), new Material("plain")));
        Object.Lay("shadow", GroundPictures.Shadow, 4, Colour.White, GroundPictures.GroundHeight).Visible = true;
        Object.SetActive(false);

        void Slab(float half, float from, float to) => stand.Box(new Vector3(-half, from, -half), new Vector3(half, to, half));
    }

    public void Place(Vector3 position)
    {
        Object.SetActive(true);
        Object.Position = position;
    }

    public void SetTrophy(SceneObject model, Vector3 localPosition)
    {
        trophy = model;
        model.SetParent(Object, keepWorldPlace: false);
        (model.LocalPosition, model.LocalRotation) = (Top + localPosition, Quaternion.Identity);
    }

    public void SetBall(Ball? ball) => ball?.LieAt(Object.Position + Top + new Vector3(0, PitchMeasures.BallRadius, 0));

    public void Clear()
    {
        trophy?.Destroy();
        trophy = null;
        Object.SetActive(false);
    }
}
