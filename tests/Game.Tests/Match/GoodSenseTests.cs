using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Tests;

/// <summary>What nobody has to tell a footballer, or a referee.</summary>
public class GoodSenseTests
{
    private const float Line = PitchMeasures.HalfLength;

    [Theory]
    [InlineData(45, false)]
    [InlineData(20, true)]
    public void Time_that_is_up_ends_an_attack_unless_it_is_in_the_box(float fromGoal, bool goesOn)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer forward = match.Mine.Players[10]!;
        Vector3 spot = match.GoalLine(match.Theirs) * ((Line - fromGoal) / Line);
        match.RunOut(Attack);
        match.World.RunUntil(() => false, 1, Attack);
        Assert.True(match.Game.IsPlaying, "nobody is whistled off in the middle of a move");
        Assert.Equal(goesOn, !match.World.RunUntil(() => !match.Game.IsPlaying, 3, Attack));

        void Attack()
        {
            forward.SetPosition(spot, true);
            match.GiveBall(forward); // anew each time: nobody can tackle him
        }
    }

    [Fact]
    public void Nobody_stays_in_a_net_behind_the_goalkeeper()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer keeper = match.Mine.Brankar!, mate = match.Mine.Players[2]!, forward = match.Theirs.Players[10]!;
        Vector3 goal = match.GoalLine(match.Mine);
        keeper.SetPosition(goal * 0.97f, true);
        match.Ball.Owner?.GiveBall(null);
        match.Ball.Stop();
        keeper.GiveBall(match.Ball, toHands: true);
        mate.SetPosition(goal * 1.03f + new Vector3(0, 0, 2), true);
        forward.SetPosition(goal * 1.03f - new Vector3(0, 0, 3), true);
        match.Game.SwitchControlledPlayer(mate, ignoreTimer: true, force: true);
        match.Until("they come out", () => MathF.Abs(mate.Position.X) < Line && MathF.Abs(forward.Position.X) < Line, 3);
    }

    [Fact]
    public void Nobody_carries_the_ball_over_his_own_goal_line()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer back = match.Mine.Players[1]!;
        Vector3 goal = match.GoalLine(match.Mine);
        back.SetPosition(goal * 0.85f + new Vector3(0, 0, 40), true);
        match.GiveBall(back);
        match.Press(goal.X < 0 ? Key.Left : Key.Right, 2);
        Assert.True(match.Game is { State: GameState.Match, IsPlaying: true }, $"{match}");
    }

    [Theory]
    [MemberData(nameof(Lab))]
    public void Lab_keeper(float aside, float from, float over, float power)
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer keeper = match.Mine.Brankar!, forward = match.Theirs.Players[10]!;
        Vector3 goal = match.GoalLine(match.Mine), spot = goal * ((Line - from) / Line) + new Vector3(0, 0, aside);
        foreach (SoccerPlayer? p in match.Mine.Players.Concat(match.Theirs.Players))
            if (p != null && p != keeper) p.SetPosition(p.Position with { X = 0 }, true);
        keeper.SetPosition(goal * ((Line - 3) / Line), true);
        match.GiveBall(forward);
        forward.GiveBall(null);
        forward.SetPosition(spot - goal / Line * 3, true);
        match.Ball.Position = spot;
        match.Ball.PassTo(goal * ((Line + over) / Line) + new Vector3(0, 0, aside), power, isThrow: false, updateMarker: false, updateStats: false);
        float last = 0; int nn = 0;
        string path = "";
        match.World.RunUntil(() => match.Ball.HasOwner || !match.Game.IsPlaying, 4, () => { if (nn++ % 15 == 0) path += $" b{Line - MathF.Abs(match.Ball.Position.X):0.0}/k{Line - MathF.Abs(keeper.Position.X):0.0},{keeper.Position.Z:0.0}"; last = match.Ball.Position.X; });
        System.IO.File.AppendAllText("/tmp/own/lab" + Environment.GetEnvironmentVariable("OLDK") + ".txt", $"{aside,3} {from,3} {over,3} {power,4} {(match.Ball.Owner == keeper ? "keeper" : match.Ball.Owner == null ? match.Game.IsPlaying ? "nobody" : "GOAL" : "opponent")} {path}\n");
    }
    public static IEnumerable<object[]> Lab() =>
        from a in new[] { -7f, -4, 0, 3, 6, 9 } from f in new[] { 14f, 22 } from o in new[] { -8f, -5, 0, 3 } from p in new[] { 0.2f, 0.6f } select new object[] { a, f, o, p };

    /// <summary>It loses its pace on the wet grass before him, and a forward walks up to it.</summary>
    [Theory]
    [InlineData(3, 8), InlineData(-4, 5), InlineData(-4, 8)]
    public void A_goalkeeper_fetches_a_shot_that_has_died(float aside, float lies)
    {
        const float from = 22;
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer keeper = match.Mine.Brankar!, forward = match.Theirs.Players[10]!;
        foreach (SoccerPlayer? man in match.Mine.Players.Concat(match.Theirs.Players))
            if (man != null && man != keeper) man.SetPosition(man.Position with { X = 0 }, true);
        keeper.SetPosition(BeforeGoal(3) with { Z = 0 }, true);
        match.GiveBall(forward);
        forward.GiveBall(null);
        forward.SetPosition(BeforeGoal(from + 3), true);
        match.Ball.Position = BeforeGoal(from);
        match.Ball.PassTo(BeforeGoal(lies), 0.2f, isThrow: false, updateMarker: false, updateStats: false);
        match.Until("somebody has it", () => match.Ball.HasOwner, 3);
        Assert.Equal(keeper, match.Ball.Owner);

        Vector3 BeforeGoal(float by) => match.GoalLine(match.Mine) * ((Line - by) / Line) + new Vector3(0, 0, aside);
    }

    [Fact]
    public void Nobody_runs_into_the_photographers_while_they_play()
    {
        const float photographers = 4.5f; // units behind the goal line, where their lenses begin
        PlayedMatch match = new PlayedMatch().KickOff();
        SoccerPlayer back = match.Mine.Players[1]!;
        Vector3 goal = match.GoalLine(match.Mine);
        match.GiveBall(match.Theirs.Brankar!);
        back.SetPosition(goal * 0.9f + new Vector3(0, 0, 30), true);
        float farthest = 0;
        match.World.Input.SetKey(goal.X < 0 ? Key.Left : Key.Right, true);
        match.World.RunUntil(() => false, 2.5f, () =>
        {
            match.Game.SwitchControlledPlayer(back, ignoreTimer: true, force: true);
            farthest = MathF.Max(farthest, MathF.Abs(back.Position.X) - Line);
        });
        Assert.InRange(farthest, 0, photographers);
    }
}
