using Corvane.Dravolin.Foundation;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Dravolin.Match.Windows;
using Corvane.Engine.Cameras;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// How well the camera shows play: what is missing or cut off, how large players are, and how steady the camera is. Shares refer to frames with the
/// ball in play. Speeds are the median and the 95th and 99th percentile.
/// </summary>
internal sealed class Filming
{
    /// <summary>Margins of the picture, as shares of its size.</summary>
    private const float AtEdgeX = 0.05f, AtEdgeY = 0.06f;
    /// <summary>Share of a player that is cut off: less than the first isn't noticeable, more than the second leaves nothing to see.</summary>
    private const float LeastCut = 0.08f, MostCut = 0.9f;
    /// <summary>Players this close to the ball are at the centre of attention.</summary>
    private const float NearBall = 22;
    private const float Hop = 0.7f;
    /// <summary>Distance from the goal line at which somebody may shoot.</summary>
    private const float ShootsFrom = 36;
    /// <summary>Share of the picture that should lie ahead of a player who runs towards a goal.</summary>
    private const float LeastAhead = 0.4f;
    private const int PictureHeight = 720;
    /// <summary>A single empty piece of lawn is noticeable from this share of the picture on.</summary>
    private const float BareLawn = 0.3f;
    /// <summary>The ball is alone if the nearest player is farther away than this share of the picture's width.</summary>
    private const float Alone = 0.2f;
    /// <summary>Height of a player, as a share of the picture.</summary>
    private const float UsualHeight = 0.1f;
    /// <summary>Minimum height of the user's player, in pixels.</summary>
    private const float Small = 54;
    /// <summary>Minimum height in pixels to recognise a player.</summary>
    private const float Tiny = PictureHeight / 12f;
    /// <summary>From here on, the ball is in one of the thirds next to a goal.</summary>
    private const float Third = PitchMeasures.HalfLength / 3;
    /// <summary>Degrees. Looking down more steeply makes players look like hats on a lawn.</summary>
    private const float FromAbove = 25;
    /// <summary>Minimum length of a long ball.</summary>
    private const float LongBall = 45;
    /// <summary>Near the far touch line, and high enough for the ball to be seen in front of the stand.</summary>
    private const float FarSide = 42, HighBall = 7;
    /// <summary>Smaller changes in the size of players aren't noticeable. Larger ones make the zoom visible.</summary>
    private const float SeenZoom = 0.06f;

    private static readonly Dictionary<string, (int Frames, List<(double From, double To, string Match)> When)> Faults = [];
    private static readonly Dictionary<string, List<float>[]> Sizes = [];
    /// <summary>The same for midfield and both ends: how often, out of how many frames.</summary>
    private static readonly Dictionary<string, int[]> Places = [];
    private static readonly int[] FramesIn = new int[2];
    private static int frames, matches, shotFrames, goalFrames, withMate, mateSeen, attacked, defenderSeen, zooms;

    private readonly string match;
    private View before;
    private Vector3 speedBefore, wayBefore;
    private bool wasSettled;
    private Vector3 kickedFrom;
    private SoccerPlayer? steered;
    private double steeredSince;
    /// <summary>The widest and narrowest picture since the zoom last changed direction, and whether it is getting wider.</summary>
    private float widest, narrowest;
    private bool widens;
    /// <summary>0 in midfield, 1 near a goal.</summary>
    private int place;

    public Filming(string match)
    {
        this.match = match;
        matches++;
    }

    public void Watch(Game game, double now, float dt)
    {
        if (!game.IsPlaying || dt <= 0 || game.Camera.Get<CameraBlender>() is not { Enabled: true })
        {
            before = default;
            wasSettled = false;
            return;
        }
        frames++;
        place = MathF.Abs(game.Ball.Position.X) > Third ? 1 : 0;
        FramesIn[place]++;
        WatchCamera(game, now, dt);
        WatchBall(game, now);
        if (game.ControlledPlayer is { IsPlayerControlled: true } man)
        {
            WatchSteered(game, man, now);
            CountWhomHeNeeds(game, man);
            Check("the ringed receiver is cut by a side", now, game.Controls?.LikelyReceiver is { } ringed && man.HasBall && IsCutAside(game, ringed));
        }
        WatchMen(game, now);
    }

    /// <summary>Half a body at the side of the picture.</summary>
    private static bool IsCutAside(Game game, SoccerPlayer man)
    {
        (Vector3 feet, Vector3 head) = Seen(game, man);
        float half = (head.Y - feet.Y) * 0.25f * 9 / 16;
        return feet.Z > 0 && head.Y > 0 && MathF.Abs(MathF.Min(feet.X, 1 - feet.X)) < half * 0.7f;
    }

    /// <summary>Players at whom everybody looks: the carrier, or who gets the ball next, whether by a pass or because he is nearest.</summary>
    private static SoccerPlayer? NextAtTheBall(Game game)
    {
        if (game.Ball.Owner is SoccerPlayer owner) return owner.PassTarget ?? owner;
        Vector3 goesTo = game.Ball.Target.Flat();
        return game.AllPlayers.FirstOrDefault(static man => man.IsPasee) ?? game.AllPlayers.MinBy(man => Vector3.Distance(man.Position, goesTo));
    }

    private void WatchBall(Game game, double now)
    {
        Vector3 ball = game.Camera.WorldToViewport(game.Ball.Position);
        Check("ball outside", now, Beyond(ball, 0, 0));
        Check("most of the picture lies behind a runner", now, RunsOutOfThePicture(game.Ball.Owner as SoccerPlayer, ball));
        Check("who has or gets the ball is cut by a side", now, NextAtTheBall(game) is { } next && IsCutAside(game, next));
        Check("ball at the edge", now, Beyond(ball, AtEdgeX, AtEdgeY));
        Check("play far aside or at the foot", now, ball.X is < 0.16f or > 0.84f || ball.Y < 0.12f);
        CheckGoal(game, now);
        if (game.Ball.Owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } carrier && Seen(game, carrier) is var (feet, head))
            Check("whoever has the ball is cut", now, Beyond(feet, 0.015f, 0.03f) || Beyond(head, 0.015f, 0));
        Check("high ball under score or crowd", now, ball.Y > 0.86f);
        WatchLongBall(game, now);
        bool isFilmedFromGoal = game.Camera.Get<CameraBlender>() is { Current: not TelevisionCamera }
            && game.Ball is { HasOwner: false, PreviousOwner.Type: FieldObjectType.Goalkeeper };
        Check("a keeper's ball seen from his goal", now, isFilmedFromGoal);
        Check("and it is far from him", now, isFilmedFromGoal && Vector3.Distance(game.Ball.Position, game.Ball.PreviousOwner!.Position) > NearBall);
        if (game.Ball is not { HasOwner: false, IsPassed: false, HriskoHit: false, Target.X: > 98 or < -98 }) return;
        shotFrames++;
        bool isSeen = game.Camera.Sees(new Vector3(MathF.Sign(game.Ball.Target.X) * PitchMeasures.HalfLength, 2, 0));
        if (isSeen) goalFrames++;
        Check("a shot flies, and its goal is outside", now, !isSeen);
    }

    /// <summary>Not for shots. Viewers look at where the ball will land.</summary>
    private void WatchLongBall(Game game, double now)
    {
        if (game.Ball.HasOwner) kickedFrom = game.Ball.Position;
        if (game.Ball is not { HasOwner: false, IsMoving: true, Target: { X: > -98 and < 98 } target }
            || Vector3.Distance(kickedFrom, target) < LongBall) return;
        Vector3 lands = game.Camera.WorldToViewport(target.Flat());
        Check("a long ball flies", now, true);
        Check("it comes down outside", now, Beyond(lands, 0, 0));
        Check("it comes down far aside", now, lands.X is < 0.2f or > 0.8f);
    }

    /// <summary>Checks that the whole goal is visible when either team may soon shoot.</summary>
    private void CheckGoal(Game game, double now)
    {
        if (game.Ball.Owner is not SoccerPlayer { Type: FieldObjectType.FieldPlayer, ParentTeam: { } team } man) return;
        float end = PitchMeasures.HalfLength * team.FieldSide.Attack();
        if (MathF.Abs(end - man.Position.X) > ShootsFrom) return;
        Vector3 post = new(end, 0, PitchMeasures.GoalHalfWidth), other = post with { Z = -post.Z };
        bool isWhole = game.Camera.Sees(post) && game.Camera.Sees(other);
        Check("somebody may shoot, and the goal is not whole", now, !isWhole);
    }

    private static bool RunsOutOfThePicture(SoccerPlayer? runner, Vector3 ball)
    {
        if (runner is not { Type: FieldObjectType.FieldPlayer, ParentTeam: { } team }) return false;
        float attack = team.FieldSide.Attack(), ahead = attack > 0 ? 1 - ball.X : ball.X;
        return ahead < LeastAhead && attack * runner.Object.Forward.X > 0.5f && attack * runner.Position.X < PitchMeasures.HalfLength - ShootsFrom;
    }

    private void WatchSteered(Game game, SoccerPlayer man, double now)
    {
        (Vector3 feet, Vector3 head) = Seen(game, man);
        Check("user's man smaller than a twelfth", now, (head.Y - feet.Y) * PictureHeight < Tiny);
        float toGoal = PitchMeasures.HalfLength - man.Position.X * (man.ParentTeam?.FieldSide.Attack() ?? 0);
        Vector3 goal = man.Position with { X = PitchMeasures.HalfLength * (man.ParentTeam?.FieldSide.Attack() ?? 0), Z = 0 };
        Check("he may shoot and sees no goal", now, man.HasBall && toGoal < ShootsFrom && !game.Camera.Sees(goal.Flat()));
        Check("user's man outside", now, Beyond((feet + head) / 2, 0, 0));
        if (game.Ball is { HasOwner: false, IsPassed: true, PreviousOwner.ParentTeam.IsPlayerControlled: true } && !game.WasGK_KickIn)
            Check("who gets his pass outside", now, Beyond(feet, 0, 0));
        bool isAtEdge = Beyond(feet, 0.04f, 0.02f) || Beyond(head, 0.04f, 0.02f);
        Check("user's man at the edge", now, isAtEdge);
        if (game.Ball is { HasOwner: false, IsMoving: true, PreviousOwner.ParentTeam.IsPlayerControlled: false })
            Check("their ball flies, and the user's man is at the edge", now, isAtEdge);
        if (man == steered) return;
        Check("the ring comes", now, steered != null);
        Check("the ring comes to who is not whole", now, steered != null && (Beyond(feet, 0.02f, 0.01f) || Beyond(head, 0.02f, 0.01f)));
        if (now - steeredSince < Hop) Check("ring hops", now, true);
        if (now - steeredSince < Hop && !game.World.Input.IsHeld(Key.K)) Check("ring hops by itself", now, true);
        (steered, steeredSince) = (man, now);
    }

    /// <summary>Counts the players that the user needs to see: possible receivers, or team-mates who could stop the carrier.</summary>
    private static void CountWhomHeNeeds(Game game, SoccerPlayer man)
    {
        if (game.Ball.Owner is not SoccerPlayer { Type: FieldObjectType.FieldPlayer, ParentTeam: { } team } carrier) return;
        bool isHis = carrier == man;
        if ((!isHis && team == man.ParentTeam) || WaitsAhead(man, carrier, team.FieldSide.Attack()) is not { } mate) return;
        bool isSeen = game.Camera.Sees(mate.Position);
        if (isHis) (withMate, mateSeen) = (withMate + 1, mateSeen + (isSeen ? 1 : 0));
        else (attacked, defenderSeen) = (attacked + 1, defenderSeen + (isSeen ? 1 : 0));
    }

    /// <summary>The team-mate closest to the user's player, between the ball and the attacked goal.</summary>
    private static SoccerPlayer? WaitsAhead(SoccerPlayer steered, SoccerPlayer carrier, float attack) => steered.ParentTeam!.Players
        .OfType<SoccerPlayer>()
        .Where(man => man != steered && man.Type == FieldObjectType.FieldPlayer && (man.Position.X - carrier.Position.X) * attack > NearBall / 5)
        .OrderBy(man => Vector3.Distance(man.Position, carrier.Position))
        .FirstOrDefault(man => Vector3.Distance(man.Position, carrier.Position) < 2 * NearBall);

    /// <summary>All players in a picture. Heights and positions are shares of its size.</summary>
    private struct Men()
    {
        public int Whole, CutBelow, LoneHeads, CutAside, CutNearBall, OnLeft, OnRight, InFront;
        /// <summary>Totals of the players who are completely visible: height and area.</summary>
        public float Heights, Areas;
        /// <summary>The feet of the lowest player, and the distance from the ball to the nearest player.</summary>
        public float Lowest = 1, FromBall = 1;
        /// <summary>Height of the player nearest to the ball, and his distance from it on the pitch.</summary>
        public float Tallest, Nearest = float.MaxValue;
        /// <summary>Share of the user's player that another one hides.</summary>
        public float HidesUser;

        public readonly float MeanHeight => Whole > 0 ? Heights / Whole : 0;
    }

    private void WatchMen(Game game, double now)
    {
        var lawn = new Lawn(game.Camera);
        Vector3 ball = game.Camera.WorldToViewport(game.Ball.Position);
        lawn.Cover(ball, ball);
        var men = new Men();
        foreach (SoccerPlayer player in game.AllPlayers) Add(game, player, ball, lawn, ref men);
        float bare = lawn.LargestBarePiece();

        Check("men smaller than a twelfth of the picture", now, men.Whole > 0 && men.MeanHeight * PictureHeight < Tiny);
        Check("men cut by the lower edge", now, men.CutBelow > 0);
        Check("lone heads at the lower edge", now, men.LoneHeads > 0);
        Check("men cut by a side", now, men.CutAside > 0);
        Check("men near the ball cut", now, men.CutNearBall > 0);
        Check("fewer than 5 men whole", now, men.Whole < 5);
        Check("hardly anybody in one half of the picture", now, Math.Min(men.OnLeft, men.OnRight) < 2);
        Check("nobody in one half of the picture", now, Math.Min(men.OnLeft, men.OnRight) < 1);
        Check("ball alone on the lawn", now, men.FromBall > Alone);
        Check("nobody in the lower half of the lawn", now, men.Lowest > 0.36f);
        Check("fewer than 2 men in the lower third", now, men.InFront < 2);
        Size("men in the lower third", men.InFront);
        Size("share of the picture that is men, % (as tall as a tenth: 1 % each)", 100 * men.Areas);
        Check("much bare lawn in one piece", now, bare > BareLawn);
        // The smaller the players, the larger the empty area seems.
        float hole = bare * UsualHeight / (men.Whole > 0 ? men.MeanHeight : UsualHeight);
        Check("a hole among small men", now, hole > 0.25f);
        Check("user's man hidden behind another", now, men.HidesUser > 0.5f);
        WatchPlay(game, now, ball, men.Lowest, isSpoilt: men.CutBelow > 0 || bare > BareLawn || men.HidesUser > 0.5f);
        MeasureWing(game, men, bare);
        Size("largest bare piece of lawn, % of the picture", bare * 100);
        Size("the ball's place, % from the left", ball.X * 100);
        Size("the ball's place, % from below", ball.Y * 100);
        Size("men whole in the picture", men.Whole);
        Size("bare lawn below them, % of its height", men.Lowest * 100);
        Size("height of who is nearest to the ball, pixels", men.Tallest * PictureHeight);
        WatchFarSide(game, now, ball, men.Lowest, men.Tallest);
    }

    private void Add(Game game, SoccerPlayer player, Vector3 ball, Lawn lawn, ref Men men)
    {
        (Vector3 feet, Vector3 head) = Seen(game, player);
        float tall = head.Y - feet.Y, wide = tall * 0.25f * 9 / 16, away = Vector3.Distance(player.Position, game.Ball.Position);
        if (away < men.Nearest) (men.Nearest, men.Tallest) = (away, tall);
        lawn.Cover(feet, head);
        if (player != game.ControlledPlayer && game.ControlledPlayer is { } user)
            men.HidesUser = MathF.Max(men.HidesUser, Hides(feet, tall, Seen(game, user)));
        if (head.Y < 0 || feet.Y > 1 || feet.X < -wide || feet.X > 1 + wide) return;
        bool isAside = MathF.Min(feet.X, 1 - feet.X) < wide * 0.7f, isBelow = -feet.Y / tall is > LeastCut and < MostCut;
        if (isBelow) men.CutBelow++;
        if (isBelow && -feet.Y / tall > 0.5f) men.LoneHeads++;
        if (isAside) men.CutAside++;
        if ((isBelow || isAside) && away < NearBall) men.CutNearBall++;
        if (isBelow || isAside) return;
        men.Whole++;
        men.FromBall = MathF.Min(men.FromBall, new Vector2(feet.X - ball.X, (feet.Y + tall / 2 - ball.Y) * 9 / 16).Length());
        if (feet.X < 0.5f) men.OnLeft++; else men.OnRight++;
        if (feet.Y < 1 / 3f) men.InFront++;
        men.Heights += tall;
        men.Areas += tall * tall;
        men.Lowest = MathF.Min(men.Lowest, feet.Y);
        Size("height of a man, pixels", tall * PictureHeight);
    }

    /// <summary>The same for moments when the user has the ball on a wing.</summary>
    private void MeasureWing(Game game, in Men men, float bare)
    {
        if (WingOfUser(game) is not { } wing) return;
        (Vector3 feet, Vector3 head) = Seen(game, game.ControlledPlayer!);
        Size($"the user's man with the ball on the {wing} wing: his height, pixels", (head.Y - feet.Y) * PictureHeight);
        Size("the same: all men's height, pixels", men.MeanHeight * PictureHeight);
        Size("the same: largest bare piece of lawn, % of the picture", bare * 100);
        Size("the same: from him to the nearer side, % of the picture", MathF.Min(feet.X, 1 - feet.X) * 100);
    }

    /// <summary>Whether advertising boards, the score or the stand make play at the far side hard to see.</summary>
    private void WatchFarSide(Game game, double now, Vector3 seenBall, float lowest, float tallest)
    {
        var boards = new Vector3(game.Ball.Position.X, 0, PitchMeasures.HalfWidth + PitchMeasures.BoardDistance);
        Size("above the far boards, % of its height", 100 * MathF.Max(0, 1 - game.Camera.WorldToViewport(boards).Y));
        Check("a board's word behind score or pause", now, IsWordBehindScore(game));
        Check("no stand above the pitch", now, game.Camera.WorldToViewport(boards + new Vector3(0, PitchMeasures.BoardHeight, 0)).Y > 0.96f);
        Check("at the far touch line play in the upper third", now, game.Ball.Position is { Z: > FarSide, Y: < 3 } && seenBall.Y > 0.68f);
        if (game.Ball.Position.Z > FarSide)
        {
            Size("at the far touch line: the ball's place, % from below", seenBall.Y * 100);
            Size("at the far touch line: bare lawn below all men, %", lowest * 100);
            Size("at the far touch line: height of a man, pixels", tallest * PictureHeight);
        }
        if (game.Ball is { HasOwner: false, IsMoving: true, Position.Y: > HighBall })
            Check("high ball whose landing place is outside", now, Beyond(game.Camera.WorldToViewport(game.Ball.Target.Flat()), 0, 0));
    }

    /// <summary>Two texts overlap, so neither is readable.</summary>
    private static bool IsWordBehindScore(Game game)
    {
        const float Pause = 124;
        Vector2 picture = game.World.Ui.Size;
        for (float x = -PitchMeasures.HalfLength; x <= PitchMeasures.HalfLength; x += 4)
        {
            Vector2 foot = Seen(0.25f), top = Seen(0.75f);
            bool isAside = (top.X > GameScore.Left && top.X < GameTime.End) || (top.X > picture.X - Pause && top.X < picture.X);
            if (isAside && top.Y < GameScore.Bottom && foot.Y > GameScore.Top) return true;

            Vector2 Seen(float high) => game.World.Ui.FromViewport(game.Camera.WorldToViewport(
                new Vector3(x, high * PitchMeasures.BoardHeight, PitchMeasures.HalfWidth + PitchMeasures.BoardDistance - 1)));
        }
        return false;
    }

    /// <param name="lowest">Position of the lowest player's feet.</param>
    /// <param name="isSpoilt">Another fault is already visible.</param>
    private void WatchPlay(Game game, double now, Vector3 ball, float lowest, bool isSpoilt)
    {
        bool isHidden = HidesBall(game, ball), isHigh = ball.Y > 0.62f && lowest > 0.2f, isSmall = false, isOutside = Beyond(ball, 0, 0);
        if (game.ControlledPlayer is { } me)
        {
            (Vector3 feet, Vector3 head) = Seen(game, me);
            isHigh &= feet.Y > 0.55f;
            isSmall = (head.Y - feet.Y) * PictureHeight < Small;
            isOutside |= Beyond((feet + head) / 2, 0, 0);
        }
        Check("ball hidden behind a man", now, isHidden);
        Check("play far up, nobody below", now, isHigh);
        Check("user's man small", now, isSmall);
        Check("ANY OF THE FAULTS ONE SEES IN A STILL", now, isSpoilt || isHidden || isHigh || isSmall || isOutside);
    }

    /// <summary>The wing on which the user has the ball, in the opponents' half but not yet next to the box. Otherwise null.</summary>
    private static string? WingOfUser(Game game)
    {
        if (game.ControlledPlayer is not { HasBall: true, Type: FieldObjectType.FieldPlayer, ParentTeam: { } team } me) return null;
        float toGoal = PitchMeasures.HalfLength - me.Position.X * team.FieldSide.Attack();
        if (MathF.Abs(me.Position.Z) < PitchMeasures.PenaltyAreaHalfWidth || toGoal < ShootsFrom || toGoal > PitchMeasures.HalfLength) return null;
        return me.Position.Z > 0 ? "far" : "near";
    }

    private static bool HidesBall(Game game, Vector3 ball)
    {
        foreach (SoccerPlayer man in game.AllPlayers)
        {
            (Vector3 feet, Vector3 head) = Seen(game, man);
            float tall = head.Y - feet.Y;
            if (feet.Z < ball.Z && MathF.Abs(ball.X - feet.X) < tall * 0.09f * 9 / 16 && ball.Y > feet.Y && ball.Y < head.Y) return true;
        }
        return false;
    }

    /// <returns>Share of the rear body that the front one covers.</returns>
    private static float Hides(Vector3 feet, float tall, (Vector3 Feet, Vector3 Head) behind)
    {
        if (behind.Feet.Y <= feet.Y) return 0;
        float high = behind.Head.Y - behind.Feet.Y, wide = high * 0.3f * 9 / 16;
        return Mathx.Clamp01(1 - MathF.Abs(behind.Feet.X - feet.X) / wide) * Mathx.Clamp01((feet.Y + tall - behind.Feet.Y) / high);
    }

    /// <summary>Counts how often the picture starts to get wider or narrower.</summary>
    private void CountZooms(float size)
    {
        (widest, narrowest) = (MathF.Max(widest, size), MathF.Min(narrowest, size));
        if (widens ? size > widest - SeenZoom : size < narrowest + SeenZoom) return;
        widens = !widens;
        widest = narrowest = size;
        zooms++;
    }

    private void WatchCamera(Game game, double now, float dt)
    {
        var view = new View(game.Camera.Object.Position, game.Camera.Object.Rotation, game.Camera.FieldOfView);
        float size = MathF.Log(MathF.Tan(view.FieldOfView * Mathx.Deg2Rad / 2) * view.Position.Y); // the camera's angle never changes
        if (before == default) widest = narrowest = size;
        CountZooms(size);
        if (before != default)
        {
            Vector3 ahead = Vector3.Transform(Vector3.UnitZ, before.Rotation);
            Check("seen from above", now, MathF.Asin(-ahead.Y) * Mathx.Rad2Deg > FromAbove);
            float turn = Mathx.Angle(ahead, Vector3.Transform(Vector3.UnitZ, view.Rotation)) / dt;
            float move = Vector3.Distance(before.Position, view.Position) / dt,
                zoom = 100 * MathF.Log(Shown(before, game.Ball.Position) / Shown(view, game.Ball.Position)) / dt;
            if (move > 400 || turn > 200)
            {
                Check("CUTS in play", now, true);
                speedBefore = wayBefore = default;
            }
            else
            {
                // Speed of the picture: how fast the point that was in its centre has moved.
                Vector3 seen = game.Camera.WorldToViewport(OnGrass(before));
                var speed = new Vector3((seen.X - 0.5f) / dt * 100, (seen.Y - 0.5f) / dt * 100 * 9 / 16, zoom);
                Size("camera turns, degrees/s", turn);
                Size("camera moves, units/s", move);
                Size("picture slides, % of its width/s", (speed with { Z = 0 }).Length());
                Size("men get smaller, %/s", MathF.Max(0, -zoom));
                Size("men get larger, %/s", MathF.Max(0, zoom));
                if (speedBefore != default) Size("jerk: change of slide and zoom, %/s in a frame", (speed - speedBefore).Length());
                Check("hasty pull-out (> 40 %/s)", now, zoom < -40);
                Check("hasty way in (> 40 %/s)", now, zoom > 40);
                Check("hasty slide (> 60 %/s)", now, new Vector2(speed.X, speed.Y).Length() > 60);
                speedBefore = speed;
                Vector3 way = (OnGrass(view) - OnGrass(before)) / dt; // at the grass: the camera itself is too far away
                bool isSettled = game.Camera.Get<CameraBlender>() is { Current: TelevisionCamera, IsBlending: false };
                if (!isSettled || !wasSettled) wayBefore = way;
                wasSettled = isSettled;
                Size("change of the picture's speed in a frame, units/s", (way - wayBefore).Length());
                Check("jerk (> 5 units/s in a frame)", now, (way - wayBefore).Length() > 5);
                wayBefore = way;
            }
        }
        before = view;
    }

    private static Vector3 OnGrass(View view)
    {
        Vector3 ahead = Vector3.Transform(Vector3.UnitZ, view.Rotation);
        return view.Position + ahead * (view.Position.Y / MathF.Max(0.05f, -ahead.Y));
    }

    /// <summary>How much of the world is visible around the ball, from both lens and distance.</summary>
    private static float Shown(View view, Vector3 at) => MathF.Tan(view.FieldOfView * Mathx.Deg2Rad / 2) * Vector3.Distance(view.Position, at);

    private static (Vector3 Feet, Vector3 Head) Seen(Game game, SoccerPlayer man)
    {
        Vector3 feet = man.Position.Flat() - new Vector3(0, man.Get<FigureRenderer>()?.Lower ?? 0, 0);
        return (game.Camera.WorldToViewport(feet), game.Camera.WorldToViewport(feet + new Vector3(0, PitchMeasures.SeenHeight, 0)));
    }

    private static bool Beyond(Vector3 seen, float x, float y) => seen.Z < 0 || seen.X < x || seen.X > 1 - x || seen.Y < y || seen.Y > 1 - y;

    private void Check(string what, double now, bool isSo)
    {
        if (!Faults.TryGetValue(what, out var fault)) fault = (0, []);
        if (isSo)
        {
            fault.Frames++;
            if (!Places.TryGetValue(what, out int[]? places)) Places[what] = places = new int[2];
            places[place]++;
            if (fault.When.Count > 0 && fault.When[^1] is var last && last.Match == match && now - last.To < 0.5)
                fault.When[^1] = last with { To = now };
            else fault.When.Add((now, now, match));
        }
        Faults[what] = fault;
    }

    private void Size(string what, float value)
    {
        if (!Sizes.TryGetValue(what, out List<float>[]? all)) Sizes[what] = all = [[], []];
        all[place].Add(value);
    }

    public static void Tell()
    {
        Console.WriteLine($"{matches} matches, {frames / 60} s of play; "
            + $"the goal is seen in {100f * goalFrames / shotFrames:0} % of the time that shots fly at it; "
            + $"with the ball the user sees the nearest mate ahead in {100f * mateSeen / Math.Max(1, withMate):0} %, "
            + $"against it the next defender in {100f * defenderSeen / Math.Max(1, attacked):0} %");
        Console.WriteLine($"the lens turns round {60 * 60f * zooms / frames:0.0} times a minute");
        Console.WriteLine("   all  midfield  before goals");
        foreach ((string what, (int count, var when)) in Faults)
        {
            string longest = string.Join(", ",
                when.OrderByDescending(w => w.To - w.From).Take(5).Select(w => $"{w.Match}@{w.From:0.0} ({w.To - w.From:0.0} s)"));
            int[] places = Places.GetValueOrDefault(what, new int[2]);
            Console.WriteLine($"{100f * count / frames,6:0.00} {100f * places[0] / FramesIn[0],6:0.00} {100f * places[1] / FramesIn[1],6:0.00} %  "
                + $"{(float)when.Count / matches,5:0.0} a match  {what,-32} {longest}");
        }
        Console.WriteLine("midfield: 5 %     half     95 %     99 %      all | before goals: the same");
        foreach ((string what, List<float>[] all) in Sizes) Console.WriteLine($"{Spread(all[0])} | {Spread(all[1])}  {what}");

        static string Spread(List<float> all)
        {
            if (all.Count == 0) return new string('-', 44);
            all.Sort();
            return $"{At(0.05f),8:0.0} {At(0.5f),8:0.0} {At(0.95f),8:0.0} {At(0.99f),8:0.0} {all[^1],8:0.0}";
            float At(float share) => all[(int)(share * (all.Count - 1))];
        }
    }
}
