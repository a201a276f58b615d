namespace Corvane.Dravolin.Pitch.Teams;

/// <summary>What the cameras need after a goal: where they stand, and whether it was an own goal.</summary>
/// <param name="Cameras">The cameras used for this goal.</param>
/// <param name="Main">The last camera of the scene.</param>
public readonly record struct GoalShot(IReadOnlyList<Vector3> Cameras, Vector3 Main, bool IsOwnGoal);

/// <summary>Celebrations, disappointment and the ceremony.</summary>
public sealed partial class Team
{
    private const float CameraRoom = 15;

    /// <summary>Clears the view for the cameras after a goal, and puts team-mates near the scorer. Works on either team.</summary>
    public void SetGoalPlayerPositions(Team secondTeam, SoccerPlayer goalScorer, GoalShot shot)
    {
        if (Stadium.Instance is not { } stadium || goalScorer.ParentTeam is not { } scorers) return;
        int ahead = scorers.FieldSide.Attack();
        SoccerPlayer[] all = [.. players.Concat(secondTeam.players).OfType<SoccerPlayer>()];
        bool Stays(SoccerPlayer p) => p == goalScorer || p.IsDummy;

        foreach (SoccerPlayer p in all)
        {
            foreach (SoccerPlayer q in all)
                if (q != p && !Stays(q)) DrawApart(p, q);
            if (Stays(p)) continue;
            foreach (Vector3 camera in shot.Cameras)
                if (Vector3.Distance(p.Position, camera) is var d && d <= CameraRoom)
                    p.Position = new Vector3(camera.X + d * ahead, p.Position.Y, camera.Z);
        }

        // Opponents in the scorer's way are moved far behind him.
        float farX = stadium.Branka((int)scorers.FieldSide).Object.Position.X + 7 * ahead;
        foreach (SoccerPlayer? p in secondTeam.players)
            if (p is { IsDummy: false } && (p.Position.X - shot.Main.X + 5) * ahead >= 0) p.Position = p.Position with { X = farX };
        // A player who made room for others may now be next to the scorer.
        foreach (SoccerPlayer? p in secondTeam.players)
            if (p is { IsDummy: false }) DrawApart(goalScorer, p);

        if (scorers.players.Length >= 4) SendCompany(scorers, goalScorer, shot.Main, ahead);
        if (secondTeam.Brankar is { IsDummy: false } keeper)
        {
            Vector3 goal = stadium.Branka((int)scorers.FieldSide.Other()).Object.Position;
            keeper.Position = shot.IsOwnGoal ? goal : new Vector3(goal.X - 5 * ahead, keeper.Position.Y, goal.Z - 7.5f);
        }
    }

    /// <summary>Moves the second player away from the first until both have room, without leaving the pitch.</summary>
    private static void DrawApart(SoccerPlayer p, SoccerPlayer q)
    {
        Vector3 way = (q.Position - p.Position).Flat();
        if (way.Length() >= CameraRoom) return;
        Vector3 direction = way.Normalized() is var d && d != Vector3.Zero ? d : Vector3.UnitZ;
        Vector3 apart = p.Position + direction * CameraRoom;
        q.Position = new Vector3(Math.Clamp(apart.X, -PitchMeasures.HalfLength, PitchMeasures.HalfLength), q.Position.Y,
            Math.Clamp(apart.Z, -PitchMeasures.HalfWidth, PitchMeasures.HalfWidth));
    }

    private void SendCompany(Team scorers, SoccerPlayer scorer, Vector3 camera, int ahead)
    {
        // Goalkeepers stay in their goal.
        SoccerPlayer[] field = [.. scorers.players.OfType<SoccerPlayer>().Where(p => p.Type != FieldObjectType.Goalkeeper && p != scorer)];
        if (field.Length < 2) return;
        SoccerPlayer first = field[Random.Range(0, field.Length)];
        SoccerPlayer[] rest = [.. field.Where(p => p != first)];
        SoccerPlayer second = rest[Random.Range(0, rest.Length)];
        (Vector3 a, Vector3 b) = ahead > 0
            ? (new Vector3(25, 0, 21.5f), new Vector3(30, 0, 9))
            : (new Vector3(-25, 0, -22), new Vector3(-15, 0, -32));
        float height = second.Position.Y;
        first.Position = (camera + a) with { Y = height };
        second.Position = (camera + b) with { Y = height };
    }

    // ---------------------------------------------------------------- joy and sorrow

    public void Celebrate(bool c) => Celebrate(c, null, null);

    /// <param name="celebrationPoint">Where the scorer runs.</param>
    public void Celebrate(bool c, Vector3? celebrationPoint, SoccerPlayer? scorer)
    {
        foreach (SoccerPlayer? p in players)
        {
            if (p == null || p == scorer) continue;
            if (!p.IsDummy) TurnSomewhere(p, alsoSpeed: true);
            p.Controller.Celebrate(c, run: false, p.IsDummy ? 0 : Random.Range(0, 0.12f));
        }
        if (scorer == null || celebrationPoint is not { } point) return;
        scorer.StopAll(true);
        scorer.Controller.CelebrateRun(point);
    }

    public void Cry(bool c)
    {
        foreach (SoccerPlayer? p in players)
        {
            if (p == null) continue;
            if (p.Type != FieldObjectType.Goalkeeper) TurnSomewhere(p, alsoSpeed: false);
            p.Controller.Cry(c, rootMotion: true, animId: 0, Random.Range(0, 0.12f));
            p.Controller.SetAnimSpeed(Random.Range(0.9f, 1.2f));
        }
    }

    private void TurnSomewhere(SoccerPlayer p, bool alsoSpeed)
    {
        float angle = Random.Range(0, 360f);
        if (!p.Controller.IsMoving) p.SetAngle(angle); // a runner keeps looking where he runs
        if (alsoSpeed) p.Controller.SetAnimSpeed(Random.Range(0.9f, 1.2f));
    }

    public void ResetAnimSpeed()
    {
        foreach (SoccerPlayer? p in players) p?.Controller.SetAnimSpeed(Game?.BaseAnimSpeed ?? 1);
    }

    public void BlockGoalPlayerAnimations(bool t)
    {
        foreach (SoccerPlayer? p in players) p?.Controller.BlockGoalAnimations(t);
    }

    public void LookAt(Vector3 lookAtPos, bool skipGk)
    {
        foreach (SoccerPlayer? p in players)
            if (p is { IsDummy: false } && !(skipGk && p.Type == FieldObjectType.Goalkeeper))
                p.Controller.LookAt(lookAtPos with { Y = p.Controller.DefaultY });
    }

    // ---------------------------------------------------------------- ceremony

    /// <summary>Puts the captain on the first point with the trophy, and the others around him.</summary>
    /// <param name="captainId">0 picks the first player.</param>
    /// <returns>The player with the trophy.</returns>
    public SoccerPlayer? TrophyCelebration(int captainId)
    {
        SoccerPlayer? holder = GatherAround(captainId);
        holder?.Controller.HoldTrophy(true);
        return holder;
    }

    /// <summary>The whole team cheers around one player, where the trophy is lifted.</summary>
    /// <param name="id">0 picks the first player.</param>
    public SoccerPlayer? GatherAround(int id)
    {
        TeamPositionsBase? points = Stadium.Instance?.TrophyPositions;
        if (points?.PositionByIndex(0) is not { } target) return null;
        SoccerPlayer? middle = null;
        int next = 1;
        foreach (SoccerPlayer? p in players)
        {
            if (p == null) continue;
            if (middle == null && (id == 0 || p.ID == id))
            {
                middle = p;
                p.SetPosition(target, useDefaultY: true);
                continue;
            }
            if (points.PositionByIndex(next++) is not { } point) break;
            p.SetPosition(point, useDefaultY: true);
            p.Controller.LookAt(target - new Vector3(0, 0, 8)); // past him, towards the camera in the middle of the pitch
            p.Controller.Celebrate(true, run: false, Random.Range(0, 1f));
        }
        return middle;
    }

    /// <summary>The losing team lines up.</summary>
    public void SeciHet()
    {
        if (Stadium.Instance is not { } stadium) return;
        const float apart = 4;
        Vector3 spot = stadium.PlayerPenaltyPoint((int)FieldSide);
        for (int i = 0; i < players.Length; i++)
            players[i]?.SetPosition(spot + new Vector3(0, 0, apart * (i - players.Length / 2)), useDefaultY: false);
    }

    /// <summary>Everybody walks off to the dressing room at his own pace.</summary>
    public void DoSatne()
    {
        const float slowest = 1.5f, quicker = 0.9f;
        const int paces = 4;
        foreach (SoccerPlayer? p in players)
        {
            // A goalkeeper stays, and keeps a ball that he holds.
            if (p is { Type: FieldObjectType.FieldPlayer } && p.Walk())
            {
                p.DoSatne();
                p.Controller.Haste = slowest + p.ID % paces * quicker;
            }
        }
    }
}
