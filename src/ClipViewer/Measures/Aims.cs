/*
 * Samples what the camera shows while the user's field player has the ball in open play. Watch
 * first notes which team-mates are visible, then checks the goal in each frame in which he faces
 * it, and free men ahead in every sixth frame. Both checks add to static tallies of missing and
 * total samples, which Tell turns into percentages and seconds after the last match. Who was seen
 * when is kept per match.
 */
using Corvane.Dravolin.Foundation;
using Corvane.Dravolin.Pitch.Teams;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>Whether the user's possible targets are in the picture while he has the ball: the whole goal, and free team-mates ahead.</summary>
internal sealed class Aims(MatchWatch match)
{
    /// <summary>Distances to the goal in metres, from close range to where nobody shoots.</summary>
    private static readonly float[] Bands = [12, 17, 21, 25, 30];
    private const float Wing = 24; // units from the centre; there he is on the wing
    private const float Runs = 8; // units per second
    private const float Sprints = 13; // units per second
    private const float LongestPass = 70; // units; nobody passes farther
    /// <summary>
    /// Units by which a team-mate must be nearer to the opponents' end than the carrier to count as
    /// ahead. LookForMates compares it with a difference in X.
    /// </summary>
    private const float Ahead = 4; // frames between two checks
    /// <summary>
    /// Frames with the ball from one search for team-mates to the next. At 60 frames a second that
    /// makes ten searches a second, and each stands for 0.1 s in the results.
    /// </summary>
    private const int Every = 6;
    /// <summary>Seconds for which a user remembers where somebody is.</summary>
    private const float Remembers = 1.5f;

    private static readonly SortedDictionary<string, (int Missing, int Of)> Goals = [], Mates = [];
    private static readonly Episodes Missed = new();

    private readonly Dictionary<SoccerPlayer, double> seen = [];
    private int frame;

    public void Watch(Game game, double now, float dt)
    {
        if (!game.IsPlaying || game.State != GameState.Match || game.IsThrowIn || game.ControlledPlayer is not { ParentTeam: { } team } me) return;
        // Must come before the check for the ball: men are remembered while others have it too, so
        // one who leaves the picture just before the user gets the ball still counts as just gone.
        foreach (SoccerPlayer? mate in team.Players)
            if (mate != null && IsWhole(game, mate)) seen[mate] = now;
        if (!me.HasBall || me.Type != FieldObjectType.FieldPlayer) return;
        float attack = team.FieldSide.Attack();
        if (attack * me.Object.Forward.X > 0.3f) LookAtGoal(game, me, attack, now, dt);
        if (frame++ % Every == 0) LookForMates(game, me, attack, now);
    }

    private void LookAtGoal(Game game, SoccerPlayer me, float attack, double now, float dt)
    {
        Vector3 goal = new(attack * PitchMeasures.HalfLength, 0, 0);
        float away = Vector3.Distance(goal, me.Position.Flat()) / Core.PixelsToMeters, pace = me.Controller.RealAvgSpeed;
        // Takes the first limit above the distance: 18 m gives "up to 21 m", and exactly 12 m
        // gives "up to 17 m". From 30 m on there is no band, and the frame is not counted.
        int band = Array.FindIndex(Bands, far => away < far);
        if (band < 0) return;
        bool isMissing = false;
        foreach (float z in (ReadOnlySpan<float>)[-PitchMeasures.GoalHalfWidth, PitchMeasures.GoalHalfWidth])
            isMissing |= !game.Camera.Sees(goal with { Z = z }) || !game.Camera.Sees(goal with { Y = PitchMeasures.GoalHeight, Z = z });
        string where = MathF.Abs(me.Position.Z) < Wing ? "middle" : "wing";
        // The same frame goes into three groupings, by place, direction and pace, so the rows of
        // the printed table must not be added up across them.
        Count(Goals, $"up to {Bands[band]} m, {where}", isMissing);
        Count(Goals, attack > 0 ? "to the right" : "to the left", isMissing);
        Count(Goals, pace > Sprints ? "who sprints" : pace > Runs ? "who runs" : "who walks or stands", isMissing);
        if (isMissing) Missed.See($"no whole goal up to {Bands[band]} m, {where}", match.Name, now, dt);
    }

    private void LookForMates(Game game, SoccerPlayer me, float attack, double now)
    {
        foreach (SoccerPlayer? mate in me.ParentTeam!.Players)
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer } || mate == me || attack * (mate.Position.X - me.Position.X) < Ahead) continue;
            float away = Vector3.Distance(mate.Position, me.Position);
            if (away > LongestPass || !IsFree(mate, me, game.OtherTeam(me.ParentTeam)!)) continue;
            bool isMissing = !IsWhole(game, mate);
            Count(Mates, $"up to {MathF.Ceiling(away / Core.PixelsToMeters / 10) * 10:00} m", isMissing);
            // A man who has not been seen in this match gets minus infinity, so his absence is too
            // long to count as just gone.
            bool hasGone = isMissing && now - seen.GetValueOrDefault(mate, double.NegativeInfinity) < Remembers;
            Count(Mates, "he has just left the picture", hasGone);
            string who = $"{match.Name} {Array.IndexOf(me.ParentTeam.Players, mate)}";
            if (hasGone) Missed.See("a free man has left the picture", who, now, Every * MatchWatch.Step);
        }
    }

    /// <summary>A ground pass reaches him before any opponent.</summary>
    private static bool IsFree(SoccerPlayer mate, SoccerPlayer passer, Team opponents)
    {
        const float room = 6, reach = 2, wider = 0.18f; // units; the longer the pass takes, the farther opponents get
        Vector3 way = (mate.Position - passer.Position).Flat();
        return !opponents.Players.Any(man =>
        {
            if (man == null) return false;
            // How far along the pass the opponent stands, 0 at the passer and 1 at the receiver.
            // The length is not zero, because the receiver is at least 4 units ahead. The blocked
            // strip widens on the way: halfway along a pass of 40 units it reaches 2 + 0.18 * 0.5
            // * 40 = 5.6 units to each side.
            float part = Mathx.Clamp01(Vector3.Dot(man.Position - passer.Position, way) / way.LengthSquared());
            return Vector3.Distance(man.Position, mate.Position) < room
                || (part > 0 && Vector3.Distance(man.Position, passer.Position + way * part) < reach + wider * part * way.Length());
        });
    }

    /// <summary>His feet and most of his body are visible.</summary>
    private static bool IsWhole(Game game, SoccerPlayer man) =>
        game.Camera.Sees(man.Position.Flat()) && game.Camera.Sees(man.Position.Flat() with { Y = PitchMeasures.SeenHeight / 2 });

    private static void Count(SortedDictionary<string, (int Missing, int Of)> all, string what, bool isMissing)
    {
        (int missing, int of) = all.GetValueOrDefault(what);
        all[what] = (missing + (isMissing ? 1 : 0), of + 1);
    }

    public static void Tell()
    {
        Print("With the ball before the goal: it is not whole in the picture", Goals, 60);
        // Ten samples per man make a second, so two free men during one second count as two
        // seconds.
        Print("Free men ahead who are not in the picture", Mates, 60 / Every);
        Missed.Print();

        static void Print(string title, SortedDictionary<string, (int Missing, int Of)> all, int perSecond)
        {
            Console.WriteLine(title);
            foreach ((string what, (int missing, int of)) in all)
                Console.WriteLine($"{100f * missing / of,6:0.0} % of {(float)of / perSecond,5:0} s  {what}");
        }
    }
}
