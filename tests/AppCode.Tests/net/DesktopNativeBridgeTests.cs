using GameEngine.Dev;
using Plugins.Utils;

namespace AppCode.Tests.net;

public sealed class DesktopNativeBridgeTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly List<ConfirmDialog> _dialogs = [];
    private readonly DesktopNativeBridge _native;
    private bool _hasQuit;

    public DesktopNativeBridgeTests() => NativeBridge.AppServices = _native = new DesktopNativeBridge
    {
        VersionName = "9.1.2",
        PackageId = "org.example.game",
        ShowDialog = _dialogs.Add,
        Quit = () => _hasQuit = true,
        Restart = () => { },
    };

    public void Dispose()
    {
        NativeBridge.AppServices = null;
        _game.Dispose();
    }

    [Fact]
    public void NativeMessages_AreDeliveredBetweenFrames_ToNamedObject()
    {
        var boot = new SceneObject("Boot").AddComponent<Waiting>();
        var proxy = BaseNativeProxy.Init(boot.SceneObject);
        proxy.CsCallNative("checkAppReady", "/data", "callback_checkAppReady");
        var wasConfirmed = false;
        proxy.showConfirm("Title", "Message", "Retry", "Exit", () => wasConfirmed = true);
        var dialog = Assert.Single(_dialogs);
        Assert.Equal(("Title", "Message", "Retry", "Exit"), (dialog.Title, dialog.Message, dialog.OkLabel, dialog.CancelLabel));
        dialog.OnAnswered(true);
        Assert.Equal((0, false), (boot.Count, wasConfirmed));

        _native.DeliverMessages();
        _native.DeliverMessages();
        Assert.Equal((1, true), (boot.Count, wasConfirmed));

        proxy.exit();
        Assert.True(_hasQuit);
    }

    [Fact]
    public void NativeCalls_ReturnDesktopValues()
    {
        var proxy = NativeProxy.Init(new SceneObject("MonoObject"));
        Assert.Equal("9.1.2", proxy.CsCallNative<string>("getVersionName"));
        Assert.Equal("9.1.2", proxy.CommonCallNative("UtilsManager.getVersionName", ""));
        Assert.Equal("org.example.game", proxy.CommonCallNative("getBundleId", ""));
        Assert.Equal("", proxy.CommonCallNative("SdkManager.getSdkInfo", ""));
        Assert.Throws<MissingMethodException>(() => proxy.CsCallNative("unknown"));
    }

    public sealed class Waiting : Component
    {
        public int Count { get; private set; }

        private void callback_checkAppReady(string data) => Count++;
    }
}
