using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Pitch.Looks;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Menu.Teams;

/// <summary>
/// The footballer who represents a team in the menu, in its kit, with the face, name and number of its captain or another player. A tap changes the
/// kit, dragging turns him, and from time to time he greets. <see cref="PlayerModelView"/> shows him.
/// </summary>
public sealed class QuickMatchPlayerModel : Component
{
    private const float BetweenGreetings = 5;

    private readonly FigureRenderer figure = new("outfield+oval+crop") { Visible = false };
    private Animator animator = null!;
    private TeamPlayerDefinition? playerDef;
    private bool isCaptain;
    private float untilGreeting = 3;

    /// <summary>Determines the face if the team's players have none.</summary>
    public TeamSide Side { get; init; }
    /// <summary>The direction he normally faces, in degrees. Positive is to the viewer's left.</summary>
    public float RestingYaw { get; init; }
    /// <summary>In the club career, teams only have their own two kits, and the career's names and captains are used.</summary>
    public bool IsRealCareer { get; set; }
    public Action? KitChanged { get; set; }
    /// <summary>His eyes follow the pointer.</summary>
    public bool WatchesPointer { get; init; } = true;

    public PlayerModelView View { get; private set; } = null!;
    public KitCycle Kits { get; } = new();
    public FigureRenderer Figure => figure;
    public TeamDefinition? Team { get; private set; }
    public bool IsGoalkeeper { get; private set; }
    /// <summary>How much higher his eyes are than those of an average player, in units. Used to make two portraits look at each other.</summary>
    public float Taller => (animator.Body.Skeleton.Joint(Bone.Head).Y - Skeleton.Model.Joint(Bone.Head).Y) * Skeleton.UnitsPerMetre;
    public KitType CurrentKitType => Kits.Worn.Type;
    /// <summary>Id of the special kit he wears. 0 for the team's own kits, and for one that is only for sale.</summary>
    public int AlternativeKitId => IsOnLockedKit ? 0 : Kits.Worn.Id;
    /// <summary>He is trying on a kit that isn't owned, and can't play in it.</summary>
    public bool IsOnLockedKit => !IsGoalkeeper && Kits.Worn.IsForSale;
    public bool CanChangeKit { get; set; } = true;
    /// <summary>The kit he is trying on. Null for his own.</summary>
    public TeamJersey? PreviewKit
    {
        get;
        set
        {
            field = value;
            UpdateTexture();
        }
    }

    private TeamLooks Looks => TeamLooks.For(IsRealCareer ? GameType.RealCareer : GameType.QuickMatch);
    public TeamJersey? Jersey => Team == null ? null : JerseyOf(Kits.Worn);
    public TeamJersey JerseyOf(KitCycle.Kit kit) => Looks.Kit(Team!, kit.Type, kit.Id);

    protected override void Awake()
    {
        animator = Object.Add(FootballerAnimation.Presented(World));
        Object.Add(figure);
        View = new PlayerModelView(this);
        Object.Yaw = RestingYaw;
    }

    // ---------------------------------------------------------------- identity

    /// <summary>Shows the team's captain, unless that is the goalkeeper.</summary>
    public void TeamChanged(TeamDefinition team)
    {
        bool leads = Database.Players!.GetTeamCaptain(team.ID, out TeamPlayerDefinition? captain);
        Team = team;
        ChangeMesh(captain, false, leads);
    }

    /// <summary>Shows another player of the same team, or the same one after he was renamed.</summary>
    public void ChangeMesh(TeamPlayerDefinition? player, bool isGoalkeeper, bool isCaptain)
    {
        (this.playerDef, IsGoalkeeper, this.isCaptain) = (player, isGoalkeeper, isCaptain);
        UpdateTexture();
    }

    /// <summary>Shows a name and number that are still being typed. Without a number he keeps his own.</summary>
    public void Print(string name, string number)
    {
        if (Clothes is { } jersey && playerDef != null)
            figure.Cloth = PlayerNameRender.GetMaterial(jersey, name,
                int.TryParse(number, out int typed) ? typed : TeamCustomizationProgress.Instance.NameOf(playerDef).Number);
    }

    private TeamJersey? Clothes => Team is not { } team ? null
        : PreviewKit ?? (IsGoalkeeper ? Looks.KeeperKit(team) ?? Database.Teams!.GoalieJerseys[0] : Jersey);

    private void UpdateTexture()
    {
        View.LeadsToShop = IsOnLockedKit && PreviewKit == null;
        if (Team is not { } team || Clothes is not { } jersey) return;
        (int number, _, string name) = playerDef == null ? default : TeamCustomizationProgress.Instance.NameOf(playerDef);
        Texture skin = Outfit.SkinOf(playerDef, team, Side);
        int id = playerDef?.PlayerId ?? 0;
        (figure.Parts, figure.Boots) = (Person.Of(skin).Figure(IsGoalkeeper, isCaptain), Person.Boots(id));
        figure.Cloth = PlayerNameRender.GetMaterial(jersey, name ?? "", number);
        figure.Skin.Texture = skin;
        animator.Body.Skeleton = Person.Build(id, IsGoalkeeper);
        animator.Offbeat = Person.Offbeat(id);
    }

    // ---------------------------------------------------------------- kits

    /// <summary>Updates the kits that are owned.</summary>
    public void SetKits()
    {
        Kits.Refresh(ownOnly: IsRealCareer);
        UpdateTexture();
    }

    /// <summary>
    /// Sorts out the kits of two teams. At home the player's team keeps the kit he has chosen, and away his hosts keep their colours if he has a kit
    /// that differs enough. For a bought kit they change, because he wants to wear it. If both would wear blue, both may change.
    /// </summary>
    /// <param name="isMine">The home team is the player's.</param>
    public void Receive(QuickMatchPlayerModel visitor, bool isMine)
    {
        if (Jersey is not { } chosen || visitor.Jersey is not { } worn) return;
        if (isMine)
        {
            visitor.GoBy(chosen);
            if (CurrentKitType == KitType.Alternative || !chosen.Kit.IsAsBlue(visitor.Jersey!.Kit)) return;
        }
        else
        {
            SetCurrentKit(KitType.Home);
            if (!Data.Kits.AreClear(Jersey!, worn) && visitor.CurrentKitType == KitType.Alternative) GoBy(worn);
            if (Data.Kits.AreClear(Jersey!, worn)) return;
        }
        (KitType host, KitType guest) = Data.Kits.Distinct(kit => Looks.Kit(Team!, kit), kit => visitor.Looks.Kit(visitor.Team!, kit));
        SetCurrentKit(host);
        visitor.SetCurrentKit(guest);
    }

    /// <summary>Puts on the kit that differs most from another shirt.</summary>
    public void GoBy(TeamJersey other)
    {
        if (Team is { } team) SetCurrentKit(Data.Kits.Against(other, kit => Looks.Kit(team, kit)));
    }

    public void SetCurrentKit(KitType type, int kitId = 0)
    {
        Kits.Choose(type, kitId, Side == TeamSide.Home ? KitType.Home : KitType.Away);
        UpdateTexture();
        KitChanged?.Invoke();
    }

    /// <summary>The player has chosen a kit himself: plays a sound and a greeting.</summary>
    public void ChooseKit(int index)
    {
        if (!CanChangeKit || IsGoalkeeper || index == Kits.Index) return;
        Kits.Choose(index);
        UpdateTexture();
        KitChanged?.Invoke();
        Greet();
    }

    public void CycleKitType()
    {
        if (!CanChangeKit || IsGoalkeeper) return;
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.ButtonClick);
        ChooseKit((Kits.Index + 1) % Kits.All.Count);
    }

    // ---------------------------------------------------------------- movement

    /// <summary>Returns to waiting, for example when a screen opens.</summary>
    public void DefaultAnimation()
    {
        animator.SetTrigger(PresentedGraph.Idle);
        (untilGreeting, spin, Object.Yaw) = (0, 0, RestingYaw);
    }

    public void Greet()
    {
        if (untilGreeting > 0) return;
        untilGreeting = BetweenGreetings;
        animator.SetTrigger(PresentedGraph.Special(Random.Range(1, PresentedGraph.Specials + 1)));
    }

    private const float DegreesPerUnit = 0.25f; // for a finger that moves on the canvas
    private const float SpinTime = 1, TurnBackTime = 1; // seconds

    private bool isHeld, showsBack;
    private float spin, sinceHeld, yawBefore;

    /// <summary>Turns his back while his name is being edited, which is on his shirt.</summary>
    public bool ShowsBack
    {
        get => showsBack;
        set => (showsBack, sinceHeld, spin, yawBefore) = (value, SpinTime, 0, Object.Yaw);
    }

    /// <param name="move">Movement of the finger, in canvas units.</param>
    public void Turn(float move)
    {
        (isHeld, spin) = (true, -move * DegreesPerUnit);
        Object.Yaw += spin;
    }

    /// <summary>When released he keeps spinning for a moment, and then turns back.</summary>
    public void LetGo() => (isHeld, sinceHeld) = (false, 0);

    protected override void Update()
    {
        untilGreeting -= Time.UnscaledDeltaTime;
        const float ToTheScreen = 4.5f; // he looks at the pointer
        animator.Body.LookAt = WatchesPointer && View.Pointer is { } p
            ? Object.Position + new Vector3(-p.X, PlayerModelView.EyeHeight + p.Y, ToTheScreen) : null;
        float rest = showsBack ? 180 : RestingYaw;
        if (isHeld || sinceHeld >= SpinTime + TurnBackTime) return;
        float before = sinceHeld;
        sinceHeld += Time.UnscaledDeltaTime;
        if (sinceHeld < SpinTime)
        {
            Object.Yaw += spin * MathF.Cos(sinceHeld / SpinTime * MathF.PI / 2) * Time.UnscaledDeltaTime * 60;
            return;
        }
        if (before < SpinTime) yawBefore = Object.Yaw;
        float share = Math.Clamp((sinceHeld - SpinTime) / TurnBackTime, 0, 1), way = MathF.IEEERemainder(rest - yawBefore, 360);
        Object.Yaw = yawBefore + way * Mathx.Smooth(share);
    }
}
