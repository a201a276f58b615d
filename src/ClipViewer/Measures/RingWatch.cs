using Corvane.Dravolin.Control.Orders;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Whether the player with the ring gets the user's pass: who it goes to, and whether an opponent right in front of the passer stops it.
/// </summary>
internal sealed class RingWatch(string match)
{
    private const float BeforeHisFoot = 14; // units from the passer; an opponent who stops it here stood in the way
    private const float Longest = 5; // seconds to wait for a receiver
    /// <summary>Seconds that the eye needs to follow the ring, and after which it must be visible before the key is pressed.</summary>
    private const float Calm = 0.2f;
    /// <summary>Seconds in which the ring may follow newly pressed arrows: it goes where the user wants.</summary>
    private const float Turns = 0.4f;

    private static int passes, unmarked, reached, mates, cutOut;
    private static readonly List<string> Others = [], Jumped = [], Stopped = [];

    private SoccerPlayer? marked, before, passer, target;
    private bool isFollowed, isSeen;
    private double jumped, began, turned, until;
    private Vector2 arrows;
    private Vector3 from;

    public void Watch(Game game, double now, float dt)
    {
        if (!game.IsPlaying || game.State != GameState.Match || game.IsThrowIn || PlayerInputManager.Instance is not { } hands)
        {
            (marked, passer, isFollowed) = (null, null, false);
            return;
        }
        if (game.ControlledPlayer is { PassTarget: { } to } me && me != passer && me.Type == FieldObjectType.FieldPlayer) Begin(me, to, now);
        else if (game.ControlledPlayer is not { PassTarget: not null } && !isFollowed) passer = null;
        if (isFollowed) Follow(game, now);
        if (hands.Keys.Arrows != arrows) (arrows, turned) = (hands.Keys.Arrows, now);
        SoccerPlayer? next = game.ControlledPlayer is { HasBall: true } ? hands.LikelyReceiver : null;
        if (next != marked)
        {
            if (now - jumped > Calm) (before, until) = (marked, now);
            jumped = now;
        }
        (marked, isSeen) = (next, hands.ChargesPass || now - jumped > Calm); // until the next frame
    }

    private void Begin(SoccerPlayer me, SoccerPlayer to, double now)
    {
        (passer, target, began, from, isFollowed) = (me, to, now, me.Position, true);
        passes++;
        if (marked == null || !isSeen) unmarked++;
        else if (marked != to && (to != before || now - until > Calm)) Others.Add($"{match}@{now:0.0} {Name(me)} to {Name(to)} not {Name(marked)}");
        else if (marked == to && before != null && now - jumped < Calm && now - turned > Turns)
            Jumped.Add($"{match}@{now:0.0} {Name(me)} to {Name(to)} not {Name(before)}");
    }

    private void Follow(Game game, double now)
    {
        if (game.Ball.Owner == passer && now - began < Longest) return;
        if (!game.Ball.HasOwner && now - began < Longest) return;
        isFollowed = false;
        if (game.Ball.Owner is not { } owner || owner == passer) return;
        if (owner == target) reached++;
        else if (owner.ParentTeam == target!.ParentTeam) mates++;
        else if (Vector3.Distance(owner.Position, from) < BeforeHisFoot && Vector3.Distance(target.Position, from) > BeforeHisFoot)
            Stopped.Add($"{match}@{began:0.0} {Name(passer!)} to {Name(target)}");
        else cutOut++;
    }

    private static string Name(SoccerPlayer man) => $"{Array.IndexOf(man.ParentTeam!.Players, man)}";

    public static void Tell()
    {
        Console.WriteLine($"{passes} passes: {reached} reach whom they are for, {mates} a mate, {cutOut} are cut out, "
            + $"{Stopped.Count} stopped right before the passer: {string.Join(", ", Stopped.Take(30))}");
        Console.WriteLine($"{unmarked} with nobody marked; {Others.Count} go to another than the marked man: {string.Join(", ", Others.Take(40))}");
        Console.WriteLine($"{Jumped.Count} to one who has worn it for less than {Calm} s, though nobody has turned: {string.Join(", ", Jumped.Take(40))}");
    }
}
