using System.IO.Compression;

namespace Platform;

/// <summary>Finds a font for text that appears before any bundle is loaded.</summary>
internal static class BuiltInFonts
{
    private const string ShippedFontsFolder = "Font";

    /// <summary>Where system packages install fonts with Chinese characters. The last one lacks them and is only a fallback.</summary>
    private static readonly string[] s_systemFontPaths =
    [
        "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc",
        "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc",
        "/usr/share/fonts/truetype/wqy/wqy-zenhei.ttc",
        "/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf",
        "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf",
    ];

    /// <summary>Opens the first font that ships with the game, or else a system font.</summary>
    public static Font Open(string packageFolder)
    {
        foreach (var face in OpenShippedFonts(Path.Combine(packageFolder, ShippedFontsFolder)).Concat(OpenSystemFonts()))
            return new Font(face, "");

        throw new FileNotFoundException(
            $"No font was found: install fonts-wqy-microhei, or put a .ttf file into {Path.Combine(packageFolder, ShippedFontsFolder)}.");
    }

    public static IEnumerable<FontFace> OpenSystemFonts() =>
        s_systemFontPaths.Where(File.Exists).Select(FontFace.Open).OfType<FontFace>();

    private static IEnumerable<FontFace> OpenShippedFonts(string folder)
    {
        if (!Directory.Exists(folder))
            yield break;

        var files = Directory.GetFiles(folder);
        Array.Sort(files, StringComparer.Ordinal);
        foreach (var file in files)
        {
            var face = IsFontFile(file) ? FontFace.Open(file) : OpenFontInBundle(file);
            if (face != null)
                yield return face;
        }
    }

    private static FontFace? OpenFontInBundle(string bundlePath)
    {
        try
        {
            using var bundle = ZipFile.OpenRead(bundlePath);
            if (bundle.Entries.FirstOrDefault(entry => IsFontFile(entry.Name)) is not { } entry)
                return null;

            using var stream = entry.Open();
            var data = new byte[entry.Length];
            stream.ReadExactly(data);
            return FontFace.Open(data, 0);
        }
        catch (Exception exception) when (exception is InvalidDataException or IOException)
        {
            // Another font may work. Code that needs this bundle reports the error itself.
            return null;
        }
    }

    private static bool IsFontFile(string name) => Path.GetExtension(name).ToLowerInvariant() is ".ttf" or ".ttc" or ".otf";
}
