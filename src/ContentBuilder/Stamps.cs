using System.Security.Cryptography;
using System.Text;

namespace ContentBuilder;

/// <summary>Short texts that tell whether something has changed.</summary>
internal static class Stamps
{
    /// <summary>Stands for the names, sizes and times of files, and for the code that makes something of them.</summary>
    public static string OfFiles(params IEnumerable<string> paths)
    {
        var facts = new StringBuilder();
        foreach (var path in paths)
        {
            var file = new FileInfo(path);
            facts.Append(path).Append('|').Append(file.Length).Append('|').Append(file.LastWriteTimeUtc.Ticks).Append('|')
                .Append(ArtCode.Present.StampOf(path)).Append('\n');
        }

        return OfBytes(Encoding.UTF8.GetBytes(facts.ToString()));
    }

    /// <summary>The lower-case MD5 that the version lists hold too.</summary>
    public static string OfBytes(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));
}
