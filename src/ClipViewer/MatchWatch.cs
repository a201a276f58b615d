using System.Numerics;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Foundation;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Players;
using Corvane.Dravolin.Pitch.Teams;
using Corvane.Engine.Animation;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using SkiaSharp;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>
/// Watches all twenty-two bodies of real matches, frame by frame, for what eyes call wrong: soles and hips that slide, men who run or turn
/// faster than men, joints that jump, feet and hands that miss the ball. Says when and who, so that the game can take a picture of it
/// (--seed, --close-up, --shot).
/// </summary>
internal sealed class MatchWatch : IDisposable
{
    private const float Step = 1 / 60f, Low = 0.055f, Lying = 0.5f, Dizzy = 90, Hurries = 5, Snap = 28, Deep = 0.06f;
    /// <summary>So long an eye needs to see a turn: 0.2 s.</summary>
    private const int TurnFrames = 12;

    private static readonly Bone[] Watched = [Bone.Pelvis, Bone.Head, Bone.HandL, Bone.HandR, Bone.FootL, Bone.FootR, Bone.ShinL, Bone.ShinR];

    private static readonly Bone[] Touching =
        [Bone.ToeL, Bone.ToeR, Bone.FootL, Bone.FootR, Bone.FingersL, Bone.FingersR, Bone.Chest, Bone.Head];

    private static readonly (Bone From, Bone To)[] Limbs =
    [
        (Bone.Neck, Bone.Head), (Bone.Pelvis, Bone.Chest), (Bone.UpperArmL, Bone.ForearmL), (Bone.UpperArmR, Bone.ForearmR),
        (Bone.ForearmL, Bone.HandL), (Bone.ForearmR, Bone.HandR), (Bone.ThighL, Bone.ShinL), (Bone.ThighR, Bone.ShinR),
        (Bone.ShinL, Bone.FootL), (Bone.ShinR, Bone.FootR),
    ];

    private sealed class Man(BallOwner player, Animator animator, string name)
    {
        public readonly BallOwner Player = player;
        public readonly Animator Animator = animator;
        public readonly string Name = name;
        public readonly Vector3[] Before = new Vector3[Watched.Length], Way = new Vector3[Watched.Length];
        public readonly Vector3[] Toe = new Vector3[2], Heel = new Vector3[2];
        public Vector3 Place, Hips;
        public string State = "", From = "";
        public int Known;
        public double Since;
        /// <summary>Degrees that the hips have turned in each of the last frames.</summary>
        public readonly float[] Turns = new float[TurnFrames];
        public readonly Vector3[] Limbs = new Vector3[MatchWatch.Limbs.Length];
    }

    /// <summary>How often something was seen, how bad on average and when it was worst.</summary>
    private sealed class Finding
    {
        public int Count;
        public double Sum;
        public readonly List<(float HowBad, double Time, string Who)> Worst = [];

        public void Add(float value, double time, string who)
        {
            Count++;
            Sum += value;
            int same = Worst.FindIndex(w => w.Who == who && Math.Abs(w.Time - time) < 0.5);
            if (same >= 0)
            {
                if (Worst[same].HowBad >= value) return;
                Worst.RemoveAt(same);
            }
            Worst.Add((value, time, who));
            if (Worst.Count > 64) Trim();
        }

        public void Trim()
        {
            Worst.Sort((a, b) => b.HowBad.CompareTo(a.HowBad));
            if (Worst.Count > 4) Worst.RemoveRange(4, Worst.Count - 4);
        }
    }

    private static readonly SortedDictionary<string, Finding>
        Slides = [], Glides = [], Paces = [], Spins = [], Jumps = [], Snaps = [], Sunk = [],
        Contacts = [], Behind = [], Through = [], Floats = [], Bodies = [], Heads = [], Seen = [];

    private readonly Dictionary<int, string> names = [];
    private readonly List<Man> men = [];
    private readonly World world;
    private Ball? ball;
    private BallOwner? owner;
    private Vector3 ballBefore, ballFlight;

    private readonly string match;
    /// <summary>What the player of this match keeps; it goes with him.</summary>
    private readonly DirectoryInfo progress = Directory.CreateTempSubdirectory("dravolin-");

    /// <summary>Who did what and when, to take pictures of any of it.</summary>
    public bool ListsActions { get; init; }

    /// <summary>Only how men crowd each other is measured, from the first whistle to the last.</summary>
    public Crowding? Crowding { get; init; }

    /// <summary>Only this is measured, in every frame that is seen.</summary>
    public Action<Game, double, float>? Measure { get; init; }

    /// <summary>Only what plays the ball is measured.</summary>
    public Touches? Touches { get; init; }

    /// <param name="user">A style of play, for a match with a pretended user.</param>
    public MatchWatch(ulong seed, float patience, string? user = null)
    {
        match = $"{seed}:";
        world = new World(seed, new HeadlessPlatform { DataFolder = progress.FullName }, Stage.Content);
        world.Input.ScreenSize = new Vector2(1280, 720);
        GameScenes.Register(world);
        world.Create<MatchObserver>("observer");
        Begin();
        if (user != null) world.KeepAcrossScenes(world.Create("bot").Add(Bot.OfStyle(user)).Object);
        world.KeepAcrossScenes(world.Create("spectator").Add(new Spectator { Patience = patience, PlayAnother = Begin }).Object);

        void Begin()
        {
            GameScenes.SetupQuickMatch(world, 3, 12, 1, cpuVsCpu: user == null);
            world.Scenes.Load(Core.SceneMain);
        }
    }

    public void Dispose()
    {
        try
        {
            progress.Delete(recursive: true);
        }
        catch (IOException) { } // the game still writes there; the system clears it away some day
    }

    public void Run(float seconds)
    {
        while (world.Time.UnscaledNow < seconds)
        {
            world.Step(Step);
            if (Game.Instance is not { IsReady: true } game) continue;
            if (men.Count == 0) Meet(game);
            if (game.IsOver && !game.IsPlaying) return;
            if (game.Screens.Transition.IsAnimating)
            {
                foreach (Man man in men) man.Known = 0; // nobody sees them take their places
                continue;
            }
            if (Measure != null)
            {
                Measure(game, world.Time.UnscaledNow, Step);
                continue;
            }
            if (Crowding != null)
            {
                foreach (Man man in men) man.Animator.Body.Joint(Bone.Pelvis);
                Crowding.Watch(game, [.. men.Select(m => ((SoccerPlayer)m.Player, m.Animator, m.Name))], world.Time.UnscaledNow, Step);
                continue;
            }
            if (Touches != null)
            {
                foreach (Man man in men) man.Animator.Body.Joint(Bone.Pelvis);
                Touches.Watch(game, [.. men.Select(m => ((SoccerPlayer)m.Player, m.Animator, m.Name, StateOf(m.Animator)))],
                    world.Time.UnscaledNow, world.Time.DeltaTime);
                continue;
            }
            foreach (Man man in men) Watch(man);
            WatchBall();
            if (game.IsPlaying) WatchDuels();
        }
    }

    public static void Tell()
    {
        Print("SLIDING SOLES (cm/s while on the grass)", Slides);
        Print("GLIDING ON THE GROUND (cm/s of the hips)", Glides);
        Print("FASTEST (m/s)", Paces);
        Print("TURNING (degrees in 0.2 s)", Spins);
        Print("JUMPING JOINTS (change of speed in one frame, m/s)", Jumps);
        Print("SNAPPING LIMBS (degrees in one frame)", Snaps);
        Print("UNDER THE GRASS (cm)", Sunk);
        Print("BALL TO BODY (cm to its surface)", Contacts);
        Print("BALL COMES FROM BEHIND HIM (degrees off his front)", Behind);
        Print("BALL IN A BODY (cm)", Through);
        Print("LOWEST JOINT OVER THE GRASS (cm)", Floats);
        Print("BODIES IN EACH OTHER (cm)", Bodies);
        Print("ARMS IN THEIR OWN HEAD (cm)", Heads);
        Print("STATES (seconds)", Seen);
    }

    // ---------------------------------------------------------------- pictures

    private readonly Painter painter = new();
    private readonly Vector4[] bones = new Vector4[Skeleton.Count * 3];
    private readonly Dictionary<string, Dress> dresses = [];

    /// <summary>Pictures are taken from the side from which the match is filmed.</summary>
    public bool IsTelevision { get; init; }

    /// <summary>Plays on to this moment.</summary>
    public void RunTo(double time)
    {
        while (world.Time.UnscaledNow < time - Step / 2)
        {
            world.Step(Step);
            if (Game.Instance is not { IsReady: true } game) continue;
            if (men.Count == 0) Meet(game);
            foreach (Man man in men) man.Animator.Body.Joint(Bone.Pelvis); // what one sees depends on what was seen before
        }
    }

    /// <summary>Everybody around one man, and the ball. "away9"; "ball": around whoever is nearest to it.</summary>
    /// <param name="view">Degrees: 180 from the near side of the pitch, 90 from its right end.</param>
    public SKBitmap Draw(string who, int width, int height, float view, float pitch, float zoom)
    {
        Man man = who == "ball" ? men.MinBy(m => Vector3.DistanceSquared(m.Player.Position, ball!.Position))!
            : men.Find(m => m.Name == match + who) ?? throw new ArgumentException($"nobody is called {who}");
        if (IsTelevision)
        {
            Vector3 into = Game.Instance!.Camera.Object.Forward;
            (view, pitch) = (Mathx.YawOf(into) - 180, MathF.Asin(-into.Y) * Mathx.Rad2Deg);
        }
        painter.Begin(width, height,
            (who == "ball" ? ball!.Position : man.Animator.Object.Position).Flat() + new Vector3(0, 1.6f, 0), view, pitch, zoom);
        painter.Lawn();
        Man[] near = [.. men.Where(m => Vector3.DistanceSquared(m.Animator.Object.Position, man.Animator.Object.Position) < 60)];
        foreach (Man other in near)
            foreach (Bone bone in (ReadOnlySpan<Bone>)[Bone.ToeL, Bone.ToeR, Bone.Pelvis]) painter.Shadow(Joint(other, bone), 0.24f);
        painter.Shadow(ball!.Position, Stage.BallRadius);
        foreach (Man other in near)
        {
            bool keeper = other.Player.Type == FieldObjectType.Goalkeeper;
            string kit = keeper ? "goalie1" : other.Name.Contains("home", StringComparison.Ordinal) ? "3-home" : "12-away";
            if (!dresses.TryGetValue(kit, out Dress? dress)) dresses[kit] = dress = new Dress(world.Content, keeper, kit);
            other.Animator.Body.Palette(bones);
            painter.Body(dress, bones, other.Animator.Object.Matrix);
        }
        painter.Ball(ball.Position, Stage.BallRadius);
        return painter.End();
    }

    private void Meet(Game game)
    {
        foreach ((Team team, string side) in ((Team, string)[])[(game.TeamA, "home"), (game.TeamB, "away")])
            for (int i = 0; i < 11; i++)
            {
                SoccerPlayer player = team.Players[i]!;
                Animator animator = player.Object.Get<Animator>()!;
                men.Add(new Man(player, animator, match + side + i));
                foreach (AnimationState state in animator.Graph.Layers.SelectMany(l => l.States)) names[state.Id] = state.Name;
            }
        ball = game.Ball;
    }

    private string StateOf(Animator animator)
    {
        for (int layer = 3; layer >= 0; layer--)
        {
            int id = animator.NextState(layer) is var next and not 0 ? next : animator.CurrentState(layer);
            if (id != 0 && names[id] is not "None" and var name) return name;
        }
        return "?";
    }

    private static Vector3 Joint(Man man, Bone bone) => man.Animator.Object.ToWorld(man.Animator.Body.Joint(bone));

    private void Watch(Man man)
    {
        double now = world.Time.UnscaledNow;
        string state = StateOf(man.Animator);
        if (state != man.State)
        {
            if (ListsActions) Console.WriteLine($"{now:0.00} {man.Name} {state}");
            if (man.State.Length > 0) Note(Seen, man.State, (float)(now - man.Since), man.Since, man.Name);
            (man.From, man.State, man.Since) = (man.State, state, now);
        }
        float dt = world.Time.DeltaTime;
        Vector3 place = man.Animator.Object.Position;
        if (dt < Step / 2 || Vector3.Distance(place, man.Place) > 1) man.Known = 0; // slow motion is not judged
        string what = now - man.Since < 0.25 ? $"{man.From} -> {man.State}" : man.State;

        for (int side = 0; side < 2; side++)
        {
            Vector3 toe = Joint(man, side == 0 ? Bone.ToeL : Bone.ToeR), heel = Joint(man, side == 0 ? Bone.FootL : Bone.FootR);
            if (man.Known > 0 && toe.Y < Low && man.Toe[side].Y < Low)
            {
                float slid = MathF.Min((toe - man.Toe[side]).Flat().Length(), (heel - man.Heel[side]).Flat().Length());
                Note(Slides, man.State, slid / Skeleton.UnitsPerMetre * 100 / dt, now, man.Name);
            }
            (man.Toe[side], man.Heel[side]) = (toe, heel);
        }
        Vector3 hips = (Joint(man, Bone.ThighL) - Joint(man, Bone.ThighR)).Flat();
        WatchPace(man, hips, what, place, now, dt);
        man.Hips = hips;
        for (int i = 0; i < Watched.Length; i++)
        {
            Vector3 joint = Joint(man, Watched[i]), moved = joint - man.Before[i];
            float jump = (moved - man.Way[i]).Length() / Skeleton.UnitsPerMetre / Math.Max(dt, 0.001f);
            if (i == 0 && man.Known > 0 && joint.Y < Lying)
                Note(Glides, man.State, moved.Flat().Length() / Skeleton.UnitsPerMetre * 100 / dt, now, man.Name);
            if (Deep - joint.Y is > 0 and var deep) Note(Sunk, $"{man.State}: {Watched[i]}", deep / Skeleton.UnitsPerMetre * 100, now, man.Name);
            if (man.Known > 2 && jump > 7) Note(Jumps, $"{what}: {Watched[i]}", jump, now, man.Name);
            (man.Before[i], man.Way[i]) = (joint, moved);
        }
        float lowest = MathF.Min(MathF.Min(Joint(man, Bone.ToeL).Y, Joint(man, Bone.ToeR).Y),
            MathF.Min(Joint(man, Bone.Pelvis).Y, Joint(man, Bone.ShinL).Y));
        if (man.Known > 0 && lowest > 0.5f) Note(Floats, man.State, lowest / Skeleton.UnitsPerMetre * 100, now, man.Name);
        man.Known++;
        man.Place = place;
    }

    private void WatchPace(Man man, Vector3 hips, string what, Vector3 place, double now, float dt)
    {
        if (man.Known == 0) Array.Clear(man.Turns);
        else
        {
            float pace = (place - man.Place).Flat().Length() / Skeleton.UnitsPerMetre / Math.Max(dt, 0.001f);
            if (pace > Hurries) Note(Paces, man.State, pace, now, man.Name);
            man.Turns[man.Known % TurnFrames] = hips.Length() > 0.2f ? Mathx.DeltaAngle(Mathx.YawOf(man.Hips), Mathx.YawOf(hips)) : 0;
            if (MathF.Abs(man.Turns.Sum()) is > Dizzy and var turned) Note(Spins, what, turned, now, man.Name);
        }
        for (int i = 0; i < Limbs.Length; i++)
        {
            Vector3 limb = Joint(man, Limbs[i].To) - Joint(man, Limbs[i].From);
            if (man.Known > 1 && Mathx.Angle(limb, man.Limbs[i]) is > Snap and var turned)
                Note(Snaps, $"{what}: {Limbs[i].To}", turned, now, man.Name);
            man.Limbs[i] = limb;
        }
    }

    private void WatchBall()
    {
        BallOwner? now = ball!.Owner;
        if (now != owner)
        {
            if (owner is { } kicker && now is null) Touch(kicker, "leaves");
            else if (now is { } taker) Touch(taker, ball.Position.Y > 1.2f ? "taken high" : "taken");
        }
        Vector3 flight = ball.Position - ballBefore;
        if (now is not null && owner is null && men.Find(m => ReferenceEquals(m.Player, now)) is { } receiver)
        {
            Vector3 front = Vector3.Cross(Vector3.UnitY, receiver.Hips), came = (ballBefore - ballFlight * 2 - receiver.Place).Flat();
            float pace = receiver.Player.Controller.Speed, off = Mathx.Angle(front, came);
            Note(Behind, (off > 110 ? "behind " : off > 60 ? "aside " : "ahead ") + (ball.Position.Y > 1.2f ? "high" : "low")
                + (pace < 0.3f ? " stands" : " runs"), off, world.Time.UnscaledNow, receiver.Name);
        }
        if (Game.Instance is { IsPlaying: true })
            foreach (Man man in men)
                if (Vector3.DistanceSquared(man.Place, ball.Position) < 16
                    && Flesh.InBall(man.Animator, ball.Position, Stage.BallRadius) is (> 4, _) and var inside)
                    Note(Through, $"{man.State}{(ReferenceEquals(man.Player, now) ? "" : ", not his")}: {inside.What}",
                        inside.Depth, world.Time.UnscaledNow, man.Name);
        bool atTheFrame = MathF.Abs(ball.Position.X) > PitchMeasures.HalfLength - 1; // post or net turned it
        if (now is null && owner is null && !atTheFrame && (flight - ballFlight).Length() > 0.15f)
            foreach (Man man in men)
                if (man.Player.Type == FieldObjectType.Goalkeeper && Vector3.Distance(man.Player.Position, ball.Position) < 6)
                    Touch(man.Player, "turned away");
        (ballBefore, ballFlight) = (ball.Position, flight);
        owner = now;

        void Touch(BallOwner who, string how)
        {
            if (men.Find(m => ReferenceEquals(m.Player, who)) is not { } man) return;
            if (ListsActions) Console.WriteLine($"{world.Time.UnscaledNow:0.00} {man.Name} {how}");
            float gap = Touching.Min(bone => (Joint(man, bone) - ball.Position).Length());
            Note(Contacts, $"{how}: {man.State}", gap / Skeleton.UnitsPerMetre * 100 - 13, world.Time.UnscaledNow, man.Name);
        }
    }

    private void WatchDuels()
    {
        const float near = 3, skin = 3;
        for (int i = 0; i < men.Count; i++)
        {
            Man one = men[i];
            if (Flesh.ArmsInHead(one.Animator) is > 1 and var brushes) Note(Heads, one.State, brushes, world.Time.UnscaledNow, one.Name);
            for (int k = i + 1; k < men.Count; k++)
            {
                Man other = men[k];
                if (Vector3.DistanceSquared(one.Place, other.Place) > near * near) continue;
                (float depth, string limbs) = Flesh.Between(one.Animator, other.Animator);
                if (depth < skin) continue;
                string[] states = [one.State, other.State];
                Array.Sort(states, StringComparer.Ordinal);
                Note(Bodies, string.Join(" + ", states), depth, world.Time.UnscaledNow,
                    $"{one.Name} {other.Name} ({limbs} {Vector3.Distance(one.Place, other.Place):0.00})");
            }
        }
    }

    private static void Note(SortedDictionary<string, Finding> where, string what, float value, double time, string who)
    {
        if (!where.TryGetValue(what, out Finding? finding)) where[what] = finding = new Finding();
        finding.Add(value, time, who);
    }

    private static void Print(string title, SortedDictionary<string, Finding> findings)
    {
        Console.WriteLine($"\n{title}");
        foreach ((string what, Finding f) in findings.OrderByDescending(f => f.Value.Sum).Take(45))
        {
            f.Trim();
            string worst = string.Join(", ", f.Worst.Select(w => $"{w.HowBad:0} {w.Who}@{w.Time:0.00}"));
            Console.WriteLine($"{f.Count,6} x {f.Sum / f.Count,7:0.0}  {what,-44} worst {worst}");
        }
    }
}
