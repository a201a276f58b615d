/*
 * Runs a small experiment when the user's player gets the ball and its last owner wasn't
 * player-controlled. Begin stops the match's own user input and draws what the hand does, Follow
 * judges the man in each later frame, and Leave files the result and gives the controls back.
 * While me is set, no other experiment can begin. Cases and Faults are static and gather the
 * results of all instances for Tell.
 */
using Corvane.Dravolin.Control;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Foundation;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// What a player does after winning the ball. If the user does nothing: does he carry it back towards his own goal? If the user pushes the stick: how
/// soon does he run there?
/// </summary>
internal sealed class Winning(MatchWatch match)
{
    /// <summary>
    /// Begin casts random numbers to this type, so 1 and 2 must stay Rests and Pushes.
    /// </summary>
    private enum Hand { HoldsTackle, Rests, Pushes }

    private const float Lasts = 1.5f; // seconds for which he is watched
    private const float Sees = 0.2f; // seconds until the user notices that he has the ball
    private const float AStep = 3; // units; a shorter way back doesn't matter
    private const float Runs = 5; // units per second
    private const float ThatWay = 0.75f; // cosine of the angle to the stick

    private static readonly SortedDictionary<string, List<float>> Cases = [];
    private static readonly List<string> Faults = [];

    /// <summary>
    /// The match's name must be a whole number. As the seed, it makes the same name give the same
    /// series of draws.
    /// </summary>
    private readonly Random whims = new(int.Parse(match.Name));
    private InputState Input => match.World.Input;

    private SoccerPlayer? me;
    private BallOwner? before;
    private double won;
    private Hand hand;
    private Vector3 from, last, way;

    public void Watch(Game game, double now, float dt)
    {
        BallOwner? owner = game.Ball.Owner;
        bool isPlay = game is { IsPlaying: true, State: GameState.Match, IsThrowIn: false };
        // A stop in play, a throw-in or a change of the controlled player ends the experiment just
        // as a lost ball does.
        if (me != null) Follow(isPlay && owner == me && game.ControlledPlayer == me, now, dt);
        else if (isPlay && owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer, IsPlayerControlled: true } man && game.ControlledPlayer == man
            && before is { IsPlayerControlled: false }) Begin(man, now);
        // Comes last, so that the check above sees the previous owner. While the ball is free, the
        // last owner is kept.
        before = owner ?? before;
    }

    private void Begin(SoccerPlayer man, double now)
    {
        (me, won, from, last) = (man, now, man.Position, man.Position);
        // If L is held, the hand keeps holding it in half of the cases. Otherwise Next(1, 3) gives
        // 1 or 2, so resting and pushing are equally likely.
        hand = Input.IsHeld(Key.L) && whims.Next(2) == 0 ? Hand.HoldsTackle : (Hand)whims.Next(1, 3);
        match.LetUserPlay(false);
        foreach (Key key in (Key[])[Key.J, Key.K, Key.L]) Input.SetKey(key, key == Key.L && hand == Hand.HoldsTackle);
        Bot.PressArrows(Input, default);
        way = Mathx.Direction(whims.Next(8) * 45);
        if (way.Z * man.Position.Z > 0) way.Z *= -1; // not off the pitch
    }

    private void Follow(bool hasIt, double now, float dt)
    {
        float since = (float)(now - won);
        Vector3 run = (me!.Position - last).Flat() / dt;
        last = me.Position;
        // During the first 0.2 s a pushing hand takes the other branch, so a ball lost by then is
        // filed under "left alone".
        if (hand == Hand.Pushes && since > Sees)
        {
            Input.SetStick(StickView.Towards(match.World, way));
            // Running there is checked first and wins if he loses the ball in the same frame. It
            // is a fault only after more than 0.7 s; not running there is one in any case, because
            // since is then above 1.5 and the limit is 0.
            if (run.Length() > Runs && Vector3.Dot(run.Normalized(), way) > ThatWay) Leave("pushed, runs there", since - Sees, 0.7f);
            else if (!hasIt) Leave("pushed, loses it", since, float.MaxValue);
            else if (since > Lasts) Leave("pushed, does not run there", since, 0);
        }
        else if (!hasIt || since > Lasts)
        {
            // Positive towards his own goal: if Attack() is 1, going from X = 10 to X = 6 gives 4,
            // which is more than AStep.
            float back = (from - me.Position).X * me.ParentTeam!.FieldSide.Attack();
            Leave($"{(hand == Hand.HoldsTackle ? "holds tackle" : "left alone")}{(hasIt ? "" : ", loses it")}: {(back > AStep ? "carries it back" : "stays or goes on")}",
                back, hasIt ? AStep : float.MaxValue);
        }
    }

    private void Leave(string what, float much, float tooMuch)
    {
        if (!Cases.TryGetValue(what, out List<float>? some)) Cases[what] = some = [];
        some.Add(much);
        if (much > tooMuch) Faults.Add($"{match.Name}@{won:0.0} {what} {much:0.0}");
        me = null;
        Input.SetStick(default);
        Input.SetKey(Key.L, false);
        match.LetUserPlay(true);
    }

    public static void Tell()
    {
        // Of 20 sorted values these are the ones at index 10 and 18. Leave creates a list only to
        // add to it, so none is empty.
        foreach ((string what, List<float> some) in Cases)
            Console.WriteLine($"{what,-46}{some.Count,4} x, {some.Order().ElementAt(some.Count / 2):0.00}, one in ten {some.Order().ElementAt(some.Count * 9 / 10):0.00}");
        foreach (string fault in Faults.Take(40)) Console.WriteLine(fault);
    }
}
