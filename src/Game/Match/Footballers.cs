using Corvane.Dravolin.Ai;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Goalkeeping;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Match;

/// <summary>Turns bodies into footballers who can run, kick and catch, with everything needed to see them. Kits are added later.</summary>
public static class Footballers
{
    private const float Height = 3.4f, Girth = 0.55f; // units
    /// <summary>The root is slightly above the grass. Heights below are measured from the soles.</summary>
    private const float Soles = -FootballerAnimation.RootHeight;

    public static SoccerPlayer Outfield(SceneObject body)
    {
        Animator animator = body.Add(FootballerAnimation.Outfield(body.World));
        var controller = new NewPlayerController { ProceduralAnimations = FootballerAnimation.OutfieldRecords(animator.Graph) };
        SoccerPlayer player = Build(body, controller, FieldObjectType.FieldPlayer, "outfield+oval+crop");
        controller.PlayerCollider = body.Add(new Collider { Shape = new Shape.Capsule(Girth, Height), Center = Up(Height / 2) });
        return player;
    }

    public static SoccerPlayer Goalkeeper(SceneObject body)
    {
        Animator animator = body.Add(FootballerAnimation.Goalkeeper(body.World));
        var controller = new NewBrankarController { ProceduralAnimations = FootballerAnimation.GoalkeeperRecords(animator.Graph) };
        SoccerPlayer player = Build(body, controller, FieldObjectType.Goalkeeper, "goalkeeper+oval+crop");
        controller.BallAnchorLeftHand = body.AddChild("hands");
        controller.BallAnchorLeftHand.Add(new BallAnchor(hands: true));

        // A passing ball must touch these colliders to be caught. They are generous, because the arms seem to reach farther than they do.
        SceneObject hands = body.AddChild("catch");
        hands.Layer = Layers.GoalkeeperHands;
        controller.DefaultCollider = Catch(new Vector3(3, 4.2f, 1.2f), Up(2.1f), on: true);
        controller.DiveCollider = Catch(new Vector3(4.8f, 3.6f, 1.6f), Up(3.5f) + Vector3.UnitX * 1.5f);
        controller.MediumDiveCollider = Catch(new Vector3(4.8f, 3.2f, 1.6f), Up(2.2f) + Vector3.UnitX * 1.5f);
        controller.DiveGroundCollider = Catch(new Vector3(7, 2.4f, 1.6f), Up(1.2f) + Vector3.UnitX * 0.6f);
        controller.SmotherCollider = Catch(new Vector3(5.2f, 2.8f, 4.4f), Up(1.4f) + Vector3.UnitZ * 0.8f);
        controller.JumpCollider = Catch(new Vector3(2.4f, 6, 1.4f), Up(3));
        return player;

        Collider Catch(Vector3 size, Vector3 centre, bool on = false) =>
            hands.Add(new Collider { Shape = new Shape.Box(size), Center = centre, IsTrigger = true, Mask = 1 << Layers.Ball, Enabled = on });
    }

    /// <summary>Stands in the goal in matches without goalkeepers.</summary>
    public static SoccerPlayer Dummy(SceneObject body)
    {
        SoccerPlayer player = Goalkeeper(body);
        player.IsDummy = true;
        return player;
    }

    private static SoccerPlayer Build(SceneObject body, NewPlayerController controller, FieldObjectType type, string figure)
    {
        body.Tag = Core.PlayerTag;
        body.Layer = Layers.Player;
        var player = new AiTestPlayer { Type = type };
        controller.BallAnchorRootMotion = body.AddChild("feet");
        controller.BallAnchorRootMotion.Add(new BallAnchor(hands: false));
        controller.TrophyLocator = body.AddChild("trophy", Up(4.4f) + new Vector3(0, 0, 0.4f));
        body.Add(player);
        body.Add(controller);
        MakeSeen(body, controller, figure);
        body.Add<BodySounds>();
        return player;
    }

    /// <summary>Adds the figure, and the marks that show who is controlled or tackled.</summary>
    public static void MakeSeen(SceneObject body, AbstractController controller, string figure)
    {
        SceneObject marks = body.AddChild("marks");
        controller.Indicators = marks.Add<TackleIndicators>();
        controller.SelectorTransform = controller.Indicators.Top;
        controller.SmeroveSipky = marks.AddChild("arrows").Add<Sipka>();
        controller.CameraTransform = body;
        controller.EnableArrow(false);
        body.Add<PlayerIK>();
        body.Add(new FigureRenderer(figure));
    }

    private static Vector3 Up(float height) => new(0, height + Soles, 0);
}
