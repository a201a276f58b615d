using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>Banners in club colours that supporters have hung over the rails in front of their stands.</summary>
internal static class ClubBanners
{
    private const int Kinds = 6;
    private const float Long = 7.6f; // length of a banner
    private const float High = 1.45f; // its height
    private const float Top = 2.78f; // height of its upper edge above the ground
    private const float BeforeRail = 0.06f;

    /// <summary>The texture holds shares: red for the club's colour, green for white, or for black if the club's colour is light.</summary>
    private static readonly Surface Cloth = new("banners", "uniform vec4 _LeftColour, _RightColour, _Light;", """
        own = mix(_RightColour, _LeftColour, step(place.x, 0.0));
        own.a = dot(own.rgb, vec3(0.3, 0.6, 0.1)) > 0.6 ? 0.1 : 0.94;
        shade = vec4(_Light.rgb * 0.76, 1.0); // darker than the players in front
        """, """
        vec4 t = texture(picture, uv);
        result = vec4(shade.rgb * (own.rgb * t.r + own.a * t.g), 1.0);
        """);

    public static IEnumerable<MeshRenderer> Hang(SceneObject parent, CrowdLook crowd)
    {
        var material = new Material(Cloth) { Texture = new Texture("Stadium/banners"), TwoSided = true, Values = crowd.Values };
        var random = new RandomSource(11);
        int hung = 0;
        const float X = Stands.HalfX - BeforeRail, Z = Stands.HalfZ - BeforeRail;
        // The middle of the far side belongs to the tunnel and the benches.
        yield return Row([-68, -56.5f, -44, -33.5f, 33, 45.5f, 56, 67], at => new(at, 0, Z), Vector3.UnitX, null);
        yield return Row([-60, -41, -22, 0, 19, 43, 62], at => new(at, 0, -Z), -Vector3.UnitX, Stands.NearFront);
        for (int end = -1; end <= 1; end += 2)
            yield return Row([-44, -33.5f, -22, -12, 1, 11.5f, 24, 34, 45], at => new(end * X, 0, at), new(0, 0, -end), Stands.EndFront(end));

        MeshRenderer Row(float[] places, Func<float, Vector3> at, Vector3 right, Vector4? front)
        {
            var cloths = new MeshBuilder();
            foreach (float place in places)
            {
                Vector3 middle = at(place), half = right * (Long / 2 * random.Range(0.8f, 1));
                int kind = hung++ % Kinds;
                float top = (kind + 0.03f) / Kinds, bottom = (kind + 0.97f) / Kinds;
                Vector3 high = new(0, Top, 0), low = new(0, Top - High, 0);
                cloths.Quad(middle - half + low, middle - half + high, middle + half + high, middle + half + low,
                    new(0, bottom), new(0, top), new(1, top), new(1, bottom));
            }
            return parent.AddChild("banners").Add(new MeshRenderer(cloths.Build(), material) { Front = front });
        }
    }
}
