/*
 * Gathers the kits of clubs, shop and goalkeepers, sorts them by how little the lettering stands
 * out, and lets the user leaf through them on a model. Build makes the model and the canvas, and
 * Awake loads faces and shirts. Open then copies the painted pictures, which relies on Awake
 * having filled the shirts by that time. The arrow keys go through TryOn and TakeFace, which keep
 * the two indexes worn and face; a new kit also puts the current face on again.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Pitch.Looks;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>
/// Shows all kits, starting with those whose name and number are hardest to read. Up and Down change the kit, Left and Right the face, T turns the
/// player round. Saves the kits' pictures in the output folder.
/// </summary>
public sealed class KitSnapshot : GameWindow, IObserver
{
    /// <param name="Readable">Contrast of name and number to the shirt, from 0 to 1.</param>
    /// <param name="Team">Null: any team can wear it.</param>
    private sealed record Shirt(string Name, string File, TeamJersey Jersey, float Readable, TeamDefinition? Team, bool Keeps);

    /// <summary>
    /// FirstExclusive is taken off the ID of an exclusive kit for its file name, so 1003 becomes
    /// "DQ-3".
    /// </summary>
    private const int Rows = 16, FirstExclusive = 1000;

    private readonly Text list = new("", Theme.Name(28)) { Wraps = false }, marks = new("", Theme.Figures(28)) { Align = Align.End };
    private readonly Image picture = new(null) { Width = 420, Height = 420, Right = 80, Top = 80 };
    private QuickMatchPlayerModel model = null!;
    private Shirt[] shirts = [];
    private Texture[] faces = [];
    private int worn, face;

    /// <summary>
    /// Awake fills the array in one go, so a single entry already means that loading is done.
    /// </summary>
    public bool IsOver => shirts.Length > 0;

    public static IObserver Open(World world, string folder)
    {
        KitSnapshot tool = world.Create<KitSnapshot>("kits");
        tool.Write(folder);
        return tool;
    }

    public void WriteInto(JsonObject report)
    {
        report["kits"] = shirts.Length;
        // The array is in rising order of contrast, so its first five are the worst.
        report["hardestToRead"] =
            new JsonArray([.. shirts.Take(5).Select(s => JsonValue.Create(FormattableString.Invariant($"{s.Name} {s.Readable:0.00}")))]);
    }

    protected override Canvas Build()
    {
        // The model has to exist before the canvas, which takes its view as a child, and before
        // Awake calls TryOn.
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
        // Must be filled before TryOn, because TakeFace divides by the number of faces. Distinct
        // drops textures that come up more than once.
        faces = [.. Database.Faces!.AllLevels.SelectMany(f => f.FaceTextures).Distinct()];
        ShopDatabase shop = Database.Shop!;
        // The sort is stable, so kits with equal contrast keep the order of the sources below.
        // Career kits without a jersey are left out, and keeps marks the kits that are shown on a
        // goalkeeper.
        shirts =
        [
            .. ((Shirt[])[
                .. from team in Database.Teams!.Clubs select Of($"{team.ShortName} Home", $"{team.ShortName}_home_r", team.HomeJersey, team),
                .. from team in Database.Teams.Clubs select Of($"{team.ShortName} Away", $"{team.ShortName}_away_r", team.AwayJersey, team),
                .. from kit in shop.AllCosmetics select Of(kit.Name, $"{kit.ID}-{kit.Name}_shop_r", kit.Kit),
                .. from kit in shop.AllExclusives select Of(kit.Name, $"DQ-{kit.ID - FirstExclusive}-{kit.Name}_shop_exclusive_r", kit.Kit),
                .. from kit in Database.RealCareerCosmetics!.AllCosmeticsByType(RealCareerCosmeticDefinitionType.GoalieKits) where kit.Kit != null
                   select Of($"goalkeeper {kit.ID}", $"goalkeeper_{kit.ID}_goalie_r", kit.Kit!, keeps: true),
                .. Database.Teams.GoalieJerseys.Select((kit, i) => Of($"any goalkeeper {i + 1}", $"goalkeeper_any{i + 1}", kit, keeps: true)),
            ]).OrderBy(s => s.Readable),
        ];
        TryOn(0);
    }

    private static Shirt Of(string name, string file, TeamJersey jersey, TeamDefinition? team = null, bool keeps = false)
    {
        // With the name's colour in all four places, the recipe's lightness is that of the letters
        // alone. Only the distance counts: 0.9 on 0.2 and 0.2 on 0.9 both give 0.7.
        var letters = new KitRecipe(KitPattern.Plain, jersey.NameColor, jersey.NameColor, jersey.NameColor, jersey.NameColor);
        return new Shirt(name, file, jersey, MathF.Abs(letters.Lightness - jersey.Kit.Lightness), team, keeps);
    }

    private void Write(string folder)
    {
        int painted = 0;
        foreach (Shirt shirt in shirts)
        {
            string picture = World.Content.FullPath(shirt.Jersey.RenderSprite.Path + ".png");
            // A kit without a picture on disk is skipped and not counted, so the message can name
            // fewer painted kits than there are.
            if (!File.Exists(picture)) continue;
            File.Copy(picture, Workbench.FileIn(folder, shirt.File, ".png"), overwrite: true);
            painted++;
        }
        Console.WriteLine($"written: {painted} of {shirts.Length} kits in {folder}");
    }

    protected override void Update()
    {
        if (Input.IsPressed(Key.Down)) TryOn(worn + 1);
        if (Input.IsPressed(Key.Up)) TryOn(worn - 1);
        if (Input.IsPressed(Key.Right)) TakeFace(face + 1);
        if (Input.IsPressed(Key.Left)) TakeFace(face - 1);
        if (Input.IsPressed(Key.T)) model.ShowsBack = !model.ShowsBack;
    }

    private void TryOn(int index)
    {
        // Adding the length keeps the remainder from going negative: with 40 kits, -1 gives 39 and
        // 40 gives 0.
        worn = (index + shirts.Length) % shirts.Length;
        Shirt shirt = shirts[worn];
        picture.Texture = shirt.Jersey.RenderSprite;
        // A kit that belongs to no team goes on the team that the model already has, or on the
        // first club if there is none yet.
        TeamDefinition team = shirt.Team ?? model.Team ?? Database.Teams!.Clubs.First();
        model.TeamChanged(team);
        if (shirt.Keeps) model.ChangeMesh(Database.Players!.GetPlayersByTeamId(team.ID).First(), isGoalkeeper: true, isCaptain: false);
        model.PreviewKit = shirt.Jersey;
        // The parts of the figure depend on whether the kit is a goalkeeper's, so the same face
        // has to be applied again.
        TakeFace(face);
        // Keeps the worn kit near the middle of the list: of 40 kits, index 20 shows 12 to 27, and
        // 39 shows 24 to 39. There must be at least 16 kits, as Clamp throws when its upper bound
        // is below the lower one.
        int first = Math.Clamp(worn - Rows / 2, 0, shirts.Length - Rows);
        Shirt[] seen = shirts[first..(first + Rows)];
        list.Value = string.Join('\n', seen.Select(s => (s == shirt ? "> " : "   ") + s.Name));
        marks.Value = string.Join('\n', seen.Select(s => s.Readable.ToString("0.00", CultureInfo.InvariantCulture)));
    }

    private void TakeFace(int index)
    {
        face = (index + faces.Length) % faces.Length;
        model.Figure.Skin.Texture = faces[face];
        model.Figure.Parts = Person.Of(faces[face]).Figure(shirts[worn].Keeps, captain: false);
    }
}
