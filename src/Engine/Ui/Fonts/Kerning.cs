using System.Numerics;

namespace Corvane.Engine.Ui.Fonts;

/// <summary>Pairs of letters that are closer together than usual, from the font's positioning table.</summary>
internal sealed class Kerning
{
    private const int PairPositioning = 2, Extension = 9;

    private readonly List<Subtable> subtables = [];

    /// <summary>A set of pairs, either by single glyphs or by classes of glyphs.</summary>
    private sealed class Subtable
    {
        public readonly Dictionary<ushort, int> Covered = [];
        /// <summary>PERF: looks up each pair in the file, because reading all of them first slowed down every start.</summary>
        public Func<int, ushort, float?>? Pairs;
        public Dictionary<ushort, int>? FirstClass, SecondClass;
        public float[,]? Classes;
    }

    public float Between(ushort left, ushort right)
    {
        foreach (Subtable table in subtables)
        {
            if (!table.Covered.TryGetValue(left, out int index)) continue;
            if (table.Classes is { } classes)
                return classes[table.FirstClass!.GetValueOrDefault(left), table.SecondClass!.GetValueOrDefault(right)];
            if (table.Pairs!(index, right) is { } value) return value;
        }
        return 0;
    }

    public static Kerning Read(FontReader file, float em)
    {
        var kerning = new Kerning();
        int gpos = file.Table("GPOS");
        if (gpos < 0) return kerning;
        int features = gpos + file.U16(gpos + 6), lookups = gpos + file.U16(gpos + 8);
        var wanted = new SortedSet<int>();
        for (int i = 0; i < file.U16(features); i++)
        {
            int record = features + 2 + 6 * i;
            if (file.U32(record) != 0x6B65726E) continue; // "kern"
            int feature = features + file.U16(record + 4);
            for (int k = 0; k < file.U16(feature + 2); k++) wanted.Add(file.U16(feature + 4 + 2 * k));
        }
        foreach (int index in wanted)
        {
            int lookup = lookups + file.U16(lookups + 2 + 2 * index);
            for (int i = 0; i < file.U16(lookup + 4); i++)
            {
                int type = file.U16(lookup), table = lookup + file.U16(lookup + 6 + 2 * i);
                if (type == Extension) (type, table) = (file.U16(table + 2), table + (int)file.U32(table + 4));
                if (type == PairPositioning) kerning.subtables.Add(ReadPairs(file, table, em));
            }
        }
        return kerning;
    }

    private static Subtable ReadPairs(FontReader file, int table, float em)
    {
        var result = new Subtable();
        ReadCoverage(file, table + file.U16(table + 2), result.Covered);
        int first = file.U16(table + 4), second = file.U16(table + 6);
        // Only the advance width of the left glyph matters. Its position may come before it in the record.
        int before = 2 * BitOperations.PopCount((uint)first & 3);
        int size = 2 * (BitOperations.PopCount((uint)first) + BitOperations.PopCount((uint)second));
        bool advances = (first & 4) != 0;
        if (file.U16(table) == 1)
        {
            result.Pairs = Find;
            return result;
        }
        result.FirstClass = ReadClasses(file, table + file.U16(table + 8));
        result.SecondClass = ReadClasses(file, table + file.U16(table + 10));
        result.Classes = new float[file.U16(table + 12), file.U16(table + 14)];
        for (int a = 0; a < result.Classes.GetLength(0); a++)
            for (int b = 0; b < result.Classes.GetLength(1); b++)
                if (advances)
                    result.Classes[a, b] = file.S16(table + 16 + (a * result.Classes.GetLength(1) + b) * size + before) / em;
        return result;

        // The pairs of a left glyph are sorted by the right one.
        float? Find(int index, ushort right)
        {
            int set = table + file.U16(table + 10 + 2 * index), low = 0, high = advances ? file.U16(set) - 1 : -1;
            while (low <= high)
            {
                int middle = (low + high) / 2, record = set + 2 + middle * (2 + size), glyph = file.U16(record);
                if (glyph == right) return file.S16(record + 2 + before) / em;
                if (glyph < right) low = middle + 1;
                else high = middle - 1;
            }
            return null;
        }
    }

    private static void ReadCoverage(FontReader file, int table, Dictionary<ushort, int> into)
    {
        int count = file.U16(table + 2);
        for (int i = 0; i < count; i++)
        {
            if (file.U16(table) == 1) { into[(ushort)file.U16(table + 4 + 2 * i)] = i; continue; }
            int range = table + 4 + 6 * i, start = file.U16(range), index = file.U16(range + 4);
            for (int g = start; g <= file.U16(range + 2); g++) into[(ushort)g] = index + g - start;
        }
    }

    private static Dictionary<ushort, int> ReadClasses(FontReader file, int table)
    {
        var classes = new Dictionary<ushort, int>();
        if (file.U16(table) == 1)
        {
            for (int i = 0; i < file.U16(table + 4); i++)
                classes[(ushort)(file.U16(table + 2) + i)] = file.U16(table + 6 + 2 * i);
            return classes;
        }
        for (int i = 0; i < file.U16(table + 2); i++)
        {
            int range = table + 4 + 6 * i;
            for (int g = file.U16(range); g <= file.U16(range + 2); g++) classes[(ushort)g] = file.U16(range + 4);
        }
        return classes;
    }
}
