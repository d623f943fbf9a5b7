using System.Text.Json;
using Plugins.Base;
using Plugins.Utils;

namespace Plugins.Common;

// The content server's configuration contains the revision of the resources for each version of the app.
public sealed partial class UrlList
{
    private const string UnknownVersionName = "9.0.0";
    private const string UnknownPackageId = "game.vorhal.client";

    /// <summary>The update URL from the package. "{1}" stands for the revision of the resources, which each configuration sets.</summary>
    private string _updateUrlRaw = "";

    private string _updatePackageUrlRaw = "";
    private bool _isFirstLoadConfig = true;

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
                    previewPackageList = [.. member.Value.EnumerateArray().Select(UrlListPackageInfo.Read)];
                else
                    values[member.Name] = member.Value.ToString();
            }
        }

        var name = AskVersionName();
        if (!values.TryGetValue(name, out var version))
        {
            version = values["Default"];
            BaseLogger.Info("config中没有【{0}】版本的记录，使用默认指向：{1}", name, version);
        }

        Global.GameVersion = $"{name}.{version}";
        FillUpdateUrls(version);
        if (values.TryGetValue("useLuajit", out var isOn))
            useLuajit = isOn == "1";
    }

    /// <summary>Applies the URLs that a configuration contains for this package.</summary>
    public void LoadUpdateConfig(string configContent)
    {
        var packageId = BaseNativeProxy.Instance is BaseNativeProxy proxy ? proxy.CommonCallNative("getBundleId", "") : "";
        BaseLogger.Info("获取包名" + packageId);
        if (packageId.Length == 0)
            packageId = UnknownPackageId;

        using var config = JsonDocument.Parse(configContent);
        try
        {
            if (config.RootElement.TryGetProperty(packageId, out var urls))
            {
                foreach (var url in urls.EnumerateObject())
                    TakeUrl(url.Name, url.Value.ToString());
            }
        }
        catch (Exception exception)
        {
            BaseLogger.Error("由配置更新强更Url失败: {0}", exception.Message);
        }
    }

    private static string AskVersionName()
    {
        var name = BaseNativeProxy.Instance is BaseNativeProxy proxy ? proxy.CsCallNative<string>("getVersionName") : null;
        BaseLogger.Info("获取本地版本号：" + name);
        return string.IsNullOrEmpty(name) ? UnknownVersionName : name;
    }

    private void FillUpdateUrls(string version)
    {
        try
        {
            updateUrl = AtPresentDomain(string.Format(_updateUrlRaw, "{1}", version));
            updatePacakgeUrl = AtPresentDomain(string.Format(_updatePackageUrlRaw, "{1}", version));
            BaseLogger.Info("updateUrl:" + updateUrl);
        }
        catch (FormatException exception)
        {
            BaseLogger.Error("由配置更新 Url 失败: {0}", exception.Message);
        }
    }

    private void TakeUrl(string name, string url)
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
