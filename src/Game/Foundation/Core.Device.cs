using System.Text;
using Corvane.Engine.Storage;

namespace Corvane.Dravolin.Foundation;

/// <summary>
/// Desktops have no lasting device identifier, so the game creates one and stores it twice: in a file and in the preferences. The coins are encrypted
/// with it. If one copy is lost, the other restores it.
/// </summary>
public static partial class Core
{
    private const string DeviceFile = "device.id";
    private static readonly OnePerWorld<string> Device = new(FindDevice);

    public static string DeviceUniqueIdentifier => Device.Value;

    private static string FindDevice()
    {
        string path = Path.Combine(DataPath, DeviceFile);
        string? inFile = ReadDeviceFile(path);
        string? inPreferences = GameData.GetString(DeviceUniqueIdentifierKey, out string stored) ? stored : null;
        string id = inFile ?? inPreferences ?? Guid.NewGuid().ToString("N");
        if (inFile == null) WriteDeviceFile(path, id);
        if (inPreferences != id)
        {
            GameData.SetString(DeviceUniqueIdentifierKey, id);
            GameData.ApplyChanges();
        }
        return id;
    }

    /// <summary>The identifier and its digest, or null.</summary>
    /// <exception cref="IOException">The file exists but can't be read. A new identifier would make the coins unreadable.</exception>
    private static string? ReadDeviceFile(string path)
    {
        if (SafeFile.ReadAllBytes(path) is not { } bytes) return null;
        if (Encoding.UTF8.GetString(bytes).Split(' ') is [var id, var digest] && Utils.Md5Sum(id, out string right) && digest == right) return id;
        SafeFile.SetAside(path); // damaged
        return null;
    }

    private static void WriteDeviceFile(string path, string id)
    {
        try
        {
            Utils.Md5Sum(id, out string digest);
            SafeFile.WriteAllText(path, $"{id} {digest}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"{DeviceFile} could not be written: {e.Message}");
        }
    }
}
