using System.IO.Compression;
using System.Text.RegularExpressions;

namespace ContentBuilder;

/// <summary>Finds the bundles that a bundle depends on, by references in its files such as "UI/Atlas/asset/Global_Common:ok".</summary>
internal static partial class BundleReferences
{
    private static readonly HashSet<string> s_extensions = [".object", ".scene", ".material", ".sprite", ".variants", ".controller"];

    public static string[] Find(byte[] bundle)
    {
        using var zip = new ZipArchive(new MemoryStream(bundle));
        var names = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var entry in zip.Entries)
        {
            if (!s_extensions.Contains(Path.GetExtension(entry.Name)))
                continue;

            using var reader = new StreamReader(entry.Open());
            foreach (Match match in ReferencePattern().Matches(reader.ReadToEnd()))
                names.Add(match.Groups["bundle"].Value);
        }

        return [.. names];
    }

    [GeneratedRegex("""
        "(?<bundle>[^":\r\n]+):[^":\r\n]*"
        """)]
    private static partial Regex ReferencePattern();
}
