using System.Security.Cryptography;
using System.Text;

namespace ContentBuilder;

/// <summary>Hashes that show whether files have changed.</summary>
internal static class Fingerprints
{
    /// <summary>Returns a hash of the files' names, sizes and times, and of the code that converts them.</summary>
    public static string GetFingerprint(params IEnumerable<string> paths)
    {
        var facts = new StringBuilder();
        foreach (var path in paths)
        {
            var file = new FileInfo(path);
            facts.Append(path).Append('|').Append(file.Length).Append('|').Append(file.LastWriteTimeUtc.Ticks).Append('|')
                .Append(SourceFingerprints.Current.GetFingerprint(path)).Append('\n');
        }

        return ComputeMd5(Encoding.UTF8.GetBytes(facts.ToString()));
    }

    /// <summary>The lowercase MD5, which the version lists also contain.</summary>
    public static string ComputeMd5(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));
}
