using System.Text;

namespace QOL.CryptoPrefs;

public enum DataType
{
    Bool = 1, BoolArray, Byte, ByteArray, Color, ColorArray, Float, FloatArray, Int, IntArray, Long, LongArray, Quaternion,
    QuaternionArray, String, StringArray, Vector2, Vector2Array, Vector3, Vector3Array, Vector4, Vector4Array,
}

/// <summary>A named value. Colours, rotations and vectors are stored as floats.</summary>
public sealed class DataRecord
{
    private const int NULL_KEY = -1;

    public DataRecord(DataType type, object? data, string name) => (Type, Data, Name) = (type, data, name);

    public DataRecord(BinaryReader from)
    {
        Type = (DataType)from.ReadInt32();
        Name = Text(from, from.ReadInt32());
        Data = Type switch
        {
            DataType.Bool => from.ReadByte() != 0,
            DataType.Byte => from.ReadByte(),
            DataType.Int => from.ReadInt32(),
            DataType.Long => from.ReadInt64(),
            DataType.Float => from.ReadSingle(),
            DataType.String => from.ReadInt32() is var n and not NULL_KEY ? Text(from, n) : null,
            DataType.ByteArray => Array(from, from.ReadByte),
            DataType.IntArray => Array(from, from.ReadInt32),
            DataType.LongArray => Array(from, from.ReadInt64),
            DataType.StringArray => Array(from, () => Text(from, from.ReadInt32())),
            DataType.BoolArray => Bits(from),
            > 0 and <= DataType.Vector4Array => Array(from, from.ReadSingle),
            _ => throw new InvalidDataException($"Unknown data format '{(int)Type}'. LoadFromBytes()"),
        };
    }

    public DataType Type { get; }
    public object? Data { get; }
    public string Name { get; }

    // ---------------------------------------------------------------- reading

    /// <summary>Rejects a wrong count before allocating memory.</summary>
    private static byte[] Bytes(BinaryReader from, int count) =>
        count >= 0 && count <= from.BaseStream.Length - from.BaseStream.Position ? from.ReadBytes(count) : throw new EndOfStreamException();

    private static string Text(BinaryReader from, int count) => Encoding.UTF8.GetString(Bytes(from, count));

    /// <summary>Null if there is no array. The list grows value by value, so that a wrong count can't allocate all memory.</summary>
    private static T[]? Array<T>(BinaryReader from, Func<T> read)
    {
        int count = from.ReadInt32();
        if (count == NULL_KEY) return null;
        if (count < 0) throw new InvalidDataException($"an array cannot have {count} values");
        var values = new List<T>();
        for (int i = 0; i < count; i++) values.Add(read());
        return [.. values];
    }

    private static bool[]? Bits(BinaryReader from)
    {
        int count = from.ReadInt32();
        if (count == NULL_KEY) return null;
        if (count < 0) throw new InvalidDataException($"an array cannot have {count} values");
        byte[] bytes = Bytes(from, (int)((count + 7L) / 8));
        return [.. Enumerable.Range(0, count).Select(i => (bytes[i / 8] >> i % 8 & 1) != 0)];
    }

    // ---------------------------------------------------------------- writing

    public void WriteTo(BinaryWriter to)
    {
        to.Write((int)Type);
        WriteText(to, Name);
        switch (Data)
        {
            case null: to.Write(NULL_KEY); break;
            case bool v: to.Write((byte)(v ? 1 : 0)); break;
            case byte v: to.Write(v); break;
            case int v: to.Write(v); break;
            case long v: to.Write(v); break;
            case float v: to.Write(v); break;
            case string v: WriteText(to, v); break;
            case byte[] v: WriteArray(to, v, to.Write); break;
            case int[] v: WriteArray(to, v, to.Write); break;
            case long[] v: WriteArray(to, v, to.Write); break;
            case float[] v: WriteArray(to, v, to.Write); break;
            case string[] v: WriteArray(to, v, text => WriteText(to, text)); break;
            case bool[] v:
                var bits = new byte[(v.Length + 7) / 8];
                for (int i = 0; i < v.Length; i++)
                    if (v[i]) bits[i / 8] |= (byte)(1 << i % 8);
                to.Write(v.Length);
                to.Write(bits);
                break;
            default: throw new InvalidDataException("Unknown data format. ToBytes()");
        }
    }

    private static void WriteText(BinaryWriter to, string text)
    {
        byte[] bytes = Encoding.UTF8.GetBytes(text);
        to.Write(bytes.Length);
        to.Write(bytes);
    }

    private static void WriteArray<T>(BinaryWriter to, T[] values, Action<T> write)
    {
        to.Write(values.Length);
        foreach (T value in values) write(value);
    }

    /// <summary>For debugging.</summary>
    public override string ToString() => Data switch
    {
        null => "[NULL]",
        Array values => string.Join(", ", values.Cast<object>()),
        _ => Data.ToString() ?? "",
    };
}
