using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Gestures during play: free players call for the ball, others point where it should go or applaud a good try, and a player who has missed holds his
/// head.
/// </summary>
public sealed class PitchTalk : Component
{
    /// <summary>Gestures of joy for players who keep running.</summary>
    public static readonly IReadOnlyList<Gesture> Cheers = [Gesture.Joy, Gesture.Pump, Gesture.Embrace, Gesture.Wings];
    // Players talk to the carrier from between these distances.
    private const float Near = 12;
    private const float Far = 45;
    private const float Room = 7; // a player with no opponent this close is free
    private const float FeelsWithHim = 22; // a team-mate this close to the shooter is disappointed, too
    private const float ShortestSilence = 0.7f; // seconds between two gestures
    private const float LongestSilence = 2.2f;

    private float quiet = 2;
    private bool played;
    private BallOwner? lastCarrier;

    public required ITeamGame Game { get; init; }
    public required Team[] Teams { get; init; }

    protected override void Update()
    {
        bool plays = Game.IsPlaying;
        if (played && !plays) MournMiss();
        played = plays;
        if (plays)
        {
            MournChance();
            Complain();
        }
        else if (!Game.MenWantBall) return;
        if ((quiet -= Time.DeltaTime) > 0) return;
        quiet = Random.Range(ShortestSilence, LongestSilence);
        if (Ball.Instance?.Owner is not SoccerPlayer { ParentTeam: { } team } carrier) return;
        SoccerPlayer? man = team.Players[Random.Range(0, team.Players.Length)];
        if (man is null or { IsDummy: true } or { IsPlayerControlled: true } or { Type: FieldObjectType.Goalkeeper }) return;
        if (man == carrier || man.IsLocked) return;

        float distance = Vector3.Distance(man.Position, carrier.Position);
        if (distance is < Near or > Far) return;
        bool ahead = (man.Position.X - carrier.Position.X) * team.FieldSide.Attack() > 0;
        man.Controller.Show(carrier.Type == FieldObjectType.Goalkeeper ? Gesture.Clap : ahead && IsFree(man) ? Gesture.Call : Gesture.Point);
    }

    /// <summary>
    /// Purely visual: now and then a free player asks for the ball with his arm, and a defender points at it. The user's player keeps his arms to
    /// himself.
    /// </summary>
    protected override void LateUpdate()
    {
        if (World.IsUnseen) return;
        SoccerPlayer? carrier = Game.IsPlaying ? Ball.Instance?.Owner as SoccerPlayer : null;
        SoccerPlayer? caller = carrier == null ? null : FindCaller(carrier);
        foreach (Team team in Teams)
            foreach (SoccerPlayer? man in team.Players)
                if (man is { IsDummy: false } && man.Object.Get<Animator>() is { } animator)
                    animator.Body.PointsAt = carrier == null || man.IsPlayerControlled || man.Type == FieldObjectType.Goalkeeper ? null
                        : man == caller ? Wants(man, animator.Offbeat)
                        : man.ParentTeam != carrier.ParentTeam ? Shows(man, carrier, animator.Offbeat) : null;
    }

    private SoccerPlayer? lastCaller;
    private double lastRound = -1;

    /// <summary>Only one player calls at a time, or nobody would be noticed. In each round it is somebody else's turn.</summary>
    private SoccerPlayer? FindCaller(SoccerPlayer carrier)
    {
        const float lasts = 2.3f; // seconds of a round
        const float calls = 0.6f; // share of the round in which the player calls
        const float behind = 6; // units
        const float golden = 0.618f; // steps of this size mix the order, so that neighbours never follow each other
        double round = Math.Floor(Time.Now / lasts);
        if (Time.Now / lasts - round > calls) return null;
        if (round == lastRound) return lastCaller?.ParentTeam == carrier.ParentTeam && lastCaller != carrier ? lastCaller : null;
        SoccerPlayer? next = null;
        double soonest = 1;
        foreach (SoccerPlayer? man in carrier.ParentTeam!.Players)
        {
            if (man is null or { IsDummy: true } or { IsPlayerControlled: true } or { Type: FieldObjectType.Goalkeeper } || man == carrier) continue;
            double turn = (man.ID * golden + round * golden * golden) % 1;
            Vector3 way = man.Position - carrier.Position;
            bool isThere = way.Length() is > Near and < Far && way.X * carrier.ParentTeam.FieldSide.Attack() > -behind;
            if (turn < soonest && isThere && IsFree(man)) (next, soonest) = (man, turn);
        }
        if (next != null) (lastCaller, lastRound) = (next, round);
        return next;
    }

    /// <summary>Some wave, others point where they are going to run.</summary>
    private static Vector3 Wants(SoccerPlayer man, float offbeat)
    {
        const float high = 12, far = 9, chest = 2; // units
        return man.Position + (offbeat < 0.5f ? Vector3.UnitY * high + man.Object.Forward : Vector3.UnitY * chest + man.Object.Forward * far);
    }

    private Vector3? Shows(SoccerPlayer man, SoccerPlayer carrier, float offbeat)
    {
        const float every = 7.1f; // seconds
        const float share = 0.09f; // of that time
        const float chest = 2.5f; // units
        if ((Time.Now / every + offbeat * 31) % 1 > share || Vector3.Distance(man.Position, carrier.Position) is < Near or > Far) return null;
        return carrier.Position + Vector3.UnitY * chest;
    }

    /// <summary>Reacts when a goalkeeper has caught a shot.</summary>
    private void MournChance()
    {
        if (Ball.Instance is not { Owner: { } carrier } ball || ReferenceEquals(carrier, lastCarrier)) return;
        lastCarrier = carrier;
        if (carrier.Type != FieldObjectType.Goalkeeper || ball.PreviousOwner is not SoccerPlayer shooter) return;
        if (shooter.ParentTeam != carrier.ParentTeam && Vector3.Distance(shooter.Position, carrier.Position) < Far) Mourn(shooter);
    }

    /// <summary>Reacts when a shot has gone past the post or over the bar.</summary>
    private void MournMiss()
    {
        if (Ball.Instance is not { HasOwner: false, PreviousOwner: SoccerPlayer { ParentTeam: { } team } shooter } ball) return;
        if (ball.IsJustWide && ball.Position.X * team.FieldSide.Attack() > 0) Mourn(shooter);
    }

    private readonly HashSet<SoccerPlayer> felled = [];

    /// <summary>Players who were brought down complain as soon as they are up again.</summary>
    private void Complain()
    {
        foreach (Team team in Teams)
            foreach (SoccerPlayer? man in team.Players)
            {
                if (man is not { IsDummy: false, Type: FieldObjectType.FieldPlayer }) continue;
                AbstractController body = man.Controller;
                if (body.WasFelled) felled.Add(man);
                else if (felled.Count > 0 && !body.IsOnTheGround && body.CanUpdateMovement && felled.Remove(man) && !man.HasBall && !man.IsPlayerControlled)
                    body.Show(Gesture.Embrace);
            }
    }

    private void Mourn(SoccerPlayer shooter)
    {
        if (MayDespair(shooter)) shooter.Controller.Show(Gesture.Despair);
        SoccerPlayer? mate = shooter.ParentTeam!.GetClosestPlayer(shooter.Position, shooter);
        if (mate != null && Vector3.Distance(mate.Position, shooter.Position) < FeelsWithHim) Run(MournLater(mate));
    }

    private static IEnumerator<Wait> MournLater(SoccerPlayer mate)
    {
        yield return Wait.Seconds(0.25f);
        if (MayDespair(mate)) mate.Controller.Show(Gesture.Despair);
    }

    private static bool MayDespair(SoccerPlayer man) => man is { IsLocked: false, IsDummy: false, HasBall: false, Type: FieldObjectType.FieldPlayer };

    private bool IsFree(SoccerPlayer man)
    {
        foreach (Team team in Teams)
            foreach (SoccerPlayer? p in team.Players)
                if (p != null && p.ParentTeam != man.ParentTeam && Vector3.DistanceSquared(p.Position, man.Position) < Room * Room) return false;
        return true;
    }
}
