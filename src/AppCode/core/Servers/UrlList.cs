using System.Text;
using System.Text.Json;

namespace Plugins.Common;

/// <summary>The content server's addresses and what else the boot must know of the release.</summary>
[LuaVisible]
public sealed partial class UrlList
{
    public string baseUrl = "";

    /// <summary>Where the configuration lies; "{0}" in it is filled with a changing text, against caches.</summary>
    public string configFileUrl = "";

    public string updateFileUrl = "";

    /// <summary>What stands before the path of a downloaded file; "{0}" in it is filled with the file's version.</summary>
    public string updateUrl = "";

    /// <summary>The same for update packages.</summary>
    public string updatePacakgeUrl = "";

    public string forceUpdateUrl = "";

    /// <summary>Names the variant that the game shows.</summary>
    public string versionCustomContent = "";

    /// <summary>A package with another one begins without the old one's downloads.</summary>
    public string gameReleaseVersion = "";

    public string centerServer = "";

    /// <summary>The main and the backup domain with a "|" between them; empty without a backup.</summary>
    public string useBackup = "";

    /// <summary>Whether the scripts are compiled to machine code.</summary>
    public bool useLuajit = true;

    public List<UrlListPackageInfo> previewPackageList = [];

    /// <summary>Reads the list that ships with the package.</summary>
    /// <exception cref="JsonException">The bytes are no such list.</exception>
    internal static UrlList Read(byte[] content)
    {
        // Some editors put a mark before the first letter, which the reader leaves out.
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

    /// <summary>Moves the downloads, but neither the forced update nor the center server.</summary>
    public void ReplaceUrl(string fromStr, string toStr)
    {
        baseUrl = baseUrl.Replace(fromStr, toStr);
        configFileUrl = configFileUrl.Replace(fromStr, toStr);
        updateFileUrl = updateFileUrl.Replace(fromStr, toStr);
        updateUrl = updateUrl.Replace(fromStr, toStr);
        updatePacakgeUrl = updatePacakgeUrl.Replace(fromStr, toStr);
    }

    /// <summary>Whether one of the preview packages is this one; tag or id of the shop may match.</summary>
    public bool IsPreviewPackage(string os, string game_id, string plat, string game_key, string ver, string plat_id) =>
        previewPackageList.Exists(package =>
            package.osType.StartsWith(os, StringComparison.Ordinal)
            && package.gameId == game_id && package.gameKey == game_key && package.version == ver
            && (package.platformTag == plat || (package.platformId != null && package.platformId == plat_id)));
}
