namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Anybody who can have the ball. Players are compared by value: the same person with the same shirt number in the same team is the same player,
/// whichever object represents him.
/// </summary>
public abstract class BallOwner : FieldObject, IEquatable<BallOwner>
{
    private AbstractController? controller;

    /// <summary>The stand-in for the goalkeeper in matches without goalkeepers.</summary>
    public bool IsDummy { get; set; }
    public PlayerGeneration Generation { get; set; } = PlayerGeneration.Second;
    public Team? ParentTeam { get; set; }
    /// <summary>His team's side, or home if he has no team.</summary>
    public TeamSide TeamSide => ParentTeam?.TeamSide ?? TeamSide.Home;
    public virtual int PlayerNumber { get; set; }

    /// <summary>The ball, while he has it.</summary>
    public Ball? Ball { get; private set; }
    public bool HasBall => Ball != null;
    public bool BallInHands { get; private set; }

    /// <summary>Moves him. Sits on the same object.</summary>
    public AbstractController Controller => controller ??= Object.Get<AbstractController>()
        ?? throw new InvalidOperationException($"{Object.Name} has nobody who moves him: add a controller");

    // ---------------------------------------------------------------- what he may do now

    public virtual int ID => 0;
    /// <summary>An action is playing. He can do nothing else until it unlocks him.</summary>
    public virtual bool IsLocked { get; private set; }
    public virtual void Lock(bool locked) => IsLocked = locked;

    public virtual bool CanTackle => false;
    public virtual bool CanMove => false;
    public virtual bool CanPass => false;
    public virtual bool CanShoot => false;
    public virtual bool IsFocusing => false;
    public virtual bool CanBeFocused => false;
    public virtual bool CanBeTackled => true;
    public virtual bool CanBeSlided => true;
    public virtual void ClearFocus() { }

    /// <summary>The user controls him.</summary>
    public virtual bool IsPlayerControlled { get; private set; }

    public virtual void SetIsPlayerControlled(bool i)
    {
        IsPlayerControlled = i;
        Object.Get<AbstractController>()?.SetIsPlayerControlled(i);
    }

    // ---------------------------------------------------------------- place

    public override Vector3 CameraAnchorPosition =>
        Controller.CameraTransform.Alive() is { } anchor ? anchor.Position with { Y = Controller.DefaultY } : Position;

    public override void SetPosition(Vector3 newPosition, bool useDefaultY) =>
        Position = useDefaultY ? newPosition with { Y = Controller.DefaultY } : newPosition;

    /// <summary>Turns him instantly.</summary>
    public void SetAngle(float angle) => Controller.SetRotation(angle);

    // ---------------------------------------------------------------- the ball

    /// <param name="b">Null: he gives up the ball.</param>
    /// <param name="changeParent">Also attach the ball to his foot or hand, or release it.</param>
    public virtual void GiveBall(Ball? b, bool toHands = false, bool changeParent = true, bool callback = true)
    {
        if (b == null)
        {
            BallInHands = false;
            if (Ball is not { } held) return;
            Ball = null;
            held.GiveTo(null);
            if (changeParent) held.Parent = null;
            return;
        }
        if (Ball == null)
        {
            if (b.Owner is { } other && other != this) other.GiveBall(null, changeParent: false);
            Ball = b;
            b.GiveTo(this);
        }
        BallInHands = toHands;
    }

    // ---------------------------------------------------------------- equality

    public virtual bool Equals(BallOwner? p) =>
        ReferenceEquals(this, p) || p is not null && ID == p.ID && PlayerNumber == p.PlayerNumber && ParentTeam?.TeamSide == p.ParentTeam?.TeamSide;

    public sealed override bool Equals(object? obj) => Equals(obj as BallOwner);
    public override int GetHashCode() => HashCode.Combine(ID, PlayerNumber, ParentTeam?.TeamSide);
    public static bool operator ==(BallOwner? a, BallOwner? b) => ReferenceEquals(a, b) || (a is not null && b is not null && a.Equals(b));
    public static bool operator !=(BallOwner? a, BallOwner? b) => !(a == b);
}
