using System.Buffers.Text;
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Corvane.Dravolin.Foundation;

/// <summary>Format of the progress files: one line of Base64 with the JSON of a record, its running number and a digest of both.</summary>
public static partial class Core
{
    public enum LoadResponse
    {
        None, OK, FileDoesNotExist, ExSerialization, ExIO, ExArgumentOutOfRange, ExOutOfMemory, ExOverflow, ExUnauthorizedAccess,
        ExNullReference, ExIsolatedStorage, ExInvalidCast, ExNotSupported, ExIndexOutOfRange, ExDecoderFallback,
        ExDirectoryNotFound, ExArgumentException, ExFormatException,
    }

    /// <summary>Members are stored in camel case.</summary>
    public static readonly JsonSerializerOptions SaveFormat = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase, IgnoreReadOnlyProperties = true,
    };

    // A file ends with ,"$number":7,"$digest":"…"}. The digest covers everything before it.
    private const string NumberStart = ",\"$number\":", DigestStart = ",\"$digest\":\"", End = "\"}";
    private const int Md5Length = 32;

    /// <param name="json">An object with at least one member.</param>
    public static byte[] Base64JsonSave(byte[] json, long number)
    {
        string members = Encoding.UTF8.GetString(json, 0, json.Length - 1);
        string numbered = string.Create(CultureInfo.InvariantCulture, $"{members}{NumberStart}{number}");
        Utils.Md5Sum(numbered + "}", out string digest);
        return Encoding.ASCII.GetBytes(Convert.ToBase64String(Encoding.UTF8.GetBytes(numbered + DigestStart + digest + End)));
    }

    /// <summary>Files of earlier releases have neither digest nor number.</summary>
    public static LoadResponse Base64JsonLoad(byte[] file, out string json, out long number)
    {
        (json, number) = ("", 0);
        if (file.Length == 0) return LoadResponse.None;
        if (!Base64.IsValid(file)) return LoadResponse.ExFormatException;
        json = Encoding.UTF8.GetString(Convert.FromBase64String(Encoding.ASCII.GetString(file)));
        int at = json.Length - End.Length - Md5Length - DigestStart.Length;
        if (at > 0 && string.CompareOrdinal(json, at, DigestStart, 0, DigestStart.Length) == 0)
        {
            string digest = json.Substring(at + DigestStart.Length, Md5Length);
            json = json[..at] + "}";
            if (!Utils.Md5Sum(json, out string right) || right != digest) return LoadResponse.ExSerialization;
        }
        int numberAt = json.LastIndexOf(NumberStart, StringComparison.Ordinal);
        if (numberAt > 0 && long.TryParse(json.AsSpan(numberAt + NumberStart.Length).TrimEnd('}'), CultureInfo.InvariantCulture, out number))
            json = json[..numberAt] + "}";
        return LoadResponse.OK;
    }
}
