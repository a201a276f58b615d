using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Pitch.Looks;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Menu.Teams;

/// <summary>
/// The footballer who stands for a team in the menu: in its kit, with the captain's or another player's face, name and
/// number. A tap changes the kit, a drag turns him; now and then he greets. <see cref="PlayerModelView"/> shows him.
/// </summary>
public sealed class QuickMatchPlayerModel : Component
{
    private const float BetweenGreetings = 5;

    private readonly FigureRenderer figure = new("outfield+oval+crop") { Visible = false };
    private Animator animator = null!;
    private TeamPlayerDefinition? playerDef;
    private bool isCaptain;
    private float untilGreeting = 3;

    /// <summary>Chooses the face of a team whose players have none.</summary>
    public TeamSide Side { get; init; }
    /// <summary>How he stands when nobody turns him, in degrees; positive looks to the viewer's left.</summary>
    public float RestingYaw { get; init; }
    /// <summary>The club career's teams know only their own two kits, and its names and captains count.</summary>
    public bool IsRealCareer { get; set; }
    public Action? KitChanged { get; set; }
    /// <summary>His eyes follow the pointer.</summary>
    public bool WatchesPointer { get; init; } = true;

    public PlayerModelView View { get; private set; } = null!;
    public KitCycle Kits { get; } = new();
    public FigureRenderer Figure => figure;
    public TeamDefinition? Team { get; private set; }
    public bool IsGoalkeeper { get; private set; }
    /// <summary>So much higher than a usual man's are his eyes, in units: two portraits side by side look at each other.</summary>
    public float Taller => (animator.Body.Skeleton.Joint(Bone.Head).Y - Skeleton.Model.Joint(Bone.Head).Y) * Skeleton.UnitsPerMetre;
    public KitType CurrentKitType => Kits.Worn.Type;
    /// <summary>Number of the special kit he wears; 0 for the team's own and for one that is only for sale.</summary>
    public int AlternativeKitId => IsOnLockedKit ? 0 : Kits.Worn.Id;
    /// <summary>He tries on what is not owned: nobody can play in that.</summary>
    public bool IsOnLockedKit => !IsGoalkeeper && Kits.Worn.IsForSale;
    public bool CanChangeKit { get; set; } = true;
    /// <summary>What he tries on; null: his own.</summary>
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

    // ---------------------------------------------------------------- who he is

    /// <summary>The team's captain, unless he keeps the goal.</summary>
    public void TeamChanged(TeamDefinition team)
    {
        bool leads = Database.Players!.GetTeamCaptain(team.ID, out TeamPlayerDefinition? captain);
        Team = team;
        ChangeMesh(captain, false, leads);
    }

    /// <summary>Another player of the same team, or the same one after he was renamed.</summary>
    public void ChangeMesh(TeamPlayerDefinition? player, bool isGoalkeeper, bool isCaptain)
    {
        (this.playerDef, IsGoalkeeper, this.isCaptain) = (player, isGoalkeeper, isCaptain);
        UpdateTexture();
    }

    private void UpdateTexture()
    {
        View.LeadsToShop = IsOnLockedKit && PreviewKit == null;
        if (Team is not { } team || Jersey is not { } jersey) return;
        if (PreviewKit is { } tried) jersey = tried;
        else if (IsGoalkeeper) jersey = Looks.KeeperKit(team) ?? Database.Teams!.GoalieJerseys[0];
        (int number, _, string name) = playerDef == null ? default : TeamCustomizationProgress.Instance.NameOf(playerDef);
        Texture skin = Outfit.SkinOf(playerDef, team, Side);
        int id = playerDef?.PlayerId ?? 0;
        (figure.Parts, figure.Boots) = (Person.Of(skin).Figure(IsGoalkeeper, isCaptain), Person.Boots(id));
        figure.Cloth = PlayerNameRender.GetMaterial(jersey, name ?? "", number);
        figure.Skin.Texture = skin;
        animator.Body.Skeleton = Person.Build(id, IsGoalkeeper);
        animator.Offbeat = Person.Offbeat(id);
    }

    // ---------------------------------------------------------------- what he wears

    /// <summary>The kits that are owned now.</summary>
    public void SetKits()
    {
        Kits.Refresh(ownOnly: IsRealCareer);
        UpdateTexture();
    }

    /// <summary>
    /// The player's team comes in what he has chosen: he knows himself by it, also in a second leg. The others go by that; only where nothing of
    /// theirs is clear do both change.
    /// </summary>
    /// <param name="isMine">The host is the player's.</param>
    public void Receive(QuickMatchPlayerModel visitor, bool isMine)
    {
        (QuickMatchPlayerModel mine, QuickMatchPlayerModel theirs) = isMine ? (this, visitor) : (visitor, this);
        if (!isMine) SetCurrentKit(KitType.Home); // and stay in their own colours if they can
        if (mine.Jersey is not { } worn || theirs.Jersey is not { } opponents) return;
        if (isMine || !Data.Kits.AreClear(opponents, worn)) theirs.GoBy(worn);
        if (isMine || Data.Kits.AreClear(Jersey!, worn)) return;
        (KitType host, KitType guest) = Data.Kits.Distinct(kit => Looks.Kit(Team!, kit), kit => visitor.Looks.Kit(visitor.Team!, kit));
        SetCurrentKit(host);
        visitor.SetCurrentKit(guest);
    }

    /// <summary>He comes in what is told best from another one's shirt.</summary>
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

    /// <summary>The player's own wish: sound, and a greeting in the new clothes.</summary>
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

    // ---------------------------------------------------------------- how he moves

    /// <summary>Back to waiting, as when a screen opens.</summary>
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

    private const float DegreesPerUnit = 0.25f, SpinsOut = 1, TurnsBack = 1;

    private bool isHeld, showsBack;
    private float spin, sinceHeld, yawBefore;

    /// <summary>While somebody writes his name he shows where it stands.</summary>
    public bool ShowsBack
    {
        get => showsBack;
        set => (showsBack, sinceHeld, spin, yawBefore) = (value, SpinsOut, 0, Object.Yaw);
    }

    /// <param name="move">Of the finger, in canvas units.</param>
    public void Turn(float move)
    {
        (isHeld, spin) = (true, -move * DegreesPerUnit);
        Object.Yaw += spin;
    }

    /// <summary>Let go he spins out, and then turns back.</summary>
    public void LetGo() => (isHeld, sinceHeld) = (false, 0);

    protected override void Update()
    {
        untilGreeting -= Time.UnscaledDeltaTime;
        const float ToTheScreen = 4.5f; // he looks where the viewer points
        animator.Body.LookAt = WatchesPointer && View.Pointer is { } p ? Object.Position + new Vector3(-p.X, PlayerModelView.EyeHeight + p.Y, ToTheScreen) : null;
        float rest = showsBack ? 180 : RestingYaw;
        if (isHeld || sinceHeld >= SpinsOut + TurnsBack) return;
        float before = sinceHeld;
        sinceHeld += Time.UnscaledDeltaTime;
        if (sinceHeld < SpinsOut)
        {
            Object.Yaw += spin * MathF.Cos(sinceHeld / SpinsOut * MathF.PI / 2) * Time.UnscaledDeltaTime * 60;
            return;
        }
        if (before < SpinsOut) yawBefore = Object.Yaw;
        float share = Math.Clamp((sinceHeld - SpinsOut) / TurnsBack, 0, 1), way = MathF.IEEERemainder(rest - yawBefore, 360);
        Object.Yaw = yawBefore + way * Mathx.Smooth(share);
    }
}
