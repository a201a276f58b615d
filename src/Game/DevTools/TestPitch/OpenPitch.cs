using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.DevTools.TestPitch;

/// <summary>A stadium with the game's own ball and the user's hands, but nobody who whistles: for tools that need no match.</summary>
public abstract class OpenPitch : GameBase, IControlledGame
{
    public bool IsMatch => true;
    public GameState State => GameState.Match;
    public FieldSide StandardSide => FieldSide.Right;
    public int CornerSide => 0;

    protected override void Start() => Run(StartUp());

    private IEnumerator<Wait> StartUp()
    {
        yield return Wait.For(World.Scenes.Load(Core.SceneStadionKingdom, additive: true));
        SetupStadion();
        Ball.Init();
        Controls = Control.Orders.Controls.Create(World);
        yield return Wait.For(Open(Controls));
    }

    /// <summary>The stadium stands.</summary>
    protected abstract IEnumerator<Wait> Open(PlayerInputManager controls);
}
