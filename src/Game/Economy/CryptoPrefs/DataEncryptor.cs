using System.Security.Cryptography;
using System.Text;

namespace QOL.CryptoPrefs;

public enum DataEncryptorResponse { Unknown, OK, CryptoException, FileNotFound, UnknownException, NewFile }

/// <summary>AES encryption. The key is derived from the store's key and this machine, so the file can't be read on another machine.</summary>
public static class DataEncryptor
{
    private const int Rounds = 1000, KeyLength = 32, BlockLength = 16;

    public static byte[] EncryptBytes(string key, byte[] data)
    {
        using Aes cipher = Aes.Create();
        return cipher.EncryptCbc(data, SetEncryptionParameters(key, cipher));
    }

    /// <exception cref="CryptographicException">The data is damaged or was encrypted with another key.</exception>
    public static byte[] DecryptBytes(string key, byte[] encryptedData)
    {
        using Aes cipher = Aes.Create();
        return cipher.DecryptCbc(encryptedData, SetEncryptionParameters(key, cipher));
    }

    private static byte[] SetEncryptionParameters(string key, Aes cipher)
    {
        byte[] machine = Encoding.Unicode.GetBytes(Core.DeviceUniqueIdentifier);
        byte[] derived = Rfc2898DeriveBytes.Pbkdf2(key, machine, Rounds, HashAlgorithmName.SHA1, KeyLength + BlockLength);
        cipher.Key = derived[..KeyLength];
        return derived[KeyLength..];
    }
}
