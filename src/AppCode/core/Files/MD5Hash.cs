using System.Security.Cryptography;
using System.Text;

namespace Plugins.Utils;

/// <summary>MD5 hashes as 32 lowercase hexadecimal digits. Scripts pass bytes, since their strings may not be valid UTF-8.</summary>
[LuaVisible]
public static class MD5Hash
{
    /// <param name="e">Defaults to UTF-8.</param>
    [LuaVisible(false)]
    public static string Get(string input, Encoding? e = null) => Get((e ?? Encoding.UTF8).GetBytes(input));

    public static string Get(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));

    /// <summary>Reads the stream to its end.</summary>
    public static string Get(Stream stream) => Convert.ToHexStringLower(MD5.HashData(stream));

    /// <summary>Whether the input has this hash. Ignores the case of the digits.</summary>
    [LuaVisible(false)]
    public static bool Verify(string input, string hash, Encoding? e = null) => AreHashesEqual(Get(input, e), hash);

    public static bool Verify(byte[] bytes, string hash) => AreHashesEqual(Get(bytes), hash);

    public static bool Verify(Stream stream, string hash) => AreHashesEqual(Get(stream), hash);

    private static bool AreHashesEqual(string digest, string hash) => digest.Equals(hash, StringComparison.OrdinalIgnoreCase);
}
