using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Tests;

public class CelebrationTests
{
    /// <summary>From the shot to the next kick-off, including the wipes.</summary>
    [Theory]
    [InlineData(1, true), InlineData(2, true), InlineData(3, true), InlineData(1, false), InlineData(2, false), InlineData(3, false)]
    public void All_players_in_a_celebration_look_equally_tall(ulong seed, bool isMine)
    {
        PlayedMatch match = new PlayedMatch(seed).KickOff();
        match.Run(2); // until the camera has left the kick-off
        HashSet<float> inPlay = [], inJoy = [];
        match.KickIn(isMine ? match.Mine : match.Theirs, isMine ? match.Theirs : match.Mine);
        match.Until("a goal", () => match.Game.GoalScene.IsOn);
        float seen = 0;
        while (match.Game.GoalScene.IsOn && seen < 20)
        {
            match.RunUntil(() => !match.Game.GoalScene.IsOn, 8, Look); // the whole celebration, and then on
            match.GoOn();
        }
        match.RunUntil(() => false, 2, Look);
        Assert.Equal([PitchMeasures.Stature], inPlay);
        Assert.Equal([1], inJoy);

        void Look()
        {
            Camera camera = match.World.Stage.Camera!;
            seen += match.World.Time.DeltaTime;
            float[] statures = [.. match.Game.AllPlayers.Where(man => camera.Sees(man.Position + 2 * Vector3.UnitY))
                .Select(man => man.Object.Get<Animator>()!.Body.Stature).Distinct()];
            Assert.True(statures.Length <= 1, $"{string.Join(" and ", statures)} after {seen:0.0} s");
            bool isParty = match.Game.VirtualCameraDirector.vCamerasUsed.Count > 0;
            if (isParty) inJoy.UnionWith(statures);
            else if (inJoy.Count == 0) inPlay.UnionWith(statures);
        }
    }

    /// <summary>He stands above the banner with his name, nobody is in front of him, and no two team-mates arrive in step.</summary>
    [Theory, InlineData(1), InlineData(2), InlineData(3), InlineData(4), InlineData(5), InlineData(6)]
    public void The_scorer_is_seen_from_head_to_foot_while_his_team_mates_reach_him(ulong seed)
    {
        const float near = 3.2f, banner = 0.18f, inStep = 0.1f; // units, share of the picture, seconds
        PlayedMatch match = new PlayedMatch(seed, cpuVsCpu: true).KickOff();
        match.Run(2);
        match.KickIn(match.Mine, match.Theirs);
        match.Until("the banner", () => !match.Game.Screens.GoalScorer.IsHidden);
        SoccerPlayer scorer = match.Game.GoalScene.Scorer!;
        Camera camera = match.World.Stage.Camera!;
        Dictionary<SoccerPlayer, float> arrived = [];
        float time = 0;
        match.RunUntil(() => false, 7, () =>
        {
            time += match.World.Time.DeltaTime;
            Vector3 feet = camera.WorldToViewport(scorer.Position);
            Vector3 head = camera.WorldToViewport(scorer.Position + PitchMeasures.BodyHeight * Vector3.UnitY);
            Assert.True(feet.Y > banner && head.Y < 1 && head.X is > 0.25f and < 0.75f, $"{feet} to {head} after {time:0.0} s");
            foreach (SoccerPlayer man in match.Game.AllPlayers.Where(m => m != scorer))
            {
                Vector3 seen = camera.WorldToViewport(man.Position);
                Assert.False(seen.Z > 0 && seen.Z < feet.Z - 1 && MathF.Abs(seen.X - feet.X) < 0.05f, $"{man} hides him after {time:0.0} s");
                if (Vector3.Distance(man.Position, scorer.Position) < near) arrived.TryAdd(man, time);
            }
        });
        float[] times = [.. arrived.Values.Order()];
        Assert.InRange(times.Length, 2, 4);
        Assert.All(times.Skip(1).Zip(times), pair => Assert.True(pair.First - pair.Second > inStep, string.Join(", ", times)));
    }

    [Fact]
    public void A_players_first_goal_gets_no_special_praise()
    {
        PlayedMatch match = new PlayedMatch(1).KickOff();
        match.Run(2);
        match.KickIn(match.Mine, match.Theirs);
        match.Until("the joy", () => match.World.Preferences.GetString("seen finales").Length > 0);
        Assert.NotEqual("hailed", match.World.Preferences.GetString("seen finales"));
    }
}
