using System.Text;
using System.Text.Json;

namespace Plugins.Common;

/// <summary>The content server's URLs and other information about the release.</summary>
[LuaVisible]
public sealed partial class UrlList
{
    public string baseUrl = "";

    /// <summary>The URL of the configuration. "{0}" is replaced with a random version, to bypass caches.</summary>
    public string configFileUrl = "";

    public string updateFileUrl = "";

    /// <summary>Prepended to the paths of downloaded files. "{0}" is replaced with the file's version.</summary>
    public string updateUrl = "";

    /// <summary>Prepended to the paths of update packages. "{0}" is replaced with the package's version.</summary>
    public string updatePacakgeUrl = "";

    public string forceUpdateUrl = "";

    /// <summary>Contains the game's variant, such as "themepark='slg'".</summary>
    public string versionCustomContent = "";

    /// <summary>If a new package has another value, the old package's downloads are deleted.</summary>
    public string gameReleaseVersion = "";

    public string centerServer = "";

    /// <summary>The main domain and the backup domain, separated by "|". Empty if there is no backup domain.</summary>
    public string useBackup = "";

    /// <summary>Whether the scripts are compiled to machine code by the JIT compiler.</summary>
    public bool useLuajit = true;

    public List<UrlListPackageInfo> previewPackageList = [];

    /// <summary>Parses the URL list that ships with the package.</summary>
    /// <exception cref="JsonException">The list is malformed.</exception>
    internal static UrlList Read(byte[] content)
    {
        // StreamReader skips the BOM that some editors add.
        using var reader = new StreamReader(new MemoryStream(content), Encoding.ASCII);
        using var document = JsonDocument.Parse(reader.ReadToEnd());
        var json = document.RootElement;
        return new UrlList
        {
            baseUrl = Text("baseUrl"),
            configFileUrl = Text("configFileUrl"),
            updateFileUrl = Text("updateFileUrl"),
            updateUrl = Text("updateUrl"),
            updatePacakgeUrl = Text("updatePacakgeUrl"),
            forceUpdateUrl = Text("forceUpdateUrl"),
            versionCustomContent = Text("versionCustomContent"),
            gameReleaseVersion = Text("gameReleaseVersion"),
            centerServer = Text("centerServer"),
            useBackup = Text("useBackup"),
            useLuajit = !json.TryGetProperty("useLuajit", out var isOn) || isOn.ValueKind == JsonValueKind.True,
        };

        string Text(string name) => json.TryGetProperty(name, out var value) ? value.ToString() : "";
    }

    /// <summary>Replaces a part of the download URLs, but not of <see cref="forceUpdateUrl"/> and <see cref="centerServer"/>.</summary>
    public void ReplaceUrl(string fromStr, string toStr)
    {
        baseUrl = baseUrl.Replace(fromStr, toStr);
        configFileUrl = configFileUrl.Replace(fromStr, toStr);
        updateFileUrl = updateFileUrl.Replace(fromStr, toStr);
        updateUrl = updateUrl.Replace(fromStr, toStr);
        updatePacakgeUrl = updatePacakgeUrl.Replace(fromStr, toStr);
    }

    /// <summary>Whether this is one of the preview packages. Either the tag or the ID of the app store must match.</summary>
    public bool IsPreviewPackage(string os, string game_id, string plat, string game_key, string ver, string plat_id) =>
        previewPackageList.Exists(package =>
            package.osType.StartsWith(os, StringComparison.Ordinal)
            && package.gameId == game_id && package.gameKey == game_key && package.version == ver
            && (package.platformTag == plat || (package.platformId != null && package.platformId == plat_id)));
}
