using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// What becomes of the carriers whom the user's player reaches with tackle held: whether he wins the ball, they play it to nobody or to each other,
/// or he is left behind. Also how soon one sees him try.
/// </summary>
internal sealed class Arrivals(MatchWatch match)
{
    private const float AtHim = 3; // units to the carrier or the ball; this close, he has arrived, and also once he puts out a foot
    private const float LeftBehind = 8; // units; the carrier got away
    private const float JustHeld = 0.3f; // seconds: people press beside the carrier, and not all the time
    private const float SeenAtOnce = 0.25f; // seconds

    private const string Wins = "wins the ball", Strays = "their pass strays", PassOn = "they pass on", Shoot = "they shoot",
        IsBeaten = "is left behind", Stops = "play stops";

    private static readonly SortedDictionary<string, List<string>> Found = [];
    private static readonly List<float> UntilTry = [];
    private static double theirs;

    private SoccerPlayer? carrier;
    private string who = "";
    private double began, held = double.NegativeInfinity;
    private bool tries;

    public void Watch(Game game, SoccerPlayer me, double now, float dt)
    {
        Ball ball = game.Ball;
        if (PlayerInputManager.Instance?.Keys.IsHeld(ControlAction.Shoot) == true) held = now;
        if ((ball.Owner ?? ball.PreviousOwner)?.ParentTeam != me.ParentTeam) theirs += dt;
        if (carrier == null && ball.Owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } owner && owner.ParentTeam != me.ParentTeam
            && now - held < JustHeld && !me.Controller.IsBeaten
            && (Away(me, owner) < AtHim || Away(me, ball) < AtHim || (Away(me, owner) < LeftBehind && Tries(me))))
            (carrier, who, began, tries) = (owner, match.Men.First(m => m.Player == me).Name, now, false);
        if (carrier == null) return;
        if (!tries && Tries(me))
        {
            tries = true;
            UntilTry.Add((float)(now - began));
        }
        if (End(ball, me) is { } end) Tell(end);
    }

    private string? End(Ball ball, SoccerPlayer me)
    {
        if (ball.Owner == carrier) return Away(me, carrier!) > LeftBehind ? IsBeaten : null;
        bool isShot = ball.IsShot && ball.PreviousOwner == carrier, isPlayed = ball.IsPassed && ball.PreviousOwner == carrier;
        if (ball.Owner == null)
        {
            (wasShot, wasPlayed) = (isShot, isPlayed);
            return null;
        }
        return wasShot ? Shoot : ball.Owner.ParentTeam != me.ParentTeam ? PassOn : wasPlayed ? Strays : Wins;
    }

    private bool wasShot, wasPlayed;

    /// <summary>Play has stopped, or the user has another kind of player.</summary>
    public void Stop()
    {
        if (carrier != null) Tell(Stops);
    }

    private void Tell(string end)
    {
        if (!Found.TryGetValue(end, out List<string>? some)) Found[end] = some = [];
        some.Add($"{who}@{began:0.0}");
        (carrier, wasShot, wasPlayed) = (null, false, false);
    }

    private static bool Tries(SoccerPlayer me) => me.Controller.IsTackling || me.Body is { IsPoking: true };

    private static float Away(SoccerPlayer man, FieldObject from) => (man.Position - from.Position).Flat().Length();

    public static void Tell()
    {
        int all = Found.Values.Sum(f => f.Count);
        if (all == 0) return;
        Console.WriteLine($"reached {all} carriers with tackle held, {all / theirs * 60:0.0} a minute of their ball; "
            + $"a foot goes in in {(float)UntilTry.Count / all:0%}, within {SeenAtOnce} s in {(float)UntilTry.Count(u => u <= SeenAtOnce) / all:0%}");
        foreach ((string end, List<string> some) in Found.OrderByDescending(f => f.Value.Count))
            Console.WriteLine($"{some.Count,5} {(float)some.Count / all,4:0%} {end,-20} {string.Join(", ", some.Take(12))}");
    }
}
