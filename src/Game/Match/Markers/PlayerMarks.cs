using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>Names the player that a part of his body belongs to.</summary>
public sealed class PlayerTackle : Component
{
    public SoccerPlayer? ParentPlayer { get; set; }
}

/// <summary>What a player's head turns to, and how far.</summary>
public sealed class PlayerIK : Component
{
    public SceneObject? LookTarget { get; set; }
    public float LookWeight { get; set; } = 1;
}

/// <summary>Shows where a pass would go: an aqua ring under the chosen team-mate, a broken one under another possible one.</summary>
public sealed class ReceiverMarks : Component
{
    private SpriteRenderer chosenRing = null!, possibleRing = null!;
    private SceneObject? chosenOne, possibleOne;

    protected override void Awake()
    {
        chosenRing = Object.Lay("chosen receiver", GroundPictures.Ring, Marks.RingSize * 0.92f, GroundPictures.Aqua, 0);
        possibleRing = Object.Lay("possible receiver", GroundPictures.BrokenRing, Marks.RingSize * 0.92f, Colour.White.Fade(0.9f), 0);
    }

    public void Show(SceneObject? chosen, SceneObject? possible = null) => (chosenOne, possibleOne) = (chosen, possible);

    protected override void LateUpdate()
    {
        Place(chosenRing, chosenOne);
        Place(possibleRing, possibleOne);
    }

    private static void Place(SpriteRenderer ring, SceneObject? player)
    {
        ring.Visible = player.Alive() is { Active: true };
        if (ring.Visible) ring.Object.Position = player!.Position with { Y = GroundPictures.GroundHeight };
    }
}
