using System.Runtime.InteropServices;
using Corvane.Engine.Graphics;

namespace QOL.CryptoPrefs;

/// <summary>Getters return the default if the value is missing or has another type.</summary>
public partial class CryptoPrefsFile
{
    public bool HasKey(string key) => records.ContainsKey(key);
    public DataType? GetRecordType(string key) => records.GetValueOrDefault(key)?.Type;

    public void DeleteKey(string key) => Dirty |= records.Remove(key);

    public void DeleteAll()
    {
        records = [];
        Dirty = true;
    }

    private T Get<T>(string key, DataType type, T fallback) =>
        records.TryGetValue(key, out DataRecord? record) && record.Type == type ? (T)record.Data! : fallback;

    private void Set(string key, DataType type, object? value)
    {
        records[key] = new DataRecord(type, value, key);
        Dirty = true;
    }

    public bool GetBool(string key, bool fallback) => Get(key, DataType.Bool, fallback);
    public byte GetByte(string key, byte fallback) => Get(key, DataType.Byte, fallback);
    public int GetInt(string key, int fallback) => Get(key, DataType.Int, fallback);
    public long GetLong(string key, long fallback) => Get(key, DataType.Long, fallback);
    public float GetFloat(string key, float fallback) => Get(key, DataType.Float, fallback);
    public string? GetString(string key, string? fallback) => Get(key, DataType.String, fallback);
    public bool[]? GetBoolArray(string key, bool[]? fallback) => Get(key, DataType.BoolArray, fallback);
    public byte[]? GetByteArray(string key, byte[]? fallback) => Get(key, DataType.ByteArray, fallback);
    public int[]? GetIntArray(string key, int[]? fallback) => Get(key, DataType.IntArray, fallback);
    public long[]? GetLongArray(string key, long[]? fallback) => Get(key, DataType.LongArray, fallback);
    public float[]? GetFloatArray(string key, float[]? fallback) => Get(key, DataType.FloatArray, fallback);
    public string[]? GetStringArray(string key, string[]? fallback) => Get(key, DataType.StringArray, fallback);

    public void SetBool(string key, bool value) => Set(key, DataType.Bool, value);
    public void SetByte(string key, byte value) => Set(key, DataType.Byte, value);
    public void SetInt(string key, int value) => Set(key, DataType.Int, value);
    public void SetLong(string key, long value) => Set(key, DataType.Long, value);
    public void SetFloat(string key, float value) => Set(key, DataType.Float, value);
    public void SetString(string key, string? value) => Set(key, DataType.String, value);
    public void SetBoolArray(string key, bool[]? value) => Set(key, DataType.BoolArray, value);
    public void SetByteArray(string key, byte[]? value) => Set(key, DataType.ByteArray, value);
    public void SetIntArray(string key, int[]? value) => Set(key, DataType.IntArray, value);
    public void SetLongArray(string key, long[]? value) => Set(key, DataType.LongArray, value);
    public void SetFloatArray(string key, float[]? value) => Set(key, DataType.FloatArray, value);
    public void SetStringArray(string key, string[]? value) => Set(key, DataType.StringArray, value);

    // ---------------------------------------------------------------- made of floats

    private T[]? GetParts<T>(string key, DataType type, T[]? fallback) where T : struct
    {
        int size = Marshal.SizeOf<T>() / sizeof(float);
        return Get<float[]?>(key, type, null) is { } floats && floats.Length % size == 0 ? MemoryMarshal.Cast<float, T>(floats).ToArray() : fallback;
    }

    private T GetPart<T>(string key, DataType type, T fallback) where T : struct => GetParts<T>(key, type, null) is [var only] ? only : fallback;

    private void SetParts<T>(string key, DataType type, T[]? values) where T : struct
    {
        if (values != null) Set(key, type, MemoryMarshal.Cast<T, float>(values).ToArray());
    }

    public Colour GetColor(string key) => GetColor(key, Colour.White);
    public Colour GetColor(string key, Colour fallback) => GetPart(key, DataType.Color, fallback);
    public Quaternion GetQuaternion(string key) => GetQuaternion(key, Quaternion.Identity);
    public Quaternion GetQuaternion(string key, Quaternion fallback) => GetPart(key, DataType.Quaternion, fallback);
    public Vector2 GetVector2(string key, Vector2 fallback = default) => GetPart(key, DataType.Vector2, fallback);
    public Vector3 GetVector3(string key, Vector3 fallback = default) => GetPart(key, DataType.Vector3, fallback);
    public Vector4 GetVector4(string key, Vector4 fallback = default) => GetPart(key, DataType.Vector4, fallback);
    public Colour[]? GetColorArray(string key, Colour[]? fallback) => GetParts(key, DataType.ColorArray, fallback);
    public Quaternion[]? GetQuaternionArray(string key, Quaternion[]? fallback) => GetParts(key, DataType.QuaternionArray, fallback);
    public Vector2[]? GetVector2Array(string key, Vector2[]? fallback) => GetParts(key, DataType.Vector2Array, fallback);
    public Vector3[]? GetVector3Array(string key, Vector3[]? fallback) => GetParts(key, DataType.Vector3Array, fallback);
    public Vector4[]? GetVector4Array(string key, Vector4[]? fallback) => GetParts(key, DataType.Vector4Array, fallback);

    public void SetColor(string key, Colour value) => SetParts(key, DataType.Color, [value]);
    public void SetQuaternion(string key, Quaternion value) => SetParts(key, DataType.Quaternion, [value]);
    public void SetVector2(string key, Vector2 value) => SetParts(key, DataType.Vector2, [value]);
    public void SetVector3(string key, Vector3 value) => SetParts(key, DataType.Vector3, [value]);
    public void SetVector4(string key, Vector4 value) => SetParts(key, DataType.Vector4, [value]);
    public void SetColorArray(string key, Colour[]? value) => SetParts(key, DataType.ColorArray, value);
    public void SetQuaternionArray(string key, Quaternion[]? value) => SetParts(key, DataType.QuaternionArray, value);
    public void SetVector2Array(string key, Vector2[]? value) => SetParts(key, DataType.Vector2Array, value);
    public void SetVector3Array(string key, Vector3[]? value) => SetParts(key, DataType.Vector3Array, value);
    public void SetVector4Array(string key, Vector4[]? value) => SetParts(key, DataType.Vector4Array, value);
}
