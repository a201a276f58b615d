/*
 * Ranks the kits of clubs, shop and goalkeepers by the contrast of their lettering and shows them
 * one at a time beside a moving list. Open creates the window, whose Awake has to fill the shirts
 * before Write copies their pictures. Up and Down move the index worn through TryOn, which changes
 * picture, model and visible rows together. The model appears only with club kits, because it is
 * dressed by team and kit type; for the others there is just the picture.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.UI;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>
/// All kits, those first on which name and number are hardest to read. Up and Down try them on, T turns the man round. The pictures that the
/// build has painted of them are laid into the folder.
/// </summary>
public sealed class KitsTool : GameWindow, IObserver
{
    /// <param name="Readable">How far name and number stand out from the shirt, 0 to 1.</param>
    private sealed record Shirt(string Name, TeamJersey Jersey, float Readable, TeamDefinition? Team = null, KitType Type = KitType.Home);

    private const int Rows = 16;

    private readonly Text list = new("", Theme.Name(28)) { Wraps = false }, marks = new("", Theme.Figures(28)) { Align = Align.End };
    private readonly Image picture = new(null) { Width = 420, Height = 420, Right = 80, Top = 80 };
    private QuickMatchPlayerModel model = null!;
    private Shirt[] shirts = [];
    private int worn;

    /// <summary>
    /// Becomes true as soon as Awake has filled the array, without waiting for the user.
    /// </summary>
    public bool IsOver => shirts.Length > 0;

    public static IObserver Open(World world, string folder)
    {
        KitsTool tool = world.Create<KitsTool>("kits");
        tool.Write(folder);
        return tool;
    }

    public void WriteInto(JsonObject report)
    {
        report["kits"] = shirts.Length;
        report["hardestToRead"] =
            new JsonArray([.. shirts.Take(5).Select(s => JsonValue.Create(FormattableString.Invariant($"{s.Name} {s.Readable:0.00}")))]);
    }

    protected override Canvas Build()
    {
        // Created here because the canvas below takes the model's view as a child.
        model = World.Create("model").Add(new QuickMatchPlayerModel());
        (model.View.Width, model.View.Height, model.View.Bottom) = (640, 980, 20);
        return new Canvas(WindowLayers.Screen)
        {
            Children =
            {
                new Plate(new Face(Theme.Night)) { Fill = 0 },
                new Plate(Theme.Panel(Theme.Ink.Fade(0.5f)))
                {
                    Left = 60, Width = 620, Height = 760,
                    Children = { new Row(20) { Fill = 36, Align = Align.Start, Justify = Align.Stretch, Children = { list, marks } } },
                },
                model.View, picture,
            },
        };
    }

    protected override void Awake()
    {
        base.Awake();
        Show();
        // Each club gives two entries, home and away, and only these carry a team. Kits with equal
        // contrast keep the order of the sources, since the sort is stable.
        shirts =
        [
            .. ((Shirt[])[
                .. from team in Database.Teams!.Clubs
                   from kit in (KitType[])[KitType.Home, KitType.Away]
                   select Of($"{team.ShortName} {kit}", kit == KitType.Home ? team.HomeJersey : team.AwayJersey, team, kit),
                .. Database.Shop!.AllCosmetics.Concat(Database.Shop.AllExclusives).Select(c => Of(c.Name, c.Kit)),
                .. Database.Teams.GoalieJerseys.Select((jersey, i) => Of($"goalkeeper {i + 1}", jersey)),
            ]).OrderBy(s => s.Readable),
        ];
        // Opens on the least readable club kit, so the model is visible at once even if shop or
        // goalkeeper kits stand before it. Without a club kit, FindIndex gives -1, which TryOn
        // turns into the last entry.
        TryOn(Array.FindIndex(shirts, s => s.Team != null));
    }

    private static Shirt Of(string name, TeamJersey jersey, TeamDefinition? team = null, KitType type = KitType.Home)
    {
        // The name's colour fills all four places, so the shirt is compared with the letters
        // alone. Letters of 0.3 on a shirt of 0.35 give 0.05, which moves the kit to the front.
        var letters = new KitRecipe(KitPattern.Plain, jersey.NameColor, jersey.NameColor, jersey.NameColor, jersey.NameColor);
        return new Shirt(name, jersey, MathF.Abs(letters.Lightness - jersey.Kit.Lightness), team, type);
    }

    private void Write(string folder)
    {
        foreach (Shirt shirt in shirts)
        {
            string painted = World.Content.FullPath(shirt.Jersey.RenderSprite.Path + ".png");
            // A missing picture is passed over, since File.Copy would throw. Overwriting allows
            // another run into the same folder.
            if (File.Exists(painted)) File.Copy(painted, Workbench.FileIn(folder, shirt.Name, ".png"), overwrite: true);
        }
        Console.WriteLine($"written: {shirts.Length} kits in {folder}");
    }

    protected override void Update()
    {
        if (Input.IsPressed(Key.Down)) TryOn(worn + 1);
        if (Input.IsPressed(Key.Up)) TryOn(worn - 1);
        if (Input.IsPressed(Key.T)) model.ShowsBack = !model.ShowsBack;
    }

    private void TryOn(int index)
    {
        // Wraps round at both ends: with 30 kits, 30 gives 0 and -1 gives 29.
        worn = (index + shirts.Length) % shirts.Length;
        Shirt shirt = shirts[worn];
        picture.Texture = shirt.Jersey.RenderSprite;
        model.View.Visible = shirt.Team != null;
        if (shirt.Team is { } team)
        {
            model.TeamChanged(team);
            // The type says only home or away, so the team has to be set before it.
            model.SetCurrentKit(shirt.Type);
        }
        // The list shows 16 rows around the worn kit: of 50 kits, index 5 starts at 0, 25 at 17
        // and 49 at 34. With fewer than 16 kits the upper bound would be negative and Clamp would
        // throw.
        int first = Math.Clamp(worn - Rows / 2, 0, shirts.Length - Rows);
        Shirt[] seen = shirts[first..(first + Rows)];
        list.Value = string.Join('\n', seen.Select(s => (s == shirt ? "> " : "   ") + s.Name));
        // Takes the same rows in the same order as the list, so that each figure stands beside its
        // name.
        marks.Value = string.Join('\n', seen.Select(s => s.Readable.ToString("0.00", CultureInfo.InvariantCulture)));
    }
}
