using Corvane.Dravolin.Ai.V1;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Physics;
using First = Corvane.Dravolin.Control.V1;
using Third = Corvane.Dravolin.Control.V3;

namespace Corvane.Dravolin.DevTools.TestPitch;

/// <summary>Creates older and newer versions of footballers, for matches and tests that ask for them.</summary>
public static class Generations
{
    private const float Height = 3.4f, Girth = 0.55f, Soles = -FootballerAnimation.RootHeight;

    /// <param name="generation">1 or 2. The third has no complete team.</param>
    public static Cast Of(int generation) => generation == 1 ? FirstCast : Cast.Usual;

    private static readonly Cast FirstCast = new(Outfield, Goalkeeper, static (world, side) =>
    {
        SceneObject team = world.Create($"{side} team");
        team.Add<TeamAI>();
        return team.Add(new Team { Generation = TeamGeneration.First, TeamSide = side, FieldSide = (FieldSide)side });
    });

    // ---------------------------------------------------------------- the first

    private static SoccerPlayer Outfield(SceneObject body) =>
        Build(body, new First.PlayerController(), FieldObjectType.FieldPlayer, "outfield+oval+crop");

    private static SoccerPlayer Goalkeeper(SceneObject body)
    {
        var controller = new First.BrankarController();
        SoccerPlayer player = Build(body, controller, FieldObjectType.Goalkeeper, "goalkeeper+oval+crop");
        controller.Hands = body.AddChild("hands");
        controller.Hands.Add(new BallAnchor(hands: true));
        SceneObject hands = body.AddChild("catch");
        hands.Layer = Layers.GoalkeeperHands;
        controller.DefaultCollider = Catch(new Vector3(2.2f, 4.2f, 1.2f), 2.1f, on: true);
        controller.DiveCollider = Catch(new Vector3(4.6f, 5.4f, 1.6f), 4);
        controller.DiveGroundCollider = Catch(new Vector3(6, 2.4f, 1.6f), 1.2f);
        controller.JumpCollider = Catch(new Vector3(2.4f, 7.2f, 1.4f), 3.6f);
        return player;

        Collider Catch(Vector3 size, float height, bool on = false) => hands.Add(new Collider
        {
            Shape = new Shape.Box(size), Center = new Vector3(0, height + Soles, 0), IsTrigger = true, Mask = 1 << Layers.Ball, Enabled = on,
        });
    }

    private static SoccerPlayer Build(SceneObject body, First.PlayerController controller, FieldObjectType type, string figure)
    {
        body.Tag = Core.PlayerTag;
        body.Layer = Layers.Player;
        body.Add(FootballerAnimation.First(body.World));
        controller.Feet = body.AddChild("feet");
        controller.Feet.Add(new BallAnchor(hands: false));
        controller.PlayerCollider =
            body.Add(new Collider { Shape = new Shape.Capsule(Girth, Height), Center = new Vector3(0, Height / 2 + Soles, 0) });
        SoccerPlayer player = body.Add(new RegionPlayer { Type = type, Generation = PlayerGeneration.First });
        body.Add<First.PlayerMovement>();
        body.Add(controller);
        body.Add<AIController>();
        Footballers.MakeSeen(body, controller, figure);
        return player;
    }

    // ---------------------------------------------------------------- the third

    /// <summary>A single player who only dribbles.</summary>
    public static SoccerPlayer Dribbler(SceneObject body)
    {
        body.Tag = Core.PlayerTag;
        body.Layer = Layers.Player;
        body.Add(FootballerAnimation.Third(body.World));
        SceneObject feet = body.AddChild("feet");
        feet.Add(new BallAnchor(hands: false));
        SoccerPlayer player = body.Add(new SoccerPlayer { Type = FieldObjectType.FieldPlayer, Generation = PlayerGeneration.Third });
        Footballers.MakeSeen(body, body.Add(new Third.PlayerController { BallSlot = feet }), "outfield+oval+crop");
        return player;
    }
}
