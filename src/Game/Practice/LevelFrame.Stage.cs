using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch.Scenery;
using Corvane.Dravolin.Practice.Props;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Graphics;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Practice;

/// <summary>Builds the players, zones and props from the level's file. Each is found by its name.</summary>
public abstract partial class LevelFrame
{
    /// <summary>Places with these names get their players automatically.</summary>
    public const string UserPlaces = "start", RivalPlaces = "rivals", SparkPlaces = "sparks";
    /// <summary>Name of the zone inside the cones. A loose ball that rolls out of it is out, long before it reaches a touch line.</summary>
    private const string BoundsName = "bounds";

    private const float FadedLines = 0.22f;
    /// <summary>The field of view, as a share of the one in matches: with few players, they may appear larger.</summary>
    private const float Nearer = 0.86f;

    private readonly List<PratciseCheckpoint> zones = [];
    private readonly List<GroundArrow> arrows = [];
    /// <summary>Only set if the level's file asks to show everything.</summary>
    private Framing? framing;
    /// <summary>Only set if the camera stands still.</summary>
    private StillPicture? still;
    /// <summary>The zone where the attempt failed, and where the ball was at that moment.</summary>
    private PratciseCheckpoint? failedAt;
    private Vector3 ballAtEnd;
    /// <summary>A ring where something red was touched: by the time the message is read, players have run on.</summary>
    private SceneObject? touch;
    /// <summary>Whether the instructions shown were for keys, not for gestures.</summary>
    private bool toldKeys;

    // ---------------------------------------------------------------- found by name

    protected LevelPlace Spot(string name)
    {
        foreach (LevelPlace place in Layout.Places)
            if (place.Name == name) return place;
        throw Missing("place", name);
    }

    protected LevelPlace[] Spots(string name) => [.. Layout.Places.Where(p => p.Name == name)];

    protected PratciseCheckpoint Zone(string name)
    {
        foreach (PratciseCheckpoint zone in zones)
            if (zone.Name == name) return zone;
        throw Missing("zone", name);
    }

    /// <summary>All zones that still matter.</summary>
    internal IEnumerable<PratciseCheckpoint> FieldsAhead => zones.Where(z => z is { IsShown: true, Unseen: false, Look: not ZoneState.Done });

    protected PratciseCheckpoint[] Zones(string name) => [.. zones.Where(z => z.Name == name)];
    protected float Number(string name) => Layout.Numbers.TryGetValue(name, out float n) ? n : throw Missing("number", name);
    protected float Number(string name, float unless) => Layout.Numbers.GetValueOrDefault(name, unless);

    private InvalidDataException Missing(string what, string name) => new($"the file of level '{Layout.Script}' has no {what} '{name}'");

    // ---------------------------------------------------------------- building

    private void SetTheStage()
    {
        if (!Layout.KeepsLines) World.First<StadiumScenery>()?.FadeLines(FadedLines);
        foreach (LevelMark mark in Layout.Marks) Paint(mark);
        foreach (LevelProp prop in Layout.Props)
            for (int i = 0; i < prop.Count; i++)
                things.Add((Toys.Put(Object, prop.Kind, prop.At + i * prop.Step, prop.Yaw, prop.Solid), prop.At + i * prop.Step, prop.Yaw));
        foreach (LevelZone zone in Layout.Zones) zones.Add(MakeZone(zone));
        Mates = [.. Spots(UserPlaces).Select(place => Spawn(TeamA, place))];
        Rivals = [.. Spots(RivalPlaces).Select(place => Spawn(TeamB, place))];
        (TeamA.Players, TeamB.Players) = (Mates, Rivals);
        InitParticles([.. Spots(SparkPlaces).Select(place => place.At)]);
    }

    private readonly List<(SceneObject Thing, Vector3 At, float Yaw)> things = [];

    /// <summary>A player who runs into a cone knocks it over.</summary>
    private void KickThingsOver(SoccerPlayer[] players)
    {
        // The kick is faster than the player runs, or the cone would stay at his feet.
        const float speed = 22, upwards = 0.3f;
        const float heaviest = 2; // heavier things stay where they are
        const float reach = 1.5f, kneeHeight = 1.2f; // units
        foreach (SoccerPlayer player in players)
            foreach ((SceneObject thing, Vector3 at, _) in things)
            {
                Vector3 away = (at - player.Position).Flat();
                if (away.Length() > reach || !player.Controller.IsMoving || thing.LocalPosition != at) continue;
                if (thing.Get<RigidBody>() is { Mass: < heaviest } body)
                    body.Push((away.Normalized() + Vector3.UnitY * upwards) * speed, thing.Position + Vector3.UnitY * kneeHeight);
            }
    }

    /// <summary>Puts everything back that a ball or a foot has knocked over.</summary>
    private void StandThingsUp()
    {
        foreach ((SceneObject thing, Vector3 at, float yaw) in things)
        {
            if (thing.Get<RigidBody>() is not { } body) continue;
            (thing.LocalPosition, thing.LocalRotation) = (at, Mathx.Turn(yaw));
            body.Sleep();
        }
    }

    protected PratciseCheckpoint MakeZone(LevelZone zone) => Object.AddChild(zone.Name, zone.At).Add(new PratciseCheckpoint
    {
        Parent = this, Name = zone.Name, IntData = zone.Code, Size = zone.Size, Height = zone.Height, Look = zone.Look, Unseen = zone.Unseen,
        Label = Loc.Get(zone.Label, zone.Label), LabelYaw = Layout.Eye is { } eye ? MathF.Round(Mathx.YawOf(-eye) / 90) * 90 : 0,
        LabelAside = zone.LabelAside,
    });

    /// <summary>
    /// Creates a dressed player at his place. Add players made in <see cref="Build"/> to <see cref="PratciseWithEmotions.Mates"/> or
    /// <see cref="PratciseWithEmotions.Rivals"/>.
    /// </summary>
    protected SoccerPlayer Spawn(Team team, LevelPlace place, bool keeper = false) => Game.CreatePlayer(team, place, keeper);

    private void Paint(LevelMark mark)
    {
        Vector3 to = mark.To;
        int over = Array.IndexOf(Layout.Marks, mark); // floors overlap in the order of the file
        switch (mark.Kind)
        {
            case LevelMarkKind.Border: GroundMarks.Border(Object, mark.At, to); break;
            case LevelMarkKind.Arena: GroundMarks.Arena(Object, mark.At, to.X, to.Z); break;
            case LevelMarkKind.Lane: GroundMarks.Lane(Object, mark.At, to); break;
            case LevelMarkKind.Line: GroundMarks.Line(Object, mark.At, to, ZoneMark.ColourOf(ZoneState.Next)); break;
            case LevelMarkKind.Track: GroundMarks.Track(Object, mark.At, to); break;
            case LevelMarkKind.Way: GroundMarks.Way(Object, mark.At, to); break;
            case LevelMarkKind.Finish: GroundMarks.Finish(Object, mark.At, to.X, over); break;
            case LevelMarkKind.Arrow: arrows.Add(Arrow(mark.At, to)); break;
            case LevelMarkKind.Pass: arrows.Add(Arrow(mark.At, to, GroundPictures.Aqua)); break;
            case LevelMarkKind.Mat: GroundMarks.Mat(Object, mark.At, to.X, to.Z, Colour.Hex(mark.Colour), over); break;
        }
    }

    /// <summary>Yellow arrows show where to run, aqua ones where to pass.</summary>
    protected GroundArrow Arrow(Vector3 from, Vector3 to, Colour? colour = null)
    {
        const float Step = 2.5f;
        SceneObject place = Object.AddChild("arrow", from);
        place.Yaw = Mathx.YawOf(to - from);
        int chevrons = Math.Clamp((int)(Vector3.Distance(from, to) / Step), 2, 6);
        return place.Add(new GroundArrow { Colour = colour ?? GroundPictures.Sun, Count = chevrons });
    }

    private void ShowTouch(Vector3 at)
    {
        const float size = 3; // units
        if (touch == null)
        {
            touch = Object.AddChild("touch");
            touch.Lay("ring", GroundPictures.Landing, size, Colour.White, GroundPictures.GroundHeight).Visible = true;
        }
        touch.Position = at;
        touch.SetActive(true);
    }

    // ---------------------------------------------------------------- the controlled player

    /// <summary>Gives the user control of this player.</summary>
    protected void HandOver(SoccerPlayer player) => Game.SwitchControlledPlayer(player, ignoreTimer: true, force: true);

    /// <summary>The player picks up a ball this close by himself: seen from behind, it is hard to tell whether it is right at his feet.</summary>
    protected void TakeBallWithin(float reach)
    {
        if (Ball is { HasOwner: false } && Vector3.Distance(Me.Position, Ball.Position) < reach)
            Me.SetFocusTarget(Ball, indicators: false);
    }

    private void SetCamera()
    {
        if (Layout.Eye is { } eye) Camera.Modes[Layout.Camera] = CameraMode.Beside(eye, Layout.Lens, Layout.LooksAhead);
        Camera.Setup(Layout.Camera);
        if (Layout.CameraAt is { } place)
        {
            Camera.SetTarget(Object.AddChild("what the camera sees", place));
            Camera.ForceUpdate();
            Camera.Freeze();
        }
        else if (Layout.ShowsAll)
        {
            framing = Object.AddChild("frame").Add(new Framing(Game.Camera, Camera.CurrentMode));
            Camera.SetTarget(framing.Object);
        }
        else Camera.SetTarget(Me.Object);
        if (Layout.Lens > 0) Game.Camera.FieldOfView = Layout.Lens;
        else if (Layout.CameraAt == null && Game.Mode == PratciseGameMode.Normal) Game.Camera.FieldOfView *= Nearer;
        const float fillsThePicture = 30; // degrees: with a narrower lens the course fills the picture
        if (Layout is { CameraAt: { } seen, Lens: < fillsThePicture })
            StandStill(Vector3.Distance(Game.Camera.Object.Position, seen));
    }

    /// <summary>The camera doesn't follow anybody, so it only has to make room for the instructions.</summary>
    /// <param name="distance">From the camera to what the level is about.</param>
    protected void StandStill(float distance) =>
        still ??= Object.AddChild("picture").Add(new StillPicture { Eye = Game.Camera, Distance = distance });

    /// <summary>
    /// Adds everything that has to be in the picture besides the ball: all players, the zones that matter now, and whatever a level adds.
    /// </summary>
    private protected virtual void Compose(Framing frame)
    {
        foreach (PratciseCheckpoint zone in zones)
            if (HasWon != false && zone is { Look: ZoneState.Next or ZoneState.Receiver, IsShown: true }) frame.Add(zone);
        foreach (SoccerPlayer player in Mates) frame.Add(player.Position);
        foreach (SoccerPlayer player in Rivals) frame.Add(player.Position);
    }

    /// <summary>Where the player looks for the ball.</summary>
    protected virtual Vector3 BallSeen => Ball.Position;

    /// <param name="cut">Jump there instead of gliding.</param>
    protected void ComposePicture(bool cut, bool withWords = false)
    {
        bool follows = Camera.CurrentMode.Type == CameraFollowType.Moving;
        if (!follows || framing is not { } frame)
        {
            if (cut && follows) Camera.ForceUpdate(); // the player has been moved back to his place
            if (withWords) still?.MakeRoom();
            return;
        }
        SoccerPlayer who = Game.ControlledPlayer ?? Me;
        Vector3 runs = cut ? default : who.PlaceIn(Framing.Lag) - who.Position, man = who.Position + runs;
        const float slowsDown = 0.7f; // how much of its speed a rolling ball keeps meanwhile
        Vector3 rolls = cut || Ball.HasOwner ? default : Ball.Movement.Body.Velocity.Flat() * (slowsDown * Framing.Lag);
        Vector3 ball = !Ball.Object.Active ? man : BallSeen + (who.HasBall ? runs : rolls);
        bool hasButtons = Game.GameControls.IsOnScreen; // at least the stick
        if (HasWon != false) frame.Begin(man, hasButtons, ball);
        else
        {
            frame.Begin(failedAt?.Nearest(ballAtEnd) ?? ballAtEnd, hasButtons, man, who.HasBall ? ball : man); // the place that the failure message is about
            frame.Add(ball, ball.Y);
        }
        Compose(frame);
        if (withWords)
        {
            frame.MakeRoom();
            foreach (PratciseCheckpoint zone in zones)
                if (zone.Look == ZoneState.Danger) frame.Add(zone.Position); // the instructions mention it
        }
        if (!cut)
        {
            frame.Follow();
            return;
        }
        frame.Show();
        Camera.ForceUpdate();
    }

    private void RestartPlayerPosition()
    {
        StandThingsUp();
        Back(Mates, UserPlaces);
        Back(Rivals, RivalPlaces);
        for (int i = 0; i < zones.Count; i++) Reset(zones[i], Layout.Zones[i]);
        if (StartsWithBall && !Me.HasBall) Me.GiveBall(Ball);
        if (Game.ControlledPlayer != Me) HandOver(Me);

        void Back(SoccerPlayer[] players, string places)
        {
            LevelPlace[] spots = Spots(places);
            for (int i = 0; i < players.Length && i < spots.Length; i++) PutBack(players[i], spots[i]);
        }

        static void Reset(PratciseCheckpoint zone, LevelZone file)
        {
            zone.Unmark();
            zone.Show();
            (zone.Position, zone.IntData, zone.Look) = (file.At, file.Code, file.Look);
        }
    }

    internal static void PutBack(SoccerPlayer player, LevelPlace place)
    {
        player.StopAll(force: true);
        player.SafeUnlock();
        player.Controller.ResetPosition();
        player.SetPosition(place.At, useDefaultY: true);
        player.SetAngle(place.Yaw);
        player.Controller.UpdateBasePosition(); // a goalkeeper returns here by himself
    }

    /// <summary>Stops everybody at the end of an attempt. Override it if some players should keep going.</summary>
    protected virtual void StopPlayers()
    {
        foreach (SoccerPlayer player in Mates) player.Controller.StopCharacterAfter(0.15f);
        foreach (SoccerPlayer player in Rivals) player.Controller.StopCharacterAfter(0.15f);
    }

    // ---------------------------------------------------------------- instructions

    /// <summary>The instructions, for players who have forgotten them.</summary>
    internal string Task => Instructions;

    internal void SetHint() => Game.SetupHintBubble(Instructions, Usable);

    protected void ShowInstructions()
    {
        toldKeys = Game.AimsWithArrow;
        Game.Bubble.Setup(Heading, Instructions, Usable, Layout.Bubble.Length > 0 ? Spot(Layout.Bubble).At : Me.Position);
        Game.Bubble.Show();
        SetHint();
        foreach (GroundArrow arrow in arrows) arrow.Show();
    }

    private void HideInstructions()
    {
        Game.Bubble.Hide();
        still?.BeRead();
        foreach (GroundArrow arrow in arrows) arrow.FadeOut();
    }
}
