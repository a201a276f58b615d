/*
 * Runs the club tour with steps made up by each test, on a canvas with a single button called
 * "table". The Tour helper builds both and passes in a callback that records which place a step
 * opens. The tests then start the tour at a step, let time pass, press what the step asks for, and
 * compare the current step with the number kept in GameData. A finished tour stores 0.
 */
using Corvane.Dravolin.Screens.Club.Common;
using Corvane.Dravolin.Screens.Club.Tour;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

/// <summary>The guided tour of the club. The game has it switched off, so this test provides its own steps and screen.</summary>
public class ClubTourTests
{
    private readonly World world = Worlds.New();
    /// <summary>
    /// Filled by the OpenPlace callback. xUnit makes a new object for each test, so this list and
    /// the counter below start empty.
    /// </summary>
    private readonly List<RealCareerSubscenes> opened = [];
    private int pressed;

    private RealCareerTutorialManager Tour(params RealCareerTutorialPart[] steps)
    {
        var button = new Button { Name = "table", Left = 100, Top = 100, Width = 200, Height = 80, Clicked = () => pressed++ };
        world.Ui.Add(new Canvas { Children = { button } }, null);
        return world.Create("tour").Add(new RealCareerTutorialManager { Steps = steps, OpenPlace = step => opened.Add(step.Subscene) });
    }

    /// <summary>
    /// A missing value counts as 0, the same number that a finished tour leaves behind.
    /// </summary>
    private static int Stored => GameData.GetInt(Core.RealCareerTutorialCurrent, out int id) ? id : 0;

    [Fact]
    public void Each_step_waits_for_its_button_and_the_last_one_ends_the_tour()
    {
        RealCareerTutorialManager tour = Tour(
            new(1, RealCareerTutorialType.Ok) { TextKeyTitle = "label_career", TextKeyDesc = "about_up", BlockBackButton = true },
            new(2, RealCareerTutorialType.Button) { At = "table", ShowMask = true },
            new(3, RealCareerTutorialType.Bubble) { At = "table", TextKeyDesc = "about_down" });
        tour.ResetTutorial();
        tour.SetTutorial(1, force: false);
        world.Run(0.5f);
        Assert.True(tour.BlocksButtons);
        Assert.True(world.Ui.Press("tour goes on"));
        world.Run(0.5f);
        // Step 2 doesn't set BlockBackButton, so the block from step 1 must be gone.
        Assert.Equal((2, 2, false), (tour.TutorialCurrentId, Stored, tour.BlocksButtons));
        Assert.True(world.Ui.Press("table")); // a copy of the button lies in front and does the same
        world.Run(0.5f);
        // One press has to do both: run the button's own action once and move the tour on.
        Assert.Equal((3, 1), (tour.TutorialCurrentId, pressed));
        world.Strike(Key.Space);
        Assert.Equal((true, 0, true), (tour.IsTutorialFinished, Stored, tour.IsHidden));
    }

    [Fact]
    public void A_resumed_tour_starts_at_a_step_that_makes_sense_alone()
    {
        RealCareerTutorialManager tour = Tour(
            new(1, RealCareerTutorialType.Bubble), new(2, RealCareerTutorialType.Bubble),
            new(3, RealCareerTutorialType.Ok) { BlockBackButton = true, Subscene = RealCareerSubscenes.Statistics });
        tour.SetTutorial(2, force: true);
        // Steps 1 and 2 are plain bubbles, so a forced start at 2 moves on to 3 and stores that.
        // Assert.Single also proves that only one place was opened on the way.
        Assert.Equal((3, 3, RealCareerSubscenes.Statistics), (tour.TutorialCurrentId, Stored, Assert.Single(opened)));
        tour.Setup(); // whatever was stored, the tour is over
        Assert.Equal((true, 0, 0), (tour.IsTutorialFinished, tour.TutorialCurrentId, Stored));
    }
}
