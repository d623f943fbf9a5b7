using System.Security.Cryptography;
using System.Text;

namespace WordFilter;

/// <summary>Decrypts word lists, which use AES-128 with a key and initialization vector that are derived from a secret.</summary>
internal static class WordListCipher
{
    private static readonly UTF8Encoding s_strictUtf8 = new(false, throwOnInvalidBytes: true);

    /// <summary>Returns the decrypted list; null if the data or the secret is invalid.</summary>
    public static string? Decrypt(byte[]? data, string? secret)
    {
        if (data is not { Length: > 0 } || string.IsNullOrEmpty(secret))
            return null;

        try
        {
            using var aes = CreateAes(secret);
            using var text = new StreamReader(new MemoryStream(aes.DecryptCbc(data, aes.IV)), s_strictUtf8);
            return text.ReadToEnd();
        }
        catch (Exception exception) when (exception is CryptographicException or DecoderFallbackException)
        {
            return null;
        }
    }

    /// <summary>
    /// Creates the cipher for a secret. Of the secret's MD5 hash in hexadecimal, the first 16 characters are the key and the other 16 the
    /// initialization vector.
    /// </summary>
    public static Aes CreateAes(string secret)
    {
        var hash = Encoding.ASCII.GetBytes(Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(secret))));
        var aes = Aes.Create();
        aes.Key = hash[..16];
        aes.IV = hash[16..];
        return aes;
    }
}
