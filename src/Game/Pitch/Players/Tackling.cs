using Corvane.Dravolin.Audio;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>Decides how a tackle ends.</summary>
internal sealed class Tackling(SoccerPlayer player) : PlayerPart(player)
{
    /// <summary>Nobody can press as exactly as the computer: the user's man gets his toe to balls a little farther off.</summary>
    private const float UsersTackleDist = 2.6f;
    /// <summary>A slide wins balls that are nearer than this.</summary>
    private const float SlideDist = 3;
    /// <summary>How far ahead he plays a won ball: a step or two if he is on his feet, and far from a slide.</summary>
    private const float TackleLoosens = 1.2f, SlideLoosens = 20;
    /// <summary>So weakly a slide plays the ball that it comes to rest about there, and does not roll on to the next opponent.</summary>
    private const float SlidePower = 0.4f;
    /// <summary>He plays it to the side where his team is first at a ball that is so far away.</summary>
    private const float LooksAhead = 15;
    /// <summary>How far beside a man the ball gets past him.</summary>
    private const float Legs = 1.1f;
    /// <summary>Degrees of a step to either side, and how many a foot can turn it.</summary>
    private const float KnockTurn = 20;
    private const int KnockTurns = 5;

    /// <summary>He passes, throws or shoots: the late end of an earlier movement, which a restart has cut short, must not break that off.</summary>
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
        if (victim is not { Ball: { } ball } || (victim.Type == FieldObjectType.Goalkeeper && victim.BallInHands)) return;
        float reach = IsPlayerControlled && Player.TimesHisTackle ? UsersTackleDist : Core.TackleDist;
        bool reaches = DistanceOverGround(ball) < reach;
        if (reaches && victim.Controller.CanBeTackled)
        {
            Game?.TackleLine?.Show(false);
            Tell(GameStatType.Tackle);
            victim.Controller.Indicators?.SetIsTacklee(false);
            WinBall(victim, ball, slide: false);
            return;
        }
        if (reaches && victim is { IsPlayerControlled: true, Controller.IsSpecialMove: true }) Count(GameStatType.TrickTackle);
        if (reaches && (IsPlayerControlled || victim.IsReleasing)) return; // the other one kicks it against his leg
        Controller.Overreach(ball.Position);
        victim.Controller.WinDuel();
    }

    /// <summary>Seconds in which a ball that he gets is the one he slid for, or the one that he has won already.</summary>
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

    /// <summary>His way to the ball leads through the carrier's legs: only lessons let him win it there.</summary>
    public bool SlidesAtBackOf(BallOwner carrier)
    {
        if (Game is not { IsMatch: true } || GameBall is not { } ball) return false;
        Vector3 way = (ball.Position - Position).Flat(), there = (carrier.Position - Position).Flat();
        float ahead = Vector3.Dot(there, way) / MathF.Max(way.LengthSquared(), 0.01f);
        return ahead is > 0 and < 1 && (there - way * ahead).Length() < Legs && Vector3.Dot(there, carrier.Object.Forward) > 0;
    }

    /// <summary>Takes the ball off whoever has it, whomever he was after.</summary>
    private void FinishSlideTackle()
    {
        if (GameBall is not { Owner: SoccerPlayer victim } ball || victim.ParentTeam == ParentTeam) return;
        if (!victim.CanBeTackled || SlidesAtBackOf(victim)) return;
        if ((victim.Type != FieldObjectType.FieldPlayer && victim.BallInHands) || DistanceOverGround(ball) >= SlideDist) return;
        Tell(GameStatType.SlideTackle);
        bool wasUsers = victim.IsPlayerControlled;
        Vector3 point = WinBall(victim, ball, slide: true);
        if (wasUsers) victim.Releases.HandOverWhileDown(point);
    }

    /// <summary>
    /// He went for the carrier and has the ball, though no tackle was needed for it; or it was won by the man who is steered from now on.
    /// </summary>
    public void CountTackle()
    {
        if (Time.Now - won >= JustNow)
        {
            GameStats.Instance?.Tackle((int)Player.TeamSide);
            Win();
        }
        if (Time.Now - told >= JustNow) Tell(HasJustSlid ? GameStatType.SlideTackle : GameStatType.Tackle);
    }

    /// <summary>Of the steered man, and only of him, it counts for quests.</summary>
    private void Tell(GameStatType what)
    {
        if (!IsPlayerControlled) return;
        told = Time.Now;
        Count(what);
    }

    /// <summary>It is heard, and seen under the man by whom the user has won it.</summary>
    private void Win()
    {
        won = Time.Now;
        AudioManager.Instance?.Play(Cues.Tackle, 1, Position);
        if (IsPlayerControlled) Controller.Indicators?.Won();
    }

    /// <summary>He meets the ball right where somebody plays it away.</summary>
    public void Block(SoccerPlayer kicker, Ball ball, bool slides = false)
    {
        CountTackle();
        Player.SafeUnlock();
        Player.TackleTarget = null;
        Player.ChangeState(PlayerState.Idle);
        LoseIt(kicker, falls: false);
        if (slides) KnockAside(kicker, ball, slide: true); else TakeAway(kicker, ball);
    }

    /// <returns>Where the ball is knocked to.</returns>
    private Vector3 WinBall(SoccerPlayer victim, Ball ball, bool slide)
    {
        GameStats.Instance?.Tackle((int)Player.TeamSide);
        Win();
        LoseIt(victim, falls: slide);
        if (slide) return KnockAside(victim, ball, slide);
        TakeAway(victim, ball);
        return ball.Position;
    }

    /// <summary>Foot against foot somebody has it, and runs on with it: between the two it would lie for nobody.</summary>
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
    /// Beside the touch line, or his own goal line, a foot from the side only puts it out; but not a throw-in again, or it would never end.
    /// What the user wins is his.
    /// </summary>
    private Vector3? OverTheLine(Vector3 ball)
    {
        const float besideTouchLine = 14, besideGoalLine = 8, beyond = 10, besidePosts = 8;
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

    /// <summary>Past his man and about ahead, where his own side is first: a duel won is a ball won.</summary>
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
