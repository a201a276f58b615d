using Corvane.Engine.Graphics;
using static Corvane.Dravolin.Pitch.PitchMeasures;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// Everybody and everything beside the pitch on match day: benches and coaches, ball boys, stewards, photographers, cameras, bags. People are flat
/// pictures that face the camera.
/// </summary>
internal sealed class Touchline : Component
{
    /// <summary>A picture of a person, in world units.</summary>
    /// <param name="High">Height of the whole picture. Its width is 60 % of that.</param>
    /// <param name="Feet">Height of the feet above its lower edge.</param>
    private sealed record Extra(string Name, float High, float Feet)
    {
        public Material Look { get; init; } = new("unlit") { Texture = PictureOf(Name), Blend = Blend.Alpha };
        /// <summary>PERF: people on the benches are behind all others and side by side, so the same pictures can be drawn in one go.</summary>
        public int Order { get; init; } = -5;
        /// <summary>How he looks after a goal by his team.</summary>
        public Extra? Joyful { get; init; }
    }

    private static Texture PictureOf(string name) => new("Posters/aside/" + name);

    /// <summary>
    /// Green in the picture becomes the shirt colour of the team that owns the bench.
    /// </summary>
    private static readonly Surface InClubColours = new("substitutes", "uniform vec4 _LeftBench, _RightBench;",
        "own = place.x < 0.0 ? _LeftBench : _RightBench;", """
        vec4 t = texture(picture, uv);
        float shirt = max(t.g - max(t.r, t.b), 0.0);
        result = vec4((t.rgb - vec3(0.0, shirt, 0.0) + own.rgb * shirt) * shade.rgb, t.a * shade.a);
        """);

    private sealed record Person(SpriteRenderer Picture, Vector3 Feet, Extra Calm, bool IsLeft)
    {
        /// <summary>0 in his seat, 1 on his feet.</summary>
        public float Up { get; set; }
    }

    // As large as players are drawn.
    private static Extra Stands(string name) => new(name, 3.84f * Stature, 0.26f * Stature);
    private static Extra Sits(string name) => new(name, 2.82f * Stature, 0.1f * Stature);
    private static Extra Kneels(string name, float feet) => new(name, 3.5f * Stature, feet * Stature);
    private static Extra Jumps(string name) => new(name, 4.42f * Stature, 0.29f * Stature);

    // Distances along the pitch are counted from its middle.
    private const float Zone = HalfWidth + 6.2f; // where coaches stand, with room for players who run over the line
    private const float Waiting = HalfWidth + 5.1f; // where others wait
    public const float Bench = 18; // middle of a bench
    public const float HalfBench = 9;
    public const float BenchFront = HalfWidth + 8.2f;
    /// <summary>Where the far boards begin.</summary>
    public const float Board = Bench + HalfBench + 0.6f;
    private const float Word = (HalfLength + BoardDistance - 0.3f - Board) / 6; // length of a word on them
    private const float Platform = 0.4f; // height of the floor below a bench
    private const float Seat = 1.75f * Stature; // width of a seat
    private const float Roof = 4.85f; // height of the roof above a bench
    private const float PhotographersX = HalfLength + 6.3f;
    private const int Seats = 7;
    private const float FirstSeat = HalfBench - (Seats - 1) * Seat / 2;

    private readonly List<Person> people = [];
    private Vector4 shown = Vector4.One;

    public required StadiumLook Look { get; init; }
    public required CrowdLook Crowd { get; init; }

    protected override void Awake()
    {
        Benches();
        Things();
        People();
    }

    private void Benches()
    {
        var things = new MeshBuilder();
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            float x = side * Bench;
            things.Colour = Look.Trim;
            things.Box(new(x - HalfBench, 0, BenchFront), new(x + HalfBench, Platform, BenchFront + 2.5f));
            things.Colour = Look.Walls.Mix(Colour.White, 0.42f); // glass, with light behind it
            things.Box(new(x - HalfBench, Platform, BenchFront + 2.1f), new(x + HalfBench, Roof, BenchFront + 2.5f));
            things.Colour = Look.Trim;
            things.Box(new(x - HalfBench, Roof, BenchFront + 1.1f), new(x + HalfBench, Roof + 0.25f, BenchFront + 2.5f));
            // The roof rests on these walls.
            for (int end = -1; end <= 1; end += 2)
            {
                float wall = x + end * (HalfBench - 0.09f);
                things.Colour = Look.Walls.Mix(Colour.White, 0.34f);
                things.Box(new(wall - 0.09f, Platform, BenchFront + 1.2f), new(wall + 0.09f, Roof, BenchFront + 2.5f));
            }
            // One long back for everybody: separate high ones would look like doorways.
            float from = x - HalfBench + 0.18f, to = x + HalfBench - 0.18f;
            // A light board over a dark gap. In one colour the bench would be invisible, and people would seem to sit in the air.
            things.Colour = Look.Walls.Mix(Colour.Black, 0.35f);
            things.Box(new(from, Platform, BenchFront + 1.5f), new(to, 1.3f, BenchFront + 1.9f));
            things.Colour = Look.Walls.Mix(Colour.White, 0.6f);
            things.Box(new(from, 1.3f, BenchFront + 0.9f), new(to, 1.52f, BenchFront + 1.9f));
            things.Colour = Look.Walls.Mix(Colour.White, 0.22f);
            things.Box(new(from, 1.5f, BenchFront + 1.8f), new(to, 2.7f, BenchFront + 2));
            things.Colour = Look.Trim;
            things.Box(new(from, 2.7f, BenchFront + 1.78f), new(to, 2.85f, BenchFront + 2.02f));
        }
        Put("benches", things);
    }

    private void Things()
    {
        var things = new MeshBuilder();
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            float x = side * (Bench - 7);
            Box("#2F6BFF", new(x, 0, Waiting + 1), new(1.3f, 0.9f, 0.8f)); // ice
            Box("#F2F5FF", new(x, 0.9f, Waiting + 1), new(1.36f, 0.18f, 0.86f));
            Box("#1B2238", new(x + side * 2.4f, 0, Waiting + 1.1f), new(1.7f, 0.6f, 0.7f)); // the doctor's bag
            Box("#FF4D5E", new(x + side * 2.4f, 0.2f, Waiting + 0.72f), new(0.35f, 0.2f, 0.06f));
            for (int i = 0; i < 5; i++)
                Box(i % 2 == 0 ? "#83FFF4" : "#FFFFFF", new(side * (Bench + 5) + i * 0.42f, 0, Waiting + 1.2f), new(0.2f, 0.5f, 0.2f));
            foreach (Vector2 film in Films(side)) Film(new(film.X, 0, film.Y));
            foreach (Vector2 boy in BallBoys(side)) Box("#E8ECF6", new(boy.X, 0, boy.Y + 0.4f), new(1.3f, 1.35f, 0.7f)); // his stool
        }
        Put("things", things);

        void Box(string colour, Vector3 foot, Vector3 size)
        {
            things.Colour = Colour.Hex(colour);
            var half = new Vector3(size.X / 2, 0, size.Z / 2);
            things.Box(foot - half, foot + half + new Vector3(0, size.Y, 0));
        }

        void Film(Vector3 foot)
        {
            things.Colour = Colour.Hex("#2A3046");
            Vector3 head = foot + new Vector3(0, 3.1f, 0);
            for (int i = 0; i < 3; i++) things.Bar(foot + Mathx.Direction(i * 120 + 30), head, 0.06f, 4);
            Box("#151A2A", head, new(0.8f, 0.85f, 1.6f));
            Box("#3E4763", head - new Vector3(0, -0.15f, 1.1f), new(0.55f, 0.55f, 0.75f));
        }
    }

    /// <summary>Positions of the television cameras.</summary>
    private static Vector2[] Films(int side) => [new(side * (Board + 2 * Word), Waiting + 0.4f), new(side * PhotographersX, 52)];

    private static Vector2[] BallBoys(int side) => [new(side * (Board + 3 * Word), Waiting), new(side * PhotographersX, side * 40)];

    private void Put(string name, MeshBuilder things) =>
        Object.AddChild(name).Add(new MeshRenderer(things.Build(), new Material("plain")));

    // ---------------------------------------------------------------- people

    private void People()
    {
        Extra coach = Stands("coach") with { Joyful = Jumps("coach-joy") }, assistant = Stands("assistant") with { Joyful = Jumps("assistant-joy") };
        Extra steward = Stands("steward"), cameraman = Stands("cameraman");
        Extra[] bench = [Substitute("bench-a", -8), Substitute("bench-b", -7), Substitute("bench-c", -6)];
        Extra boy = Sits("ball-boy");
        Extra[] photographers = [Kneels("photographer", 0.67f), Kneels("photographer-b", 0.56f), Kneels("photographer-c", 0.77f)];

        Add(coach, -Bench + 2, Zone);
        Add(assistant, Bench - 2, Zone + 0.6f);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            for (int i = 0; i < Seats; i++)
                if ((i * 7 + side) % 5 != 0)
                    Add(bench[(i + (side > 0 ? 1 : 0)) % 3], side * Bench - HalfBench + FirstSeat + i * Seat, BenchFront + 0.8f, Platform);
            // Between two words on the boards, and only a few: nobody should take them for players.
            Add(steward, side * (Board + Word), Waiting);
            Add(steward, side * (Board + 4 * Word), Waiting); // not next to the player who takes a corner
            // Not behind a scorer who runs towards the middle: there only he should be seen.
            float[] places = [28.6f, 32.6f, 34.9f, 40.6f, 42.9f];
            for (int i = 0; i < places.Length; i++)
                Add(photographers[i * 2 % 3], side * PhotographersX, -side * places[i], mirrored: side < 0);
            foreach (Vector2 film in Films(side)) Add(cameraman, film.X, film.Y + 0.9f);
            Add(steward, side * PhotographersX, side * 46);
            foreach (Vector2 place in BallBoys(side)) Add(boy, place.X, place.Y);
        }

        Extra Substitute(string name, int order) =>
            Dress(Sits(name)) with { Order = order, Joyful = Dress(Jumps(name + "-joy")) with { Order = order } };

        Extra Dress(Extra one) =>
            one with { Look = new Material(InClubColours) { Texture = PictureOf(one.Name), Blend = Blend.Alpha, Values = Crowd.Values } };
    }

    private void Add(Extra who, float x, float z, float above = 0, bool mirrored = false)
    {
        if (above == 0)
        {
            SceneObject ground = Object.AddChild("shadow", new Vector3(x, 0, z));
            ground.Lay("shadow", GroundPictures.Shadow, 2.2f * Stature, Colour.White, GroundPictures.GroundHeight).Visible = true;
        }
        var picture = Object.AddChild(who.Name).Add(new SpriteRenderer(who.Look, default) { FacesCamera = true, Order = who.Order });
        var person = new Person(picture, new Vector3(x, above, z), who, x < 0);
        people.Add(person);
        Show(person, 0, 0);
        if (mirrored) picture.Size *= new Vector2(-1, 1);
    }

    /// <param name="up">0 while he sits or stands calmly, 1 when he is up in front of his seat.</param>
    /// <param name="hop">How high he jumps.</param>
    private static void Show(Person one, float up, float hop)
    {
        const float rises = 0.9f * Stature; // how far he moves up between the two pictures
        const float steps = 1.5f; // how far he comes out from under the roof of his bench
        bool isUp = up > 0.5f, sits = one.Feet.Y > 0;
        Extra look = isUp ? one.Calm.Joyful! : one.Calm;
        one.Picture.Material = look.Look;
        one.Picture.Size = new Vector2(look.High * 0.6f, look.High);
        float ground = isUp ? 0 : one.Feet.Y, bent = isUp ? up - 1 : up;
        one.Picture.Object.LocalPosition = one.Feet with { Y = ground + look.High / 2 - look.Feet + hop }
            + (sits ? new Vector3(0, bent * rises, -up * steps) : default);
    }

    protected override void LateUpdate()
    {
        var underRoof = new Colour(0.62f, 0.66f, 0.80f);
        Rejoice();
        // They stand in the same light as the stands.
        Vector4 light = Crowd.Values["_Light"];
        if (light == shown) return;
        shown = light;
        Colour tone = new Colour(light.X, light.Y, light.Z).Mix(Colour.White, 0.35f);
        foreach (Person one in people)
        {
            Colour shade = one.Feet.Y > 0 ? underRoof : PitchLight.Shade.Mix(Colour.White, World.Stage.Light.At(one.Feet));
            one.Picture.Colour = new Colour(tone.R * shade.R, tone.G * shade.G, tone.B * shade.B);
        }
    }

    /// <summary>A bench jumps up together with its supporters, and sits down one by one.</summary>
    private void Rejoice()
    {
        // Tension alone only goes up to 0.75 and doesn't get anybody on his feet.
        const float joy = 1; // excitement at which people get up
        const float calmer = 0.25f; // they sit down again at up to this much less
        const float beat = 9; // rhythm of their jumps (radians a second)
        const float hop = 0.5f; // height
        const float perSecond = 3.5f; // share of the way up or down in a second
        Vector4 cheer = Crowd.Values["_Cheer"];
        for (int i = 0; i < people.Count; i++)
        {
            Person one = people[i];
            if (one.Calm.Joyful == null) continue;
            float share = one.IsLeft ? cheer.Z : cheer.Y, own = i * 0.618f % 1;
            bool wants = share > joy - (one.Up > 0 ? calmer * own : 0);
            if (!wants && one.Up == 0) continue;
            one.Up = Mathx.MoveTowards(one.Up, wants ? 1 : 0, perSecond * Time.DeltaTime);
            Show(one, one.Up, one.Up < 1 ? 0 : hop * MathF.Abs(MathF.Sin(cheer.X * beat / 2 + one.Feet.X * 2)));
        }
    }
}
