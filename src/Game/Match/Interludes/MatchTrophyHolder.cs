/*
 * Builds a stand out of stacked rings once, in Awake, and keeps it inactive until Place shows it
 * at a position. SetTrophy then hangs a model on the stand, so that it moves and disappears with
 * it, whereas SetBall only lays the match ball at the stand's current position. Clear destroys the
 * model and hides the stand, which can be placed again.
 */
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Match.Interludes;

/// <summary>The stand beside the entrance of the teams. It holds the cup before a final, and otherwise the ball.</summary>
public sealed class MatchTrophyHolder : Component
{
    /// <summary>The place on its top.</summary>
    private static readonly Vector3 Top = new(0, 2.2f, 0);
    private SceneObject? trophy;

    private static readonly Colour Blue = Colour.Hex("#1B2F8F"), Dark = Colour.Hex("#0E1F66"), White = Colour.Hex("#E9EDF8");

    /// <summary>A slender column on a wide foot, from bottom to top.</summary>
    private static readonly (float, float, float, float, Colour)[] Shape =
    [
        (1, 0, 1, 0.14f, Dark), (1, 0.14f, 0.6f, 0.26f, Blue), (0.5f, 0.26f, 0.5f, 0.36f, GroundPictures.Sun),
        (0.46f, 0.36f, 0.36f, 1.2f, White), (0.36f, 1.2f, 0.4f, 1.66f, White), (0.46f, 1.66f, 0.46f, 1.76f, GroundPictures.Sun),
        (0.46f, 1.76f, 0.84f, 2.04f, Blue), (0.9f, 2.04f, 0.9f, Top.Y, GroundPictures.Sun), (0.9f, Top.Y, 0.74f, Top.Y, GroundPictures.Sun),
        (0.74f, Top.Y, 0, Top.Y, White),
    ];

    protected override void Awake()
    {
        var stand = new MeshBuilder();
        foreach ((float radius, float height, float radiusAbove, float heightAbove, Colour colour) in Shape)
        {
            stand.Colour = colour;
            Ring(stand, radius, height, radiusAbove, heightAbove);
        }
        Object.Add(new MeshRenderer(stand.Build(), new Material("plain")));
        Object.Lay("shadow", GroundPictures.Shadow, 4, Colour.White, GroundPictures.GroundHeight).Visible = true;
        Object.SetActive(false);
    }

    /// <summary>
    /// Adds one band of the surface with corners of its own, so neighbouring bands share no normals
    /// and their edges stay sharp.
    /// </summary>
    private static void Ring(MeshBuilder mesh, float radius, float height, float radiusAbove, float heightAbove)
    {
        const int sides = 24;
        // The 25th pair of corners repeats the first direction at 360 degrees and closes the band
        // with its 24th quad.
        for (int i = 0, last = -1; i <= sides; i++)
        {
            Vector3 way = Mathx.Direction(i * 360f / sides);
            // Perpendicular to the slope: an upright wall gets a level normal, and the flat top,
            // from 0.74 to 0 at one height, gets one straight up.
            Vector3 normal = (way * (heightAbove - height) + Vector3.UnitY * (radius - radiusAbove)).Normalized();
            int low = mesh.Corner(way * radius + Vector3.UnitY * height, normal, default);
            int high = mesh.Corner(way * radiusAbove + Vector3.UnitY * heightAbove, normal, default);
            if (last >= 0)
            {
                // Corners are added low then high, so last + 1 is the previous high one.
                mesh.Triangle(last, high, last + 1);
                mesh.Triangle(last, low, high);
            }
            last = low;
        }
    }

    public void Place(Vector3 position)
    {
        Object.SetActive(true);
        Object.Position = position;
    }

    /// <summary>
    /// The stand owns the model from here on, because Clear destroys it.
    /// </summary>
    public void SetTrophy(SceneObject model, Vector3 localPosition)
    {
        trophy = model;
        model.SetParent(Object, keepWorldPlace: false);
        (model.LocalPosition, model.LocalRotation) = (Top + localPosition, Quaternion.Identity);
    }

    /// <summary>
    /// Needs Place first, since the ball isn't attached and won't follow later moves; null does
    /// nothing.
    /// </summary>
    public void SetBall(Ball? ball) => ball?.LieAt(Object.Position + Top + new Vector3(0, PitchMeasures.BallRadius, 0));

    public void Clear()
    {
        trophy?.Destroy();
        trophy = null;
        Object.SetActive(false);
    }
}
