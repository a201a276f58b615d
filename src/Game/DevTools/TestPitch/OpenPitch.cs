using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.DevTools.TestPitch;

/// <summary>A stadium with the game's own ball and controls, but without a referee. For tools that don't need a match.</summary>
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

    /// <summary>Called when the stadium is ready.</summary>
    protected abstract IEnumerator<Wait> Open(PlayerInputManager controls);
}
