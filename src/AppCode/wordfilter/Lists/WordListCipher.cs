using System.Security.Cryptography;
using System.Text;

namespace WordFilter;

/// <summary>Word lists are AES-128 texts whose key and start value both come from one secret text.</summary>
internal static class WordListCipher
{
    private static readonly UTF8Encoding s_strictUtf8 = new(false, throwOnInvalidBytes: true);

    /// <summary>The list's text; none for bytes that are no list, or with another secret.</summary>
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

    /// <summary>The cipher for a secret: the first 16 digits of its digest are the key, the others the start value.</summary>
    public static Aes CreateAes(string secret)
    {
        var digits = Encoding.ASCII.GetBytes(Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(secret))));
        var aes = Aes.Create();
        aes.Key = digits[..16];
        aes.IV = digits[16..];
        return aes;
    }
}
