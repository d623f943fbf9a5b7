using System.Text;
using System.Text.Json;
using Plugins.Base;
using Plugins.Utils;

namespace Plugins.Common;

/// <summary>The content server's URLs and other information about the release.</summary>
[LuaVisible]
public sealed class UrlList
{
    /// <summary>Zero-based index of the last download attempt that uses the main domain.</summary>
    public const int SWITCH_TO_BACKUP_RETRY = 1;

    private const int BackupSwitchThreshold = 3;
    private const string DefaultVersionName = "9.0.0";
    private const string DefaultPackageId = "game.vorhal.client";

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

    /// <summary>If an update of the app changes this value, earlier downloads are deleted.</summary>
    public string gameReleaseVersion = "";

    public string centerServer = "";

    /// <summary>The main domain and the backup domain, separated by "|". Empty if there is no backup domain.</summary>
    public string useBackup = "";

    /// <summary>Whether the scripts are compiled to machine code by the JIT compiler.</summary>
    public bool useLuajit = true;

    public List<UrlListPackageInfo> previewPackageList = [];
    public string? m_MainCDNDomain;
    public string? m_BackupCDNDomain;

    /// <summary>Number of downloads that had to use the backup domain, at most 4. After the third one, all downloads use it.</summary>
    public int m_UseBackupCount;

    /// <summary>The update URL from the package. Each configuration replaces "{1}" with the revision of the resources.</summary>
    private string _updateUrlRaw = "";

    private string _updatePackageUrlRaw = "";
    private bool _isFirstLoadConfig = true;

    /// <summary>Parses the URL list that ships with the package.</summary>
    /// <exception cref="JsonException">The list is malformed.</exception>
    internal static UrlList Parse(byte[] content)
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

    /// <summary>Whether these properties belong to a preview package. Either the app store's tag or its ID must match.</summary>
    public bool IsPreviewPackage(string os, string game_id, string plat, string game_key, string ver, string plat_id) =>
        previewPackageList.Exists(package =>
            package.osType.StartsWith(os, StringComparison.Ordinal)
            && package.gameId == game_id && package.gameKey == game_key && package.version == ver
            && (package.platformTag == plat || (package.platformId != null && package.platformId == plat_id)));

    public bool NeedUseBackupCDN() => useBackup.Length > 0;

    public bool NeedCheckBackupCDN() => NeedUseBackupCDN() && m_UseBackupCount < BackupSwitchThreshold;

    public bool IsCurrentBackupCDN() => m_UseBackupCount >= BackupSwitchThreshold;

    /// <summary>Counts a download that switches to the backup domain. The third one switches all download URLs.</summary>
    public void AddBackupCDNCount()
    {
        if (m_UseBackupCount > BackupSwitchThreshold || ++m_UseBackupCount != BackupSwitchThreshold)
            return;

        RefreshCDNDomain();
        if (m_MainCDNDomain != null)
            ReplaceUrl(m_MainCDNDomain, m_BackupCDNDomain!);
    }

    /// <summary>The URL on the backup domain. Returns the URL unchanged if there is no backup domain.</summary>
    public string GetBackupCDNUrl(string url)
    {
        RefreshCDNDomain();

        // If the backup domain's name contains the main domain's name, replacing it again would corrupt the URL.
        return m_MainCDNDomain == null || (m_BackupCDNDomain!.Contains(m_MainCDNDomain) && url.Contains(m_BackupCDNDomain))
            ? url
            : url.Replace(m_MainCDNDomain, m_BackupCDNDomain);
    }

    /// <summary>Applies the server's configuration. Throws if it is malformed.</summary>
    public void LoadConfig(string configContent)
    {
        if (_isFirstLoadConfig)
        {
            (_updateUrlRaw, _updatePackageUrlRaw) = (updateUrl, updatePacakgeUrl);
            _isFirstLoadConfig = false;
        }

        var values = new Dictionary<string, string>();
        using (var config = JsonDocument.Parse(configContent))
        {
            foreach (var member in config.RootElement.EnumerateObject())
            {
                if (member.NameEquals("preView"))
                    previewPackageList = [.. member.Value.EnumerateArray().Select(UrlListPackageInfo.FromJson)];
                else
                    values[member.Name] = member.Value.ToString();
            }
        }

        var name = GetNativeVersionName();
        if (!values.TryGetValue(name, out var version))
        {
            version = values["Default"];
            BaseLogger.Info("config中没有【{0}】版本的记录，使用默认指向：{1}", name, version);
        }

        Global.GameVersion = $"{name}.{version}";
        FormatUpdateUrls(version);
        if (values.TryGetValue("useLuajit", out var isOn))
            useLuajit = isOn == "1";
    }

    /// <summary>Applies the URLs that a configuration contains for this package.</summary>
    public void LoadUpdateConfig(string configContent)
    {
        var packageId = BaseNativeProxy.Instance is BaseNativeProxy proxy ? proxy.CommonCallNative("getBundleId", "") : "";
        BaseLogger.Info("获取包名" + packageId);
        if (packageId.Length == 0)
            packageId = DefaultPackageId;

        using var config = JsonDocument.Parse(configContent);
        try
        {
            if (config.RootElement.TryGetProperty(packageId, out var urls))
            {
                foreach (var url in urls.EnumerateObject())
                    SetUrl(url.Name, url.Value.ToString());
            }
        }
        catch (Exception exception)
        {
            BaseLogger.Error("由配置更新强更Url失败: {0}", exception.Message);
        }
    }

    /// <summary>The URL on the domain that is currently used.</summary>
    internal string GetCurrentDomainUrl(string url) => IsCurrentBackupCDN() ? GetBackupCDNUrl(url) : url;

    private void RefreshCDNDomain()
    {
        if (m_MainCDNDomain != null || useBackup.Length == 0)
            return;

        if (useBackup.Split('|') is [{ Length: > 0 } main, { Length: > 0 } backup])
        {
            (m_MainCDNDomain, m_BackupCDNDomain) = (main, backup);
            return;
        }

        BaseLogger.Warning("设置更新源失败 useBackup={0}", useBackup);
        useBackup = "";
    }

    private static string GetNativeVersionName()
    {
        var name = BaseNativeProxy.Instance is BaseNativeProxy proxy ? proxy.CsCallNative<string>("getVersionName") : null;
        BaseLogger.Info("获取本地版本号：" + name);
        return string.IsNullOrEmpty(name) ? DefaultVersionName : name;
    }

    private void FormatUpdateUrls(string version)
    {
        try
        {
            updateUrl = GetCurrentDomainUrl(string.Format(_updateUrlRaw, "{1}", version));
            updatePacakgeUrl = GetCurrentDomainUrl(string.Format(_updatePackageUrlRaw, "{1}", version));
            BaseLogger.Info("updateUrl:" + updateUrl);
        }
        catch (FormatException exception)
        {
            BaseLogger.Error("由配置更新 Url 失败: {0}", exception.Message);
        }
    }

    private void SetUrl(string name, string url)
    {
        switch (name)
        {
            case "updateUrl":
                updateUrl = url;
                break;
            case "updatePackageUrl":
                updatePacakgeUrl = url;
                break;
            case "forceUpdateUrl":
                forceUpdateUrl = url;
                break;
        }
    }
}
