using System.Text;
using Corvane.Engine.Scenes;
using Corvane.Engine.Storage;

namespace QOL.CryptoPrefs;

public enum EncryptionType { None, Standard }

/// <summary>
/// Named, typed values in one small encrypted file. Saves go to two files in turn; when one is damaged the other is read
/// and the damaged one set aside.
/// </summary>
public sealed partial class CryptoPrefsFile
{
    public const string FILE_EXTENSION = "cpt";
    public const int VERSION_NUMBER = 1;
    private const int HeaderLength = 25;
    private static readonly byte[] FILE_HEADER = "QOLCP"u8.ToArray();

    private readonly string fileName, encryptionKey;
    private Dictionary<string, DataRecord> records = [];
    private int currentIndex;

    public CryptoPrefsFile(string fileName, string encryptionKey)
    {
        (this.fileName, this.encryptionKey) = (fileName, encryptionKey);
        currentIndex = Math.Clamp(World.Current.Preferences.GetInt(ProgressIndexKey), 0, Core.ProgressSaveMaxBackupCount);
    }

    public static string ProgressIndexKey => Core.CryptoPrefsSaveIndexKey;
    public IReadOnlyDictionary<string, DataRecord> Values => records;
    /// <summary>Changed since the last load or successful save.</summary>
    public bool Dirty { get; set; }
    public DateTime? DateSaved { get; private set; }

    /// <summary>Asked after reading: false when the values cannot be what was saved.</summary>
    public Func<CryptoPrefsFile, bool>? IsSound { get; set; }

    public string FileName => NameOf(currentIndex);
    public string FilePath => Path.Combine(Core.DataPath, FileName);

    private string NameOf(int index) =>
        (index <= 0 ? fileName : string.Format(Core.ProgressSaveBackupFormat, fileName, index)) + "." + FILE_EXTENSION;

    // ---------------------------------------------------------------- saving

    /// <param name="incIndex">Write to the other file, so that this save's forerunner stays.</param>
    public bool Save(bool incIndex)
    {
        int target = !incIndex ? currentIndex : currentIndex >= Core.ProgressSaveMaxBackupCount ? 0 : currentIndex + 1;
        try
        {
            Directory.CreateDirectory(Core.DataPath);
            SafeFile.WriteAllBytes(Path.Combine(Core.DataPath, NameOf(target)), ToBytes());
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Console.Error.WriteLine($"{NameOf(target)} could not be saved: {e.Message}");
            return false;
        }
        if (target != currentIndex) SetIndex(target);
        Dirty = false;
        return true;
    }

    private void SetIndex(int index)
    {
        currentIndex = index;
        World.Current.Preferences.SetInt(ProgressIndexKey, index);
        World.Current.Preferences.Flush();
    }

    private byte[] ToBytes()
    {
        using var payload = new MemoryStream();
        using (var writer = new BinaryWriter(payload, Encoding.UTF8, leaveOpen: true))
            foreach (DataRecord record in records.Values) record.WriteTo(writer);
        bool encrypted = encryptionKey.Length > 0;
        using var file = new MemoryStream();
        using var header = new BinaryWriter(file);
        header.Write(FILE_HEADER);
        header.Write(VERSION_NUMBER);
        header.Write(HeaderLength);
        header.Write(World.Current.Platform.UtcNow.ToLocalTime().Ticks);
        header.Write((int)(encrypted ? EncryptionType.Standard : EncryptionType.None));
        header.Write(encrypted ? DataEncryptor.EncryptBytes(encryptionKey, payload.ToArray()) : payload.ToArray());
        return file.ToArray();
    }

    // ---------------------------------------------------------------- loading

    /// <summary>The newer file, or the other one when that is missing or damaged.</summary>
    public DataEncryptorResponse Load()
    {
        int first = currentIndex, other = first >= Core.ProgressSaveMaxBackupCount ? 0 : first + 1;
        DataEncryptorResponse response = LoadSlot(first);
        if (response == DataEncryptorResponse.OK) return response;
        DataEncryptorResponse second = LoadSlot(other);
        if (second == DataEncryptorResponse.OK) SetIndex(other);
        return second == DataEncryptorResponse.NewFile ? response : second;
    }

    private DataEncryptorResponse LoadSlot(int index)
    {
        string path = Path.Combine(Core.DataPath, NameOf(index));
        DataEncryptorResponse response;
        try
        {
            if (!File.Exists(path)) return DataEncryptorResponse.NewFile;
            LoadFromBytes(File.ReadAllBytes(path), out response);
            if (response == DataEncryptorResponse.OK && IsSound?.Invoke(this) == false) response = DataEncryptorResponse.UnknownException;
        }
        catch (FileNotFoundException) { return DataEncryptorResponse.FileNotFound; }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException && e is not EndOfStreamException)
        {
            return DataEncryptorResponse.UnknownException; // it may be whole: leave it
        }
        catch (Exception e) when (e is EndOfStreamException or InvalidDataException or ArgumentException)
        {
            response = DataEncryptorResponse.UnknownException;
        }
        if (response == DataEncryptorResponse.OK) return response;
        records = [];
        Console.Error.WriteLine($"{NameOf(index)} is damaged ({response}) and was set aside");
        SafeFile.SetAside(path);
        return response;
    }

    private void LoadFromBytes(byte[] data, out DataEncryptorResponse response)
    {
        if (data.Length < FILE_HEADER.Length) throw new InvalidDataException("Invalid file size.");
        if (!data.AsSpan().StartsWith(FILE_HEADER)) throw new InvalidDataException("Invalid file header.");
        using var header = new BinaryReader(new MemoryStream(data, FILE_HEADER.Length, data.Length - FILE_HEADER.Length));
        header.ReadInt32(); // all versions so far are read alike
        int start = header.ReadInt32();
        long ticks = header.ReadInt64();
        DateSaved = ticks >= 0 && ticks < DateTime.MaxValue.Ticks ? new DateTime(ticks, DateTimeKind.Local) : null;
        var encryption = (EncryptionType)header.ReadInt32();
        if (start < 0 || start > data.Length) throw new InvalidDataException("Invalid record offset.");

        byte[]? payload = data[start..];
        response = DataEncryptorResponse.OK;
        if (encryption == EncryptionType.Standard) payload = DataEncryptor.DecryptBytes(encryptionKey, payload, out response);
        records = [];
        Dirty = false;
        if (payload == null) return;
        using var reader = new BinaryReader(new MemoryStream(payload));
        while (reader.BaseStream.Position < payload.Length)
        {
            var record = new DataRecord(reader);
            records.Add(record.Name, record);
        }
    }
}
