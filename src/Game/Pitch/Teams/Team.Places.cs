namespace Corvane.Dravolin.Pitch.Teams;

/// <summary>Where everybody stands: run-out, kick-off, restarts, change of ends.</summary>
public sealed partial class Team
{
    /// <summary>While a throw-in is prepared, players stay within this distance of the middle.</summary>
    public const float ThrowinMaxAllowedZ = 40;
    /// <summary>Units around the centre that must stay free, and how far players in there step back.</summary>
    private const float FreeCentre = 20;

    private bool isVybeh;

    // ---------------------------------------------------------------- run-out and stop

    /// <summary>The players run out of the tunnel, one after another.</summary>
    public void Vybeh(Vector3 entryPos)
    {
        if (!isVybeh) Run(RunOut(entryPos));
    }

    /// <summary>They come in two lanes. Those whose places are farthest to the side run on the outside, so that nobody crosses another one's way.</summary>
    private IEnumerator<Wait> RunOut(Vector3 entryPos)
    {
        const float apart = 0.38f; // seconds
        const float aside = 0.7f; // units
        isVybeh = true;
        SoccerPlayer[] men = [.. players.OfType<SoccerPlayer>().Where(p => p.Type != FieldObjectType.Goalkeeper)];
        SoccerPlayer[] outside = [.. men.OrderByDescending(FarToTheSide).Take((men.Length + 1) / 2)];
        foreach (SoccerPlayer man in men)
        {
            Vector3 lane = Vector3.UnitX * (MathF.Sign(entryPos.X) * (outside.Contains(man) ? aside : -aside));
            man.Position += lane;
            man.Vybeh(entryPos + lane);
            yield return Wait.Seconds(apart);
            if (!isVybeh) yield break;
        }
        isVybeh = false;

        float FarToTheSide(SoccerPlayer man) => MathF.Abs(man.DefaultFormationPosition.X) / (entryPos.Z - man.DefaultFormationPosition.Z);
    }

    public void StopVybeh()
    {
        isVybeh = waits = false;
        foreach (SoccerPlayer? p in players)
            if (p is { IsDummy: false }) p.Controller.Stretch(false);
    }

    private bool waits;

    /// <summary>Before a kick-off, players away from the ball loosen up, each when he feels like it.</summary>
    public void LoosenUp()
    {
        const float longest = 2.2f; // seconds
        const float golden = 0.618f; // steps of this size mix the order of the players
        waits = true;
        foreach (SoccerPlayer? p in players)
            if (p is { IsDummy: false, Type: FieldObjectType.FieldPlayer } && p.Position.Length() > FreeCentre)
                Run(LoosenUp(p, p.ID * golden % 1 * longest));
    }

    private IEnumerator<Wait> LoosenUp(SoccerPlayer man, float after)
    {
        yield return Wait.Seconds(after);
        if (waits) man.Controller.LoosenUp();
    }

    public void StopAllPlayers(bool force = false, bool includeGoalkeeper = true)
    {
        foreach (SoccerPlayer? p in players)
        {
            if (p is { Type: FieldObjectType.Goalkeeper } && !includeGoalkeeper) p.Controller.StopCharacter(false);
            else p?.StopAll(force);
        }
    }

    public void ForceStopAllPlayers()
    {
        foreach (SoccerPlayer? p in players) p?.Controller.ForceStop();
    }

    public void WalkAllPlayers()
    {
        foreach (SoccerPlayer? p in players) p?.Walk();
    }

    // ---------------------------------------------------------------- formation and ends

    public void ResetAllPlayers(bool useLerp = false, float lerp = 0)
    {
        float facing = Stadium.Instance?.StartRotation((int)FieldSide) ?? 0;
        foreach (SoccerPlayer? p in players)
        {
            if (p is not { IsDummy: false }) continue;
            p.Controller.Cry(false);
            p.Controller.Celebrate(false);
            p.StopAll(true);
            if (p.Type == FieldObjectType.Goalkeeper) p.Controller.ResetPosition();
            else
            {
                p.SetAngle(facing);
                p.ResetPosition(useLerp, lerp);
            }
        }
    }

    public void SetupBrankarByFieldSide()
    {
        if (Brankar is not { } keeper) return;
        Branka = Stadium.Instance?.Branka((int)FieldSide) ?? Branka;
        if (Branka is not { } goal) return;
        keeper.SetPosition(goal.BrankarSpot, useDefaultY: true);
        keeper.SetAngle(goal.BrankarAngle);
        keeper.Controller.UpdateBasePosition();
        keeper.Controller.UpdateBaseRotation();
        goal.SetBrankar(keeper);
    }

    public void SetupPlayersByFieldSide(bool resetPosition)
    {
        foreach (SoccerPlayer? p in players)
        {
            if (p == null) continue;
            // The goalkeeper already stands in his goal.
            p.ResetRegions3rdGen(resetPosition && p.Type != FieldObjectType.Goalkeeper);
            if (Stadium.Instance is { } stadium) p.SetAngle(stadium.StartRotation((int)FieldSide));
        }
    }

    public void SwitchSide()
    {
        FieldSide = FieldSide.Other();
        SetupBrankarByFieldSide();
        SetupPlayersByFieldSide(true);
        TeamAI?.SwitchSide();
    }

    // ---------------------------------------------------------------- restarts

    /// <summary>Moves everybody out of the area in which a penalty is taken.</summary>
    /// <param name="s">The side of that area.</param>
    public void PenaltyPosition(int s, bool rotation)
    {
        if (Stadium.Instance is not { } stadium) return;
        foreach (SoccerPlayer? p in players)
        {
            if (p == null) continue;
            if (p.Type == FieldObjectType.Goalkeeper)
            {
                p.Controller.ResetPosition();
                continue;
            }
            p.SetPosition(stadium.PenaltySafePosition(p.Position, s), useDefaultY: false);
            if (rotation) p.SetAngle(stadium.StartRotation((int)FieldSide.Other()));
        }
    }

    /// <param name="exception">The thrower.</param>
    public void EnsureNobodyInAut(SoccerPlayer? exception)
    {
        foreach (SoccerPlayer? p in players)
        {
            if (p == null || p == exception) continue;
            if (p.Type == FieldObjectType.Goalkeeper) p.Controller.ResetPosition();
            Vector3 at = p.Position;
            p.SetPosition(at with { Z = Math.Clamp(at.Z, -ThrowinMaxAllowedZ, ThrowinMaxAllowedZ) }, useDefaultY: false);
        }
    }

    // Relative to the thrower: along the line and into the pitch.
    private static readonly Vector2[] ThrowInPlaces = [new(-12, 13), new(10, 15), new(-1, 27)];
    private const float MarksFrom = 5; // units between an opponent and the player he marks

    /// <summary>Three players come close: the thrower's team-mates to receive the ball, opponents to stand between them and their own goal.</summary>
    /// <param name="thrower">Null if the other team throws.</param>
    /// <returns>The players who came, in the order of the places.</returns>
    public List<SoccerPlayer> ComeForThrowIn(Vector3 spot, SoccerPlayer? thrower)
    {
        var placed = new List<SoccerPlayer>();
        foreach (Vector2 offset in ThrowInPlaces)
        {
            float behind = thrower is null ? FieldSide.Attack() * MarksFrom : 0;
            Vector3 place = new(spot.X + offset.X - behind, 0, spot.Z - MathF.Sign(spot.Z) * offset.Y);
            place.X = Math.Clamp(place.X, MarksFrom - PitchMeasures.HalfLength, PitchMeasures.HalfLength - MarksFrom);
            if (!Place(place, placed, thrower)) break;
        }
        return placed;
    }

    /// <summary>Puts the closest player there who hasn't been placed yet.</summary>
    private bool Place(Vector3 place, List<SoccerPlayer> placed, SoccerPlayer? except = null)
    {
        SoccerPlayer? nearest = null;
        foreach (SoccerPlayer? p in players)
        {
            if (p is not { Type: FieldObjectType.FieldPlayer } || p == except || placed.Contains(p)) continue;
            if (nearest is null || Vector3.DistanceSquared(p.Position, place) < Vector3.DistanceSquared(nearest.Position, place)) nearest = p;
        }
        if (nearest is null) return false;
        nearest.SetPosition(place, useDefaultY: true);
        placed.Add(nearest);
        return true;
    }

    /// <summary>At a corner, each of these opponents gets somebody at his side, between him and the goal.</summary>
    /// <returns>The markers, in the order of the opponents.</returns>
    public List<SoccerPlayer> MarkAtCorner(IEnumerable<SoccerPlayer> opponents)
    {
        const float atHisSide = 2.5f; // units
        var markers = new List<SoccerPlayer>();
        foreach (SoccerPlayer opponent in opponents)
            if (!Place(opponent.Position - Vector3.UnitX * (FieldSide.Attack() * atHisSide), markers)) break;
        return markers;
    }

    /// <summary>Moves everybody who would stand in an opponent to that one's side.</summary>
    public void StandBeside(Team opponents)
    {
        const float apart = 2.5f; // units
        foreach (SoccerPlayer? p in players)
        {
            if (p is not { IsDummy: false, Type: FieldObjectType.FieldPlayer } || opponents.GetClosestPlayer(p.Position) is not { } rival) continue;
            Vector3 way = (p.Position - rival.Position).Flat();
            if (way.Length() < apart) p.Position = rival.Position + way.Normalized() * apart;
        }
    }

    public void EnsureNobodyInCenter(Vector3 center)
    {
        foreach (SoccerPlayer? p in players)
        {
            if (p == null) continue;
            Vector3 at = p.Position;
            if (Math.Abs(at.X - center.X) < FreeCentre && Math.Abs(at.Z - center.Z) < FreeCentre) at.X += at.X > 0 ? FreeCentre : -FreeCentre;
            p.SetPosition(at, useDefaultY: false);
        }
    }

    /// <param name="f">The points for a corner at the bottom end of the right goal line.</param>
    /// <param name="side">The goal line where the corner is taken.</param>
    /// <returns>The corner taker, if this team attacks. He is placed elsewhere.</returns>
    public SoccerPlayer? ApplyCornerFormation(CornerKickFormation? f, Vector3 lookPos, bool attackers, FieldSide side, StadiumCornerSide cornerSide)
    {
        SoccerPlayer? taker = attackers ? GetCornerKickShooter() : null;
        int next = 0;
        foreach (SoccerPlayer? p in players)
        {
            if (p == null || p.Type == FieldObjectType.Goalkeeper || p == taker) continue;
            if (f?.PositionByIndex(next++) is not { } point) break;
            if (side == FieldSide.Left) point.X = -point.X;
            if (cornerSide == StadiumCornerSide.Top) point.Z = -point.Z;
            p.SetPosition(point, useDefaultY: true);
            p.Controller.LookAt(lookPos);
        }
        return taker;
    }
}
