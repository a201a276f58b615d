/*
 * Looks through the shop and club cosmetics for ids, prices, crests and kits that would not work,
 * and adds a problem for what it finds. CheckCosmetics is the way in: it sends both shop lists
 * through CheckKits, then the club's logos, balls and goalkeeper kits through a local function
 * that takes the fault special to each kind as a delegate. A database that is not loaded is passed
 * over. FaultOf is shared with the check of teams, so crests of clubs and crests for sale follow
 * the same rules.
 */
using System.Text.Json;
using static Corvane.Dravolin.Checks.ContentCheck;

namespace Corvane.Dravolin.Checks;

/// <summary>Checks that everything in the shops and all prizes have a price, can be worn, and look different.</summary>
internal sealed class CosmeticsCheck(ContentCheck check) : CheckPart(check)
{
    private const int FirstKitOfShop = 3, FirstExclusive = 1001;
    private const string Vanishes = "from afar it vanishes on the grass: choose another green, or less of it";
    public const string Emblems = "Emblems/crests.json";

    public void CheckCosmetics()
    {
        if (Data.Shop is { } shop)
        {
            const string path = "Databases/shopDatabase";
            // The two ranges meet without a gap: ids 3 to 1000 belong to ordinary kits, and 1001
            // and up to exclusive ones.
            CheckKits(In(path, "cosmetics"), shop.Cosmetics, FirstKitOfShop, FirstExclusive - 1);
            CheckKits(In(path, "exclusives"), shop.Exclusives, FirstExclusive, int.MaxValue);
        }
        if (Data.RealCareerCosmetics is not { } club) return;
        JsonElement? emblems = Recipes(Emblems);
        Check("logos", club.Logos, item => item.Crest is { } crest ? FaultOf(crest, emblems) : "it needs a crest");
        Check("balls", club.Balls, item => item.Ball == null ? "it needs a ball: pattern and three colours" : null);
        Check("goalieKits", club.GoalieKits, item => item.Kit == null ? "it needs a kit" : item.Kit.Kit.FromGrass < 1 ? Vanishes : null);

        // The first item of each kind belongs to every club and isn't in any file.
        void Check(string kind, RealCareerCosmeticDefinition[] all, Func<RealCareerCosmeticDefinition, string?> faultOf)
        {
            Entries list = In("Databases/realCareerCosmetics", kind);
            Unique(all, item => item.ID, (i, id) => list.Wrong(i - 1, $"{kind} {id}", "the id is taken: give it a free one from 2 on"));
            // Starts at 1 and reports at i - 1, because the array holds one item more than the
            // file: all[1] is entry 0 there.
            for (int i = 1; i < all.Length; i++)
            {
                if (all[i].Price < 1) list.Wrong(i - 1, $"{kind} {all[i].ID}", "it costs nothing: set a price");
                if (all[i].LeagueUnlock is < 0 or > 10)
                    list.Wrong(i - 1, $"{kind} {all[i].ID}", "there are ten leagues: set leagueUnlock from 1 to 10, or 0");
                if (faultOf(all[i]) is { } fault) list.Wrong(i - 1, $"{kind} {all[i].ID}", fault);
            }
        }
    }

    /// <param name="emblems">The parts that crests are made of.</param>
    public static string? FaultOf(CrestRecipe crest, JsonElement? emblems)
    {
        // Without the emblem file there is nothing to compare with, so the crest passes.
        if (emblems is not { } known) return null;
        JsonElement charges = known.GetProperty("charges");
        if (!charges.TryGetProperty(crest.Charge, out _))
            return $"there is no charge '{crest.Charge}' in {Emblems}{Instead(crest.Charge, NamesIn(charges))}";
        // The part's name with an s added is the name of its array in the file. An array of 5
        // shapes allows 0 to 4. The first fault found is returned, so a crest with two faults
        // shows the second after the first is mended.
        foreach ((string part, int number) in new[] { ("shape", crest.Shape), ("pattern", crest.Pattern) })
            if (known.GetProperty(part + "s").GetArrayLength() is var all && (number < 0 || number >= all))
                return $"there is no {part} {number} in {Emblems}: choose one from 0 to {all - 1}";
        return null;
    }

    private static void CheckKits(Entries list, CosmeticDefinition[] kits, int from, int to)
    {
        UniqueIds(list, "kit", kits, k => k.ID);
        Unique(kits, k => k.Name, (i, name) => list.Wrong(i, $"kit {kits[i].ID}", $"the name {name} is taken: find another"));
        for (int i = 0; i < kits.Length; i++)
        {
            string who = $"kit {kits[i].ID} {kits[i].Name}";
            if (kits[i].ID < from || kits[i].ID > to) list.Wrong(i, who, $"ids go from {from} to {to} here: choose one of them");
            KitRecipe recipe = kits[i].Kit.Kit;
            // This comes before the test against grass, so a pattern without a measurement gets
            // its own message and is not also called invisible.
            if (!recipe.IsMeasured)
                list.Wrong(i, who, $"how much of its colours is seen from afar? Add {recipe.Pattern} to what KitRecipe Covers");
            else if (recipe.FromGrass < 1) list.Wrong(i, who, Vanishes);
        }
    }
}
