using Corvane.Dravolin.Audio;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>Decides how a tackle ends.</summary>
internal sealed class Tackling(SoccerPlayer player) : PlayerPart(player)
{
    // Distances are in units.
    private const float UsersTackleDist = 3; // the user's reach is longer, because nobody presses as exactly as the computer
    private const float RoundHim = 2.7f; // who only stands there can't keep a foot away with his body
    private const float SlideDist = 3; // a slide wins balls closer than this
    private const float TackleLoosens = 1.2f; // how far a tackle knocks the ball away
    private const float SlideLoosens = 20; // the same for a slide
    private const float SlidePower = 0.4f; // so weak that the ball stops about there instead of rolling on to the next opponent
    private const float Legs = 1.1f; // how far to the side of a player the ball gets past him

    // He knocks the ball in the direction in which his team would be first at a ball this far away.
    private const float LooksAhead = 15;
    // He tries this many directions to either side, so many degrees apart.
    private const int KnockTurns = 5;
    private const float KnockTurn = 20;

    /// <summary>He is passing, throwing or shooting. The late end of an earlier movement, cut short by a restart, must not interrupt that.</summary>
    public bool IsReleasing => IsLocked && Player.State is (PlayerState.Passing or PlayerState.Shooting);

    public void FinishTackling(bool slide)
    {
        if (IsReleasing) return;
        Player.Lock(false);
        if (slide) FinishSlideTackle(); else FinishNormalTackle();
        Player.ChangeState(PlayerState.Idle);
    }

    public float DistanceOverGround(FieldObject o) => (o.Position - Position).Flat().Length();

    private void FinishNormalTackle()
    {
        SoccerPlayer? victim = Player.TackleTarget;
        Player.TackleTarget = null;
        if (victim == null) return;
        if (victim.Ball is not { } ball)
        {
            // The carrier saw him come and played the ball away in time.
            if (IsPlayerControlled && !Player.TimesHisTackle && !Player.HasBall) Controller.Overreach(victim.Position);
            return;
        }
        if (victim.Type == FieldObjectType.Goalkeeper && victim.BallInHands) return;
        float reach = IsPlayerControlled && Player.TimesHisTackle ? UsersTackleDist : victim.Lingers ? RoundHim : Core.TackleDist;
        bool reaches = DistanceOverGround(ball) < reach;
        if (reaches && MayTackle(victim, Player.TimesHisTackle))
        {
            Game?.TackleLine?.Show(false);
            Tell(GameStatType.Tackle);
            victim.Controller.Indicators?.SetIsTacklee(false);
            victim.SafeUnlock(); // he may have been about to kick it
            WinBall(victim, ball, slide: false);
            return;
        }
        if (reaches && victim is { IsPlayerControlled: true, Controller.IsSpecialMove: true }) Count(GameStatType.TrickTackle);
        if (reaches && (IsPlayerControlled || victim.IsReleasing)) return; // the opponent kicks the ball against his leg
        Controller.Overreach(ball.Position);
        victim.Controller.WinDuel();
    }

    /// <summary>Seconds in which getting the ball still belongs to the same slide or tackle.</summary>
    private const float JustNow = 1.5f;

    private double slid = double.NegativeInfinity, won = double.NegativeInfinity, told = double.NegativeInfinity;

    public bool HasJustSlid => Time.Now - slid < JustNow;

    public bool MayWinBySlide
    {
        get
        {
            const float farthest = 9, besideHim = -1; // units
            if (!Controller.IsSlideFull() || !IsLocked || GameBall is not { } ball) return false;
            Vector3 way = (ball.Position - Position).Flat();
            return way.Length() < farthest && Vector3.Dot(way, Player.Object.Forward) > besideHim;
        }
    }

    public void BeginSlide() => slid = Time.Now;

    /// <summary>
    /// The foot of the user's player may also be quicker than a kick that the carrier has already begun. If the user neither steers him nor picks the
    /// moment, he must be right at the ball for that.
    /// </summary>
    public bool MayTackle(BallOwner carrier, bool isTimed)
    {
        const float rightThere = 2.6f; // units
        return carrier.CanBeTackled || (IsPlayerControlled && Game is { IsMatch: true, IsThrowIn: false }
            && carrier is SoccerPlayer { IsReleasing: true, IsThrowIn: false, BallInHands: false, Ball: { } ball }
            && (isTimed || DistanceOverGround(ball) < rightThere));
    }

    /// <summary>
    /// The user's slide wins every ball that it touches, also one that the carrier has just got or is about to kick. Only a trick takes it out of reach.
    /// </summary>
    public bool MaySlideAt(BallOwner carrier) => carrier.CanBeTackled || (IsPlayerControlled && Game is { IsMatch: true, IsThrowIn: false }
        && carrier is SoccerPlayer { Type: FieldObjectType.FieldPlayer, IsThrowIn: false, Controller.IsSpecialMove: false });

    /// <summary>He could only reach the ball through the carrier's legs. That wins it in lessons only.</summary>
    public bool SlidesAtBackOf(BallOwner carrier)
    {
        if (Game is not { IsMatch: true } || GameBall is not { } ball) return false;
        Vector3 way = (ball.Position - Position).Flat(), there = (carrier.Position - Position).Flat();
        float ahead = Vector3.Dot(there, way) / MathF.Max(way.LengthSquared(), 0.01f);
        return ahead is > 0 and < 1 && (there - way * ahead).Length() < Legs && Vector3.Dot(there, carrier.Object.Forward) > 0;
    }

    /// <summary>Takes the ball from whoever has it, even if he slid at somebody else.</summary>
    private void FinishSlideTackle()
    {
        if (GameBall is not { Owner: SoccerPlayer victim } ball || victim.ParentTeam == ParentTeam) return;
        if (!MaySlideAt(victim) || SlidesAtBackOf(victim)) return;
        if ((victim.Type != FieldObjectType.FieldPlayer && victim.BallInHands) || DistanceOverGround(ball) >= SlideDist) return;
        Tell(GameStatType.SlideTackle);
        bool wasUsers = victim.IsPlayerControlled;
        victim.SafeUnlock(); // he may have been about to kick it
        Vector3 point = WinBall(victim, ball, slide: true);
        if (wasUsers) victim.Releases.HandOverWhileDown(point);
    }

    /// <summary>Counts a won ball that needed no tackle, or that he won just before the user took him over.</summary>
    public void CountTackle()
    {
        if (Time.Now - won >= JustNow)
        {
            GameStats.Instance?.Tackle((int)Player.TeamSide);
            Win();
        }
        if (Time.Now - told >= JustNow) Tell(HasJustSlid ? GameStatType.SlideTackle : GameStatType.Tackle);
    }

    /// <summary>Only the user's player counts for quests.</summary>
    private void Tell(GameStatType what)
    {
        if (!IsPlayerControlled) return;
        told = Time.Now;
        Count(what);
    }

    /// <summary>Plays the sound, and marks the user's player.</summary>
    private void Win()
    {
        won = Time.Now;
        AudioManager.Instance?.Play(Cues.Tackle, 1, Position);
        if (IsPlayerControlled) Controller.Indicators?.Won();
    }

    /// <summary>He meets the ball just as an opponent kicks it.</summary>
    public void Block(SoccerPlayer kicker, Ball ball, bool slides = false)
    {
        CountTackle();
        Player.SafeUnlock();
        Player.TackleTarget = null;
        Player.ChangeState(PlayerState.Idle);
        LoseIt(kicker, falls: false);
        if (slides) KnockAside(kicker, ball, slide: true); else TakeAway(kicker, ball);
    }

    /// <returns>Where the ball goes.</returns>
    private Vector3 WinBall(SoccerPlayer victim, Ball ball, bool slide)
    {
        GameStats.Instance?.Tackle((int)Player.TeamSide);
        Win();
        LoseIt(victim, falls: slide);
        if (slide) return KnockAside(victim, ball, slide);
        TakeAway(victim, ball);
        return ball.Position;
    }

    /// <summary>He gets the ball at once and runs on with it. Loose between the two players it would belong to nobody.</summary>
    private void TakeAway(SoccerPlayer victim, Ball ball)
    {
        if (OverTheLine(ball.Position) != null) KnockAside(victim, ball, slide: false);
        else
        {
            Controller.TackleWon(Player.Object.Forward);
            Player.GiveBall(ball);
            Controller.WinDuel();
        }
    }

    private Vector3 KnockAside(SoccerPlayer victim, Ball ball, bool slide)
    {
        ball.CountTouchOf(Player);
        Vector3 point = OverTheLine(ball.Position) ?? ball.Position + WhereToKnockIt(victim, ball) * (slide ? SlideLoosens : TackleLoosens);
        Controller.TackleWon(point - ball.Position);
        ball.PassTo(point, slide ? SlidePower : 1, updateStats: false);
        ball.WonFrom = victim;
        return point;
    }

    /// <summary>
    /// Close to the touch line or to his own goal line, a tackle only puts the ball out. Not right after a throw-in, or there would be no end to
    /// them, and not for the user's player, who keeps the ball.
    /// </summary>
    private Vector3? OverTheLine(Vector3 ball)
    {
        const float besideTouchLine = 14, besideGoalLine = 8; // units from the line
        const float besidePosts = 8; // units: the ball never goes closer past the own goal
        const float beyond = 10; // units that it goes beyond the line
        const float onceMore = 6; // seconds
        if (IsPlayerControlled || Game is not { IsMatch: true } || ParentTeam is not { } team || GameBall is { SinceThrow: < onceMore }) return null;
        if (PitchMeasures.HalfWidth - MathF.Abs(ball.Z) < besideTouchLine)
            return ball with { Z = MathF.CopySign(PitchMeasures.HalfWidth + beyond, ball.Z) };
        float toOwnLine = PitchMeasures.HalfLength + ball.X * team.FieldSide.Attack();
        return toOwnLine < besideGoalLine && MathF.Abs(ball.Z) > PitchMeasures.GoalHalfWidth + besidePosts
            ? ball with { X = MathF.CopySign(PitchMeasures.HalfLength + beyond, ball.X) } : null;
    }

    private void LoseIt(SoccerPlayer victim, bool falls)
    {
        victim.Releases.SetIsTackled();
        victim.GiveBall(null);
        victim.Controller.Stagger(falls, (victim.Position - Position).Flat());
    }

    /// <summary>Past the opponent and roughly forwards, to where his own team is first: a duel won should be a ball won.</summary>
    private Vector3 WhereToKnockIt(SoccerPlayer victim, Ball ball)
    {
        Vector3 best = Player.Object.Forward;
        float most = float.MinValue;
        for (int turn = -KnockTurns; turn <= KnockTurns; turn++)
        {
            Vector3 way = Vector3.Transform(Player.Object.Forward, Mathx.Turn(turn * KnockTurn)), there = ball.Position + way * LooksAhead;
            float lead = ToNearest(victim.ParentTeam, there, except: victim) - ToNearest(ParentTeam, there, except: null);
            if (IsInTheWay(victim, ball, way)) lead -= PitchMeasures.HalfWidth;
            if (MathF.Abs(there.Z) > PitchMeasures.HalfWidth || MathF.Abs(there.X) > PitchMeasures.HalfLength || lead <= most) continue;
            (best, most) = (way, lead);
        }
        return best;
    }

    private static bool IsInTheWay(SoccerPlayer man, Ball ball, Vector3 way)
    {
        Vector3 to = (man.Position - ball.Position).Flat();
        float ahead = Vector3.Dot(to, way);
        return ahead > 0 && (to - way * ahead).Length() < Legs;
    }

    private static float ToNearest(Team? team, Vector3 point, SoccerPlayer? except)
    {
        float least = PitchMeasures.HalfWidth;
        foreach (SoccerPlayer? p in team?.Players ?? [])
            if (p is { IsDummy: false } && p != except) least = MathF.Min(least, Vector3.Distance(p.Position, point));
        return least;
    }

    public void Count(GameStatType what)
    {
        if (Game is { IsMatch: true } match) match.StatUpdated((int)Player.TeamSide, what, complete: true);
    }
}
