using System.Numerics;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Runners come towards him, one after another, each on another line.</summary>
internal sealed class MovementCareer2 : RunToFinish
{
    public static readonly Needs Needs = new(Places: "start rivals:4", Zones: "finish dangers:4");

    private const int Lines = 5;
    private const float LineWidth = 2.5f;
    /// <summary>At first they come slowly: many a cup begins with them.</summary>
    private const float FirstPace = 0.65f, Pace = 0.85f;
    /// <summary>The first stands in the first picture, so that it tells the rule; the second is half-way.</summary>
    private const float First = 0, Second = 55, Later = 80, Gone = -90;
    private const float ShortestPause = 3, LongestPause = 4, SoonerEachTime = 0.5f;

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
        foreach (Guard guard in guards) guard.Pace = Game.ActualObjectives == 0 ? FirstPace : Pace;
        runners.Clear();
        (untilNext, sent) = (0, 0);
        Send(First);
    }

    /// <summary>In the cup they come to a man who may sprint.</summary>
    protected override Can Usable => Game.GameType == GameType.Qatar ? Layout.Can | Can.Special : Layout.Can;

    protected override void Begin() => Game.GameControls.SetupControls(Usable);

    protected override void Tick(float dt)
    {
        untilNext -= dt;
        if (untilNext <= 0)
        {
            Send(sent++ == 0 ? Second : Later);
            untilNext = Random.Range(ShortestPause, LongestPause) - SoonerEachTime * Game.ActualObjectives;
        }
        runners.Run();
    }

    private void Send(float x)
    {
        bool meansHim = x != First && Random.Range(0, 2) == 0; // else whoever keeps to one side has nothing to do
        int hisLine = Math.Clamp((int)MathF.Round(Me.Position.Z / LineWidth), -Lines, Lines);
        float z = (meansHim ? hisLine : Random.Range(-Lines, Lines + 1)) * LineWidth;
        runners.Send(new Vector3(x, 0, z), new Vector3(Gone, 0, z));
    }
}
