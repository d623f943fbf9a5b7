/*
 * Scans the text entries of a zipped bundle for quoted references and returns the distinct bundle
 * names in ordinal order, so that the same bundle gives the same array.
 */
using System.IO.Compression;
using System.Text.RegularExpressions;

namespace ContentBuilder;

/// <summary>
/// Finds the bundles that a bundle depends on. Its files refer to them by names such as "UI/Atlas/asset/Global_Common:ok".
/// </summary>
internal static partial class BundleReferences
{
    private static readonly HashSet<string> s_scannedExtensions = [".object", ".scene", ".material", ".sprite", ".frames", ".variants", ".controller"];

    public static string[] FindBundleNames(byte[] bundleBytes)
    {
        using var zip = new ZipArchive(new MemoryStream(bundleBytes));
        var names = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var entry in zip.Entries)
        {
            if (!s_scannedExtensions.Contains(Path.GetExtension(entry.Name)))
                continue;

            using var reader = new StreamReader(entry.Open());
            foreach (Match match in ReferenceRegex().Matches(reader.ReadToEnd()))
                names.Add(match.Groups["bundle"].Value);
        }

        return [.. names];
    }

    /// <summary>
    /// The text must have one colon and stay on one line: "UI/Atlas/asset/Global_Common:ok" gives
    /// "UI/Atlas/asset/Global_Common". The name has no file extension, and nothing here checks that
    /// such a bundle exists.
    /// </summary>
    [GeneratedRegex("""
        "(?<bundle>[^":\r\n]+):[^":\r\n]*"
        """)]
    private static partial Regex ReferenceRegex();
}
