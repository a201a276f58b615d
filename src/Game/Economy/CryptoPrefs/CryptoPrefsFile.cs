using System.Security.Cryptography;
using System.Text;
using Corvane.Engine.Storage;

namespace QOL.CryptoPrefs;

public enum EncryptionType { None, Standard }

/// <summary>
/// Named, typed values in a small encrypted file. It saves to two files in turn. If one is damaged, it is set aside and the other one is read.
/// </summary>
public sealed partial class CryptoPrefsFile
{
    public const string FILE_EXTENSION = "cpt";
    public const int VERSION_NUMBER = 1;
    private const int HeaderLength = 25;
    private static readonly byte[] FILE_HEADER = "QOLCP"u8.ToArray();

    private readonly string fileName, encryptionKey;
    private readonly TwinFile files;
    private Dictionary<string, DataRecord> records = [];

    public CryptoPrefsFile(string fileName, string encryptionKey)
    {
        (this.fileName, this.encryptionKey) = (fileName, encryptionKey);
        files = new TwinFile(World.Current.Preferences, ProgressIndexKey, index => Path.Combine(Core.DataPath, NameOf(index)), ToBytes);
    }

    public static string ProgressIndexKey => Core.CryptoPrefsSaveIndexKey;
    public IReadOnlyDictionary<string, DataRecord> Values => records;
    /// <summary>Changed since the last load or save.</summary>
    public bool Dirty { get; set; }
    public DateTime? DateSaved { get; private set; }

    /// <summary>Both files were damaged, so all values are lost.</summary>
    public bool IsLost => files.IsLost;

    /// <summary>Called after reading. Returns false if the values can't be what was saved.</summary>
    public Func<CryptoPrefsFile, bool>? IsSound { get; set; }

    private string NameOf(int index) =>
        (index <= 0 ? fileName : string.Format(Core.ProgressSaveBackupFormat, fileName, index)) + "." + FILE_EXTENSION;

    // ---------------------------------------------------------------- saving

    /// <summary>Saves together with everything else in this frame. False if the existing files can't be opened: they are never overwritten.</summary>
    public bool Save()
    {
        if (!World.Current.Vault.Save(files)) return false;
        Dirty = false;
        return true;
    }

    private byte[] ToBytes(long number)
    {
        // Never earlier than the last save, even if the clock was set back: this time tells which of the two files is newer.
        DateTime now = World.Current.Platform.UtcNow.ToLocalTime();
        DateSaved = now > DateSaved ? now : DateSaved?.AddTicks(1) ?? now;
        using var payload = new MemoryStream();
        using (var writer = new BinaryWriter(payload, Encoding.UTF8, leaveOpen: true))
            foreach (DataRecord record in records.Values) record.WriteTo(writer);
        using var file = new MemoryStream();
        using var header = new BinaryWriter(file);
        header.Write(FILE_HEADER);
        header.Write(VERSION_NUMBER);
        header.Write(HeaderLength);
        header.Write(DateSaved.Value.Ticks);
        bool encrypts = encryptionKey.Length > 0;
        header.Write((int)(encrypts ? EncryptionType.Standard : EncryptionType.None));
        header.Write(encrypts ? DataEncryptor.EncryptBytes(encryptionKey, payload.ToArray()) : payload.ToArray());
        return file.ToArray();
    }

    // ---------------------------------------------------------------- loading

    /// <summary>Loads the newest intact file. Sets damaged files aside, and leaves locked ones alone.</summary>
    public DataEncryptorResponse Load() => files.Load(Parse) switch
    {
        Reading.Sound => DataEncryptorResponse.OK,
        Reading.Locked => DataEncryptorResponse.UnknownException,
        _ => DataEncryptorResponse.NewFile,
    };

    private TwinFile.Content? Parse(byte[] data)
    {
        try
        {
            DateTime saved = Read(data, out Dictionary<string, DataRecord> found);
            Dictionary<string, DataRecord> before = records;
            records = found;
            bool isSound = IsSound?.Invoke(this) ?? true;
            records = before;
            return isSound ? new(saved.Ticks, () => (records, DateSaved, Dirty) = (found, saved, false)) : null;
        }
        catch (Exception e) when (e is EndOfStreamException or InvalidDataException or ArgumentException or CryptographicException)
        {
            return null;
        }
    }

    private DateTime Read(byte[] data, out Dictionary<string, DataRecord> found)
    {
        if (!data.AsSpan().StartsWith(FILE_HEADER)) throw new InvalidDataException("Invalid file header.");
        using var header = new BinaryReader(new MemoryStream(data, FILE_HEADER.Length, data.Length - FILE_HEADER.Length));
        header.ReadInt32(); // the version; all have the same format so far
        int start = header.ReadInt32();
        long ticks = header.ReadInt64();
        var encryption = (EncryptionType)header.ReadInt32();
        if (start < 0 || start > data.Length) throw new InvalidDataException("Invalid record offset.");

        byte[] payload = data[start..];
        if (encryption == EncryptionType.Standard) payload = DataEncryptor.DecryptBytes(encryptionKey, payload);
        found = [];
        using var reader = new BinaryReader(new MemoryStream(payload));
        while (reader.BaseStream.Position < payload.Length)
        {
            var record = new DataRecord(reader);
            found.Add(record.Name, record);
        }
        return ticks >= 0 && ticks < DateTime.MaxValue.Ticks ? new DateTime(ticks, DateTimeKind.Local) : default;
    }
}
