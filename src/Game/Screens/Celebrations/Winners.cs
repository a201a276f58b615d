using Corvane.Dravolin.Pitch.Looks;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Dravolin.UI;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Celebrations;

/// <summary>A team and the competition whose kit it wears. Without a team, players wear a shirt without a crest.</summary>
internal readonly record struct Side(GameType Competition, TeamDefinition? Team)
{
    public TeamJersey? Shirt => Team == null ? null : TeamLooks.For(Competition).Worn(Team);
}

/// <summary>Pictures of a team's celebrating forwards, with their trophy above them.</summary>
internal static class Winners
{
    private static readonly string[] NobodysSkins = ["warm1", "amber1", "warm2"];

    /// <summary>A panel behind them. Its lower edge hides where their picture ends.</summary>
    public static readonly Face Stage = Theme.Panel(Gradient.Down((0, Colour.Hex("#2F63FF")), (1, Theme.Royal))).Raised(26, 50, 0.45f);

    /// <summary>Forwards come after defenders and midfielders in a squad.</summary>
    private const int FirstForward = 8, FirstNumber = 9;
    private static readonly TeamJersey NobodysShirt = new() { PictureName = "102-home" };

    private const float Tall = 5.3f; // height of a player's picture in metres, from his soles up, with room for a jump and a raised fist
    private const float Slim = Tall / 2.87f; // height divided by width

    /// <summary>Additional width on each side for spread arms.</summary>
    private const float Fingers = 60;

    /// <summary>Animated players who jump for joy, shown down to their hips, with room for text below.</summary>
    public static Widget Cheering(Side side, Texture? cup, SceneObject stage)
    {
        const float GroupWidth = 1800, Size = 585, ManWidth = Size + 2 * Fingers;
        const float Apart = 300, BesideCup = 430; // from one player to the next, without and with a cup
        const float ArmsAbove = 400; // space above the group for raised arms
        const float Hips = 580, Soles = 855; // distance from the group's upper edge
        var men = new UI.Clip { Top = -ArmsAbove, Width = GroupWidth, Height = ArmsAbove + Hips };
        foreach (int i in cup == null ? (ReadOnlySpan<int>)[0, 2, 1] : [0, 2]) // the one in front comes last
        {
            Widget man = Man(side, i, stage);
            (man.Width, man.Height) = (ManWidth, Size * Slim);
            man.Left = GroupWidth / 2 + (i - 1) * (cup == null ? Apart : BesideCup) - ManWidth / 2;
            man.Top = ArmsAbove + Soles - Size * Slim - (i == 1 ? 30 : 0);
            men.Children.Add(man);
        }
        var group = new Group { Width = GroupWidth, Height = Hips, Children = { men } };
        if (cup != null) group.Children.Add(new Image(cup) { Top = 50, Width = 400, Height = 500 });
        return group;
    }

    /// <summary>A photo of the players.</summary>
    public static Widget Of(Side side, Texture? cup)
    {
        var group = new Group { Width = 1100, Height = 640 };
        (float middle, float aside) = cup == null ? (-10, 40) : (130, 60); // the cup needs room above the player in the middle
        foreach (int i in (ReadOnlySpan<int>)[0, 2, 1]) // the one in front comes last
            group.Children.Add(new Image(Photo(side, i, "pose-cheer"))
            {
                Left = 15 + i * 255, Top = i == 1 ? middle : aside, Width = 560, Height = 840,
            });
        if (cup != null) group.Children.Add(new Image(cup) { Top = -50, Width = 240, Height = 300 });
        return group;
    }

    /// <summary>One player on each side of whatever is being celebrated.</summary>
    public static Widget Beside(Side side, SceneObject stage)
    {
        const float Size = 780, Soles = 1320;
        var group = new Group { Fill = 0 };
        foreach (int i in (ReadOnlySpan<int>)[0, 2])
        {
            Widget man = Man(side, i, stage);
            man.Fill = 0;
            group.Children.Add(new Group
            {
                Left = (i == 0 ? 0 : UiRoot.ReferenceWidth - Size) - Fingers, Top = Soles - Size * Slim,
                Width = Size + 2 * Fingers, Height = Size * Slim,
                Comes = From.Below.After(0.5f + 0.05f * i),
                Children = { man },
            });
        }
        return group;
    }

    /// <summary>One animated player who keeps celebrating.</summary>
    /// <param name="stage">He is removed together with this object.</param>
    internal static FigureView Man(Side side, int man, SceneObject stage) => Man(side, man, stage, PresentedGraph.Cheer(man));

    private static FigureView Man(Side side, int man, SceneObject stage, int does)
    {
        TeamPlayerDefinition? player = Forward(side, man);
        (int number, _, string name) = player == null ? (FirstNumber + man, "", "") : TeamCustomizationProgress.Instance.NameOf(player);
        Texture skin = SkinOf(side, man);
        int id = player?.PlayerId ?? 0;
        SceneObject place = stage.AddChild("winner");
        Animator animator = place.Add(FootballerAnimation.Presented(stage.World));
        (animator.Body.Skeleton, animator.Offbeat) = (Person.Build(id, goalkeeper: false), Person.Offbeat(id));
        var figure = new FigureRenderer(Person.Of(skin).Figure(goalkeeper: false, captain: false)) { Visible = false, Boots = Theme.Sun };
        figure.Cloth = PlayerNameRender.GetMaterial(side.Shirt ?? NobodysShirt, name, number);
        figure.Skin.Texture = skin;
        place.Add(figure);
        place.Yaw = (man - 1) * -10;
        animator.SetTrigger(does);
        return new FigureView(figure) { Low = 0, High = Tall };
    }

    private static TeamPlayerDefinition? Forward(Side side, int man) =>
        side.Team == null ? null : Database.Players?.GetPlayersByTeamId(side.Team.ID).ElementAtOrDefault(FirstForward + man);

    private static Texture SkinOf(Side side, int man) =>
        Forward(side, man) is { } player ? Outfit.SkinOf(player, side.Team, TeamSide.Home) : new Texture("Skins/" + NobodysSkins[man]);

    /// <summary>A player after a defeat, shown down to his hips. He is removed together with the given object.</summary>
    public static Widget Loser(Side side, SceneObject stage)
    {
        FigureView man = Man(side, 0, stage, PresentedGraph.Beaten);
        (man.Low, man.High, man.Width, man.Height) = (1.5f, 3.6f, 700, 525);
        return man;
    }

    internal static FigurePhoto Photo(Side side, int man, string pose) => Photo((side.Shirt ?? NobodysShirt).Texture, SkinOf(side, man), pose, man);

    /// <summary>A player in a kit that is sold or won.</summary>
    internal static FigurePhoto Wearing(TeamJersey kit, string pose) => Photo(kit.Texture, Person.ModelOf(kit), pose, 1);

    private static FigurePhoto Photo(Texture shirt, Texture skin, string pose, int man) =>
        new(Person.Of(skin).Figure(goalkeeper: false, captain: false), shirt, skin, Theme.Sun, null, 560, 840, PhotoFrame.Whole, pose,
            Turn: (man - 1) * -10);
}
