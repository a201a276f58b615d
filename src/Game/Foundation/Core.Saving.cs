using System.Text;
using System.Text.Json;
using Corvane.Engine.Storage;

namespace Corvane.Dravolin.Foundation;

/// <summary>
/// Progress files: one line of Base64 that holds the JSON of a record and a digest of it. A file is written beside its
/// place and moved there when it is complete, so that a crash leaves the old one.
/// </summary>
public static partial class Core
{
    public enum SaveResponse
    {
        None, OK, ExSerialization, ExIsolatedStorage, ExIO, ExUnauthorizedAccess, ExNullReference, ExDirectoryNotFound,
        ExFileNotFound, ExEncodeIO, ExEncoderFallback, ExArgument,
    }

    public enum LoadResponse
    {
        None, OK, FileDoesNotExist, ExSerialization, ExIO, ExArgumentOutOfRange, ExOutOfMemory, ExOverflow, ExUnauthorizedAccess,
        ExNullReference, ExIsolatedStorage, ExInvalidCast, ExNotSupported, ExIndexOutOfRange, ExDecoderFallback,
        ExDirectoryNotFound, ExArgumentException, ExFormatException,
    }

    /// <summary>Members under their own names in lower camel case, as the records declare them.</summary>
    public static readonly JsonSerializerOptions SaveFormat = new() { PropertyNamingPolicy = JsonNamingPolicy.CamelCase, IgnoreReadOnlyProperties = true };

    private const string DigestStart = ",\"$digest\":\"";
    private const int DigestLength = 12 + 32 + 2;

    public delegate void IOResponseHandler(string file, int response);

    public static event IOResponseHandler? SaveResponseEvent;
    public static event IOResponseHandler? LoadResponseEvent;

    // ---------------------------------------------------------------- writing

    public static bool Save(string fileName, object? what, bool tryAgainOnError = false)
    {
        if (what == null) return false;
        SaveResponse response = Write(fileName, what);
        if (response != SaveResponse.OK && tryAgainOnError) response = Write(fileName, what);
        if (response == SaveResponse.OK) return true;
        Console.Error.WriteLine($"{Path.GetFileName(fileName)} could not be saved: {response}");
        SaveResponseEvent?.Invoke(fileName, (int)response);
        return false;
    }

    private static SaveResponse Write(string fileName, object what)
    {
        try
        {
            Directory.CreateDirectory(DataPath);
            using var text = new MemoryStream();
            SaveResponse response = Base64JsonSave(text, what);
            if (response == SaveResponse.OK) SafeFile.WriteAllBytes(fileName, text.GetBuffer().AsSpan(0, (int)text.Length));
            return response;
        }
        catch (UnauthorizedAccessException) { return SaveResponse.ExUnauthorizedAccess; }
        catch (FileNotFoundException) { return SaveResponse.ExFileNotFound; }
        catch (DirectoryNotFoundException) { return SaveResponse.ExDirectoryNotFound; }
        catch (IOException) { return SaveResponse.ExIO; }
    }

    public static SaveResponse Base64JsonSave(Stream? stream, object what)
    {
        if (stream == null) return SaveResponse.None;
        string json = JsonSerializer.Serialize(what, what.GetType(), SaveFormat);
        if (json.Length > 2 && json[^1] == '}' && Utils.Md5Sum(json, out string digest))
            json = $"{json[..^1]}{DigestStart}{digest}\"}}";
        try
        {
            stream.Write(Encoding.ASCII.GetBytes(Convert.ToBase64String(Encoding.UTF8.GetBytes(json))));
            return SaveResponse.OK;
        }
        catch (IOException) { return SaveResponse.ExEncodeIO; }
        catch (EncoderFallbackException) { return SaveResponse.ExEncoderFallback; }
        catch (ArgumentException) { return SaveResponse.ExArgument; }
    }

    // ---------------------------------------------------------------- reading

    public static bool Load(string fileName, out string? what, bool tryAgainOnError = false) =>
        LoadWithResponse(fileName, out what, tryAgainOnError) == LoadResponse.OK;

    /// <summary>Gives the JSON text of the record.</summary>
    public static LoadResponse LoadWithResponse(string fileName, out string? what, bool tryAgainOnError = false)
    {
        what = null;
        if (!File.Exists(fileName)) return LoadResponse.FileDoesNotExist;
        LoadResponse response = Read(fileName, out what);
        if (response != LoadResponse.OK && tryAgainOnError) response = Read(fileName, out what);
        if (response != LoadResponse.OK) LoadResponseEvent?.Invoke(fileName, (int)response);
        return response;
    }

    private static LoadResponse Read(string fileName, out string? what)
    {
        what = null;
        try
        {
            using FileStream file = File.OpenRead(fileName);
            return Base64JsonLoad(file, out what);
        }
        catch (UnauthorizedAccessException) { return LoadResponse.ExUnauthorizedAccess; }
        catch (DirectoryNotFoundException) { return LoadResponse.ExDirectoryNotFound; }
        catch (IOException) { return LoadResponse.ExIO; }
    }

    public static LoadResponse Base64JsonLoad(Stream? stream, out string? what)
    {
        what = null;
        if (stream == null) return LoadResponse.None;
        try
        {
            string text = new StreamReader(stream).ReadToEnd();
            if (text.Length == 0) return LoadResponse.None;
            string json = Encoding.UTF8.GetString(Convert.FromBase64String(text));
            if (json.Length == 0) return LoadResponse.None;
            if (!CheckDigest(ref json)) return LoadResponse.ExSerialization;
            what = json;
            return LoadResponse.OK;
        }
        catch (FormatException) { return LoadResponse.ExFormatException; }
        catch (ArgumentException) { return LoadResponse.ExArgumentException; }
        catch (OutOfMemoryException) { return LoadResponse.ExOutOfMemory; }
        catch (IOException) { return LoadResponse.ExIO; }
    }

    /// <summary>A text without a digest is taken as it is.</summary>
    private static bool CheckDigest(ref string json)
    {
        int at = json.Length - DigestLength;
        if (at <= 0 || string.CompareOrdinal(json, at, DigestStart, 0, DigestStart.Length) != 0) return true;
        string digest = json.Substring(at + DigestStart.Length, 32);
        json = json[..at] + "}";
        return Utils.Md5Sum(json, out string right) && right == digest;
    }
}
