using AppCode.Tests.core.Events;
using GameEngine.Utils;
using LuaInterface;
using Plugins.Utils;

namespace AppCode.Tests.net;

public sealed class JavaMrgTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly RecordingNativeBridge _phone = new();
    private readonly SceneObject _object = new("MonoObject");

    public void Dispose()
    {
        NativeBridge.PhoneServices = null;
        _game.Dispose();
    }

    [Fact]
    public void Calls_ReturnFallbacks_WithoutPhone()
    {
        var java = JavaMrg.getInstance();
        _game.RunFrames(2);
        java.ShareByWechat("path");
        java.CopyStrToClipboard("copied");
        Assert.Equal("copied", _game.Window.Clipboard);
        Assert.Equal(("", "", true, false), (java.getDeviceModel(), java.getMacAddress(), java.canUseMicrophone(), java.getAppInstall(1)));
        Assert.Equal(("none", "none"), (PhoneUtil.getNetworkState(), PhoneUtil.GetMacAddressByNetworkInformation()));
    }

    [Fact]
    public void Calls_AreIgnored_BeforeFirstFrame()
    {
        var java = StartOnPhone(frames: 0);
        _phone.Answers["getDeviceModel"] = "M";
        Assert.Equal("", java.getDeviceModel());
        _game.RunFrames();
        Assert.Equal("M", java.getDeviceModel());
    }

    [Theory]
    [InlineData("int,string", new object[] { 7.0, "x" }, "f(Int32 7, 'x')")]
    [InlineData("int,int", new object[] { 2.5, 3.5 }, "f(Int32 2, Int32 4)")]
    [InlineData("bool, int", new object[] { true, 3.0 }, "f(Boolean True, null)")]
    [InlineData("float,string", new object[] { 0.5, 2.0 }, "f(Double 0.5, '2')")]
    [InlineData("", null, "f()")]
    [InlineData("int,string", new object[] { 1.0, 2.0, 3.0 }, null)]
    public void CallJavaFunction_ConvertsValues(string types, object[]? values, string? call)
    {
        var java = StartOnPhone();
        _phone.Answers["f"] = "answer";
        Assert.Equal(call == null ? "" : "answer", java.callJavaFunction("f", types, values));
        Assert.Equal(call, _phone.Calls.SingleOrDefault());
    }

    [Fact]
    public void VoiceText_IsCleared_AfterEndCallback()
    {
        var java = JavaMrg.getInstance();
        java.ShowMessage("one ");
        java.ShowMessage("two");
        java.endTalk("");
        var recorded = "";
        java.setEndTalkFun(() => recorded = java.getCurRecordMsg()!);
        java.endTalk("");
        Assert.Equal(("one two", ""), (recorded, java.getCurRecordMsg()));
    }

    [Fact]
    public void VoiceFile_KeepsFirstContent_UntilInit()
    {
        var java = JavaMrg.getInstance();
        var path = _game.Engine.Folders.TemporaryCache + "/amr/voice";
        java.writeByteToFile(new LuaByteBuffer([1, 0, 2]), path);
        java.writeByteToFile(new LuaByteBuffer([3]), path);
        Assert.Equal([1, 0, 2], java.readFileToeString(path).buffer);

        JavaMrg.Init();
        Assert.Equal([0], java.readFileToeString(path).buffer);
        Assert.True(_game.HasLogged("找不到语音文件：error="));
    }

    [Fact]
    public void CaptureScreenshotSave_WritesFile_OnceScreenshotIsReady()
    {
        var listener = new FakeLuaFunction();
        EventDispatcher.AddEventLuaListener("SCREENSHOT_FINISH", listener);
        var java = JavaMrg.getInstance();
        var path = _game.Engine.Folders.TemporaryCache + "/shot.png";
        java.CaptureScreenshot(new Texture2D(8, 4), 10, 10, -8, -4);
        java.CaptureScreenshotSave(path);
        Assert.False(File.Exists(path));

        _game.RunFrames(2);
        Assert.Single(listener.Calls);
        EventDispatcher.RemoveAllEventLuaListener();
        java.CaptureScreenshotSave(path);
        var image = new Texture2D(1, 1);
        Assert.True(image.LoadImage(File.ReadAllBytes(path)));
        Assert.Equal((8, 4), (image.Width, image.Height));
    }

    private JavaMrg StartOnPhone(int frames = 1)
    {
        NativeBridge.PhoneServices = _phone;
        var java = JavaMrg.getInstance();
        _game.RunFrames(frames);
        return java;
    }
}
