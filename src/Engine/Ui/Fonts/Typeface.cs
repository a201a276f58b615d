using System.Buffers.Binary;
using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;
using System.Text;

namespace Corvane.Engine.Ui.Fonts;

/// <summary>
/// Measurements of one weight of the interface's font, read from the font file. So the layout is the same with and without a window. The font files
/// come from a package when the engine is built.
/// </summary>
public sealed class Typeface
{
    private static readonly Typeface?[] Known = new Typeface?[4];

    /// <summary>The closest weight that the font has. For anything heavier than bold, the letters are thickened when drawn.</summary>
    public static Typeface Of(int weight)
    {
        int index = weight < 450 ? 0 : weight < 550 ? 1 : weight < 650 ? 2 : 3;
        return Known[index] ??= new Typeface(index, Find($"Inter-{Names[index]}"));
    }

    private static readonly string[] Names = ["Regular", "Medium", "SemiBold", "Bold"];

    private readonly FontReader file;
    private readonly Dictionary<int, ushort> glyphs = [];
    private readonly float[] advances;
    private readonly Kerning kerning;
    private readonly float widestDigit;

    private Typeface(int index, FontReader file)
    {
        Index = index;
        this.file = file;
        float em = file.U16(file.Table("head") + 18);
        int hhea = file.Table("hhea"), hmtx = file.Table("hmtx"), wide = file.U16(hhea + 34);
        Ascent = file.S16(hhea + 4) / em;
        Descent = -file.S16(hhea + 6) / em;
        advances = new float[file.U16(file.Table("maxp") + 4)];
        for (int i = 0; i < advances.Length; i++) advances[i] = file.U16(hmtx + 4 * Math.Min(i, wide - 1)) / em;
        ReadCharacters();
        kerning = Kerning.Read(file, em);
        for (char c = '0'; c <= '9'; c++) widestDigit = MathF.Max(widestDigit, Advance(Glyph(c)));
    }

    public int Index { get; }
    /// <summary>The font file, for drawing.</summary>
    public ReadOnlySpan<byte> Data => file.Data;
    /// <summary>Height above and below the base line, relative to the size.</summary>
    public float Ascent { get; }
    public float Descent { get; }
    public float WidestDigit => widestDigit;

    public ushort Glyph(int character) => glyphs.GetValueOrDefault(character);
    public float Advance(ushort glyph) => advances[glyph];
    /// <summary>Extra distance between two letters; negative if they are closer.</summary>
    public float Kern(ushort left, ushort right) => kerning.Between(left, right);

    private void ReadCharacters()
    {
        int cmap = file.Table("cmap");
        for (int i = 0; i < file.U16(cmap + 2); i++)
        {
            int table = cmap + (int)file.U32(cmap + 4 + 8 * i + 4);
            if (file.U16(table) == 12)
            {
                for (int g = 0; g < file.U32(table + 12); g++)
                {
                    int group = table + 16 + 12 * g;
                    uint first = file.U32(group), last = file.U32(group + 4), glyph = file.U32(group + 8);
                    for (uint c = first; c <= last; c++) glyphs[(int)c] = (ushort)(glyph + c - first);
                }
                return;
            }
            if (file.U16(table) != 4) continue;
            int segments = file.U16(table + 6) / 2, ends = table + 14, starts = ends + 2 * segments + 2;
            int deltas = starts + 2 * segments, offsets = deltas + 2 * segments;
            for (int s = 0; s < segments; s++)
            {
                int first = file.U16(starts + 2 * s), last = file.U16(ends + 2 * s), offset = file.U16(offsets + 2 * s);
                for (int c = first; c <= last && c != 0xFFFF; c++)
                {
                    int glyph = offset == 0 ? c : file.U16(offsets + 2 * s + offset + 2 * (c - first));
                    if (offset == 0 || glyph != 0) glyphs[c] = (ushort)(glyph + file.U16(deltas + 2 * s));
                }
            }
        }
    }

    /// <summary>The package has all fonts in one file: the length of the index, the index, then the fonts.</summary>
    private static unsafe FontReader Find(string font)
    {
        UnmanagedMemoryStream package = OpenPackage();
        using var bundle = new BinaryReader(package, Encoding.UTF8);
        int start = 4 + bundle.ReadInt32();
        package.Position = 8;
        for (int left = bundle.ReadInt32(); left > 0; left--)
        {
            string name = bundle.ReadString();
            int at = start + bundle.ReadInt32(), length = bundle.ReadInt32();
            if (Path.GetFileNameWithoutExtension(name) != font) continue;
            package.Position = at;
            return new FontReader(package.PositionPointer, length);
        }
        throw new InvalidDataException($"the package has no font {font}");
    }

    /// <summary>PERF: the fonts are read where they lie. Loading the package as a library would copy all of it, twice.</summary>
    private static unsafe UnmanagedMemoryStream OpenPackage()
    {
        var file = (UnmanagedMemoryStream)typeof(Typeface).Assembly.GetManifestResourceStream("Inter")!;
        var library = new PEReader(file.PositionPointer, (int)file.Length);
        MetadataReader names = library.GetMetadataReader();
        ManifestResource fonts = names.ManifestResources.Select(names.GetManifestResource)
            .Single(r => names.StringComparer.Equals(r.Name, "!AvaloniaResources"));
        int place = library.PEHeaders.CorHeader!.ResourcesDirectory.RelativeVirtualAddress + (int)fonts.Offset;
        byte* length = library.GetSectionData(place).Pointer;
        return new UnmanagedMemoryStream(length + sizeof(int), *(int*)length);
    }
}

/// <summary>Reads numbers and tables of an OpenType file.</summary>
internal readonly unsafe struct FontReader(byte* start, int length)
{
    public ReadOnlySpan<byte> Data => new(start, length);

    public int U16(int at) => BinaryPrimitives.ReadUInt16BigEndian(Data[at..]);
    public int S16(int at) => BinaryPrimitives.ReadInt16BigEndian(Data[at..]);
    public uint U32(int at) => BinaryPrimitives.ReadUInt32BigEndian(Data[at..]);

    /// <summary>Start of a table; −1 if the font doesn't have it.</summary>
    public int Table(string name)
    {
        for (int i = 0; i < U16(4); i++)
        {
            int entry = 12 + 16 * i;
            if (Encoding.ASCII.GetString(Data.Slice(entry, 4)) == name) return (int)U32(entry + 8);
        }
        return -1;
    }
}
