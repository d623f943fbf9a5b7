using GameEngine.Dev;
using Plugins.Utils;

namespace AppCode.Tests.net;

public sealed class NativeProxyTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly RecordingNativeBridge _native = new();
    private readonly List<string> _replies = [];

    public NativeProxyTests() => NativeBridge.AppServices = _native;

    public void Dispose()
    {
        NativeBridge.AppServices = null;
        _game.Dispose();
    }

    [Fact]
    public void DialogCallbacks_RunOnce_InAnyOrder()
    {
        var proxy = BaseNativeProxy.Init(new SceneObject("Boot"));
        var first = ShowDialog(proxy, "first");
        var second = ShowDialog(proxy, "second");
        Assert.Equal(first + 1, second);

        proxy.callback_showConfirm($"{second}\n1");
        proxy.callback_showConfirm($"{second}\n1");
        proxy.callback_showConfirm($"{first}\n2");
        Assert.Equal(["second ok", "first cancel"], _replies);
    }

    [Theory]
    [InlineData("", "callback_showConfirm data is null or empty")]
    [InlineData("7", "callback_showConfirm 7 format is error")]
    [InlineData("x\n1", "callback_showConfirm x\n1 format is error (")]
    public void DialogReply_IsLogged_WhenMalformed(string data, string error)
    {
        BaseNativeProxy.Init(new SceneObject("Boot")).callback_showConfirm(data);
        Assert.Contains(_game.Messages, message => message.Kind == MessageKind.Error && message.Text.Contains(error));
    }

    [Fact]
    public void DialogReply_IsDelivered_ThroughNewProxyObject()
    {
        var boot = new SceneObject("Boot");
        BaseNativeProxy.Init(boot);
        boot.DestroyNow();
        var id = ShowDialog(BaseNativeProxy.Instance!, "late");

        var next = new SceneObject("MonoObject");
        NativeProxy.Init(next);
        next.SendMessage("callback_showConfirm", $"{id}\n1");
        Assert.Equal(["late ok"], _replies);
        Assert.Equal("setDefaultCallbackGameObj('MonoObject')", _native.Calls[^1]);
    }

    [Fact]
    public void IsPreviewPackage_RepeatsQuery_WhileSdkInfoIsMissing()
    {
        NativeProxy.Init(new SceneObject("MonoObject"));
        Assert.False(NativeProxy.IsPreviewPackage());
        Assert.False(NativeProxy.IsPreviewPackage());
        Assert.Equal(2, _native.Calls.Count(call => call.StartsWith("SdkManager.getSdkInfo")));
    }

    [Fact]
    public void CallApmSystem_SplitsReportFields()
    {
        var proxy = BaseNativeProxy.Init(new SceneObject("Boot"));
        proxy.CallApmSystem("12^abc^1001^a text^more");
        proxy.CallApmSystem("12^abc");
        Assert.True(_game.HasLogged("[APM] connect server_id:12, uid:abc, code:1001, code_msg:a text"));
        Assert.Contains(_game.Messages, message => message.Text.Contains("BaseNativeProxy调用ApmSystem失败 str(12^abc)"));
    }

    [Fact]
    public void DeviceInfo_UpdatesFromNativeLayer()
    {
        var proxy = NativeProxy.Init(new SceneObject("MonoObject"));
        _native.Answers["UtilsManager.getWifiInfo"] = "Home:72:-55";
        _native.Answers["UtilsManager.getNetworkStatus"] = "6";
        DevProperty.UpdateDeviceInfo();
        Assert.Equal(("Home", 72, -55, "4G"), (DeviceInfo.WifiName, DeviceInfo.WifiSpeed, DeviceInfo.WifiStrength, DeviceInfo.nm));

        _native.Answers["UtilsManager.getWifiInfo"] = "Other:1";
        _native.Answers["UtilsManager.getNetworkStatus"] = "";
        DevProperty.UpdateDeviceInfo();
        Assert.Equal(("Home", "4G"), (DeviceInfo.WifiName, DeviceInfo.nm));

        proxy.callback_NetworkChange("7");
        proxy.callback_NetworkChange("none");
        Assert.Equal("移动网络:7", DeviceInfo.nm);
        proxy.callback_CheckUpdateDownload("1");
        Assert.True(DevBaseConfig.GetIsDowningApk());
        proxy.callback_CheckUpdateDownload("0");
        Assert.False(DevBaseConfig.GetIsDowningApk());
    }

    private ulong ShowDialog(BaseNativeProxy proxy, string name)
    {
        proxy.showConfirm("title", "message", "Retry", "Exit", () => _replies.Add(name + " ok"), () => _replies.Add(name + " cancel"));
        return ulong.Parse(_native.Calls[^1].Split('\'')[^2]);
    }
}
