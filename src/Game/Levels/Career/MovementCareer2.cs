using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Runners come towards the player, one after another, each in a different lane.</summary>
internal sealed class MovementCareer2 : RunToFinish
{
    public static readonly Needs Needs = new(Places: "start rivals:4", Zones: "finish dangers:4");

    private const int Lines = 5;
    private const float LineWidth = 2.5f;
    private const float Pace = 0.85f;
    // X where runners start.
    private const float First = 20; // already in the opening picture, to show what the level is about
    private const float Second = 70;
    private const float Later = 80;
    private const float Gone = -90; // X where they leave
    private const float ShortestPause = 3; // seconds between two runners
    private const float LongestPause = 4;

    private Guard[] guards = [];
    private Runners runners = null!;
    private float untilNext;
    private int sent;

    protected override void Build()
    {
        guards = Guard.Each(Rivals, Zones("dangers"));
        runners = new Runners(guards);
    }

    protected override void Place(bool first)
    {
        foreach (Guard guard in guards) guard.Pace = Pace;
        runners.Clear();
        (untilNext, sent) = (0, 0);
        SpawnInvader(First, widest: 1); // straight towards him: running on with eyes shut mustn't win
    }

    /// <summary>In the cup the player may sprint.</summary>
    protected internal override Can Usable => Game.GameType == GameType.Qatar ? Layout.Can | Can.Special : Layout.Can;

    protected override void Begin() => Game.GameControls.SetupControls(Usable);

    protected override void Tick(float dt)
    {
        untilNext -= dt;
        if (untilNext <= 0)
        {
            SpawnInvader(sent++ == 0 ? Second : Later);
            untilNext = Random.Range(ShortestPause, LongestPause);
        }
        runners.Run();
    }

    /// <param name="widest">The farthest lane from the middle.</param>
    private void SpawnInvader(float x, int widest = Lines)
    {
        float z = Random.Range(-widest, widest + 1) * LineWidth;
        runners.Send(new Vector3(x, 0, z), new Vector3(Gone, 0, z));
    }
}
