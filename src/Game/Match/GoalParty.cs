using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match;

/// <summary>The scorer runs towards the camera, and four friends come to cheer round him. Everybody else is out of the picture.</summary>
internal sealed class GoalParty(Game game) : MatchPart(game)
{
    /// <summary>Where the friends come to stand, as the last camera sees it: beside him, and behind.</summary>
    private static readonly (float Along, float Behind)[] Places = [(2.4f, 0.7f), (-2.4f, 0.8f), (3.9f, 2.7f), (-3.8f, 3)];
    /// <summary>What their arms do as they come, each his own.</summary>
    private static readonly int[] Gestures = [PitchTalk.Embrace, PitchTalk.Joy, PitchTalk.Pump, PitchTalk.Wings];
    /// <summary>Units a second; whoever is slower has ended his slide or flight.</summary>
    private const float Dancing = 2;

    private SoccerPlayer? middle;

    public bool IsOn => middle != null;

    /// <summary>Behind the wipe he is put where all see his face as he comes, whatever way he ran off.</summary>
    /// <param name="eye">From him to the camera that ends the scene.</param>
    public void Stage(SoccerPlayer scorer, Vector3 eye, Vector3 meeting)
    {
        const float run = 13;
        middle = scorer;
        scorer.Controller.Celebrate(false);
        scorer.StopAll(true);
        scorer.Position = (meeting - eye * run) with { Y = scorer.Position.Y };
        scorer.SetAngle(Mathx.YawOf(eye));
        scorer.Controller.CelebrateRun(meeting);
        ShowFace(scorer);
    }

    public void Begin(SoccerPlayer scorer, Vector3 eye)
    {
        Team team = scorer.ParentTeam!;
        SoccerPlayer[] friends = [.. Game.Men.Where(p => p != scorer && p.ParentTeam == team && p.Type == FieldObjectType.FieldPlayer)
            .OrderBy(p => Vector3.DistanceSquared(p.Position, scorer.Position)).Take(Places.Length)];
        foreach (SoccerPlayer p in Game.Men)
            if (p is { Type: FieldObjectType.FieldPlayer } && p != scorer && !friends.Contains(p)) LeavePicture(p, team);
        Run(TurnBack(scorer, eye));
        Vector3 aside = new(-eye.Z, 0, eye.X);
        for (int i = 0; i < friends.Length; i++)
        {
            (float along, float behind) = Places[i];
            friends[i].Position = scorer.Position + aside * along - eye * (2 + behind * 1.5f);
            ShowFace(friends[i]);
            Run(Congratulate(friends[i], scorer, aside * along - eye * behind, eye, Gestures[i]));
        }
    }

    public void End()
    {
        middle = null;
        foreach (SoccerPlayer p in Game.Men)
            if (p.Object.Get<PlayerIK>() is { } eyes) eyes.Greets = null;
    }

    /// <summary>To those who look on, not to the ball in the net behind him.</summary>
    private void ShowFace(SoccerPlayer player)
    {
        if (player.Object.Get<PlayerIK>() is { } eyes) eyes.Greets = Game.Camera.Object;
    }

    /// <summary>The cameras look from the scorers' half to the other goal: behind them nobody is in the way, wherever the scorer runs.</summary>
    private static void LeavePicture(SoccerPlayer player, Team scorers) =>
        player.Position = player.Position with { X = -scorers.FieldSide.Attack() * (PitchMeasures.HalfLength - 7) };

    /// <summary>Wherever his dance has left him looking: his face is what one wants to see.</summary>
    private IEnumerator<Wait> TurnBack(SoccerPlayer scorer, Vector3 eye)
    {
        const float degreesASecond = 160;
        yield return Wait.Frame; // his legs have stopped for the new picture, and with them his arms
        scorer.Controller.PlayUpperBodyAnim(scorer.Definition?.PlayerId % 2 == 0 ? PitchTalk.Wings : PitchTalk.Pump);
        while (true)
        {
            yield return Wait.Frame;
            if (middle != scorer) yield break;
            float off = Mathx.DeltaAngle(scorer.Object.Yaw, Mathx.YawOf(eye)), step = degreesASecond * Time.DeltaTime;
            if (scorer.Controller.RealAvgSpeed < Dancing) scorer.SetAngle(scorer.Object.Yaw + Math.Clamp(off, -step, step));
        }
    }

    private IEnumerator<Wait> Congratulate(SoccerPlayer mate, SoccerPlayer scorer, Vector3 beside, Vector3 eye, int gesture)
    {
        AbstractController legs = mate.Controller;
        legs.Celebrate(false);
        mate.StopAll(true);
        mate.SetAngle(Mathx.YawOf(eye));
        const float there = 0.8f, left = 3.5f, near = 6, room = 8, gently = 0.5f, breath = 1.3f;
        const float again = 1.6f; // when his arms have come down
        double cheersAt = Time.Now + Random.Range(0, breath / 2);
        bool isThere = false;
        while (true)
        {
            yield return Wait.Frame;
            if (middle != scorer) yield break;
            Vector3 place = scorer.Position + beside;
            float way = Vector3.Distance(mate.Position.Flat(), place.Flat());
            if (isThere && way < left) continue;
            if (isThere) legs.Celebrate(isThere = false); // the scorer dances on
            if (way <= there)
            {
                isThere = true;
                mate.StopAll();
                legs.LookAt(scorer.Position + eye * 3); // at him, and yet one sees their faces
                legs.Celebrate(true, run: false, Random.Range(0, 0.12f));
                continue;
            }
            legs.Haste = way < near ? gently : 1; // else he would run into his arms, and through them
            if (way > room || scorer.Controller.RealAvgSpeed < Dancing) legs.MovePlayerTo(place, allowSprint: false, isDirection: false);
            else mate.StopAll(); // let him slide or fly first
            if (Time.Now < cheersAt) continue;
            legs.PlayUpperBodyAnim(gesture);
            cheersAt = Time.Now + again;
        }
    }
}
