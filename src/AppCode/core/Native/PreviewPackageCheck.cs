using System.Text.Json;
using System.Text.Json.Nodes;
using Plugins.Common;

namespace Plugins.Utils;

/// <summary>Checks whether the content server lists this package as a preview. The result is cached.</summary>
internal sealed class PreviewPackageCheck
{
    private bool? _isPreview;

    /// <summary>Returns false until the native layer has reported the package's app store.</summary>
    public bool IsPreview(BaseNativeProxy? proxy)
    {
        if (_isPreview == null && proxy != null && GetSdkInfo(proxy) is { } info && DriverConfig.urlList is { } urlList)
        {
            var version = proxy.CommonCallNative("UtilsManager.getVersionName", "");
            _isPreview = urlList.IsPreviewPackage(
                "android", Text(info, "SdkGid"), Text(info, "RawSdkPTag"), "", version.Length > 0 ? version : "9.0.0",
                Text(info, "RawSdkPid"));
        }

        return _isPreview == true;
    }

    private static JsonObject? GetSdkInfo(BaseNativeProxy proxy)
    {
        var answer = proxy.CommonCallNative("SdkManager.getSdkInfo", "");
        if (answer.Length == 0)
            return null;

        try
        {
            return JsonNode.Parse(answer) as JsonObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static string Text(JsonObject info, string key) => info[key]?.ToString() ?? "";
}
