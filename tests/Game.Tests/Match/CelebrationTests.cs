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
