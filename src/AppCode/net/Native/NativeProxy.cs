using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.Dev;

/// <summary>The door to the native side once the game itself runs; it hands native events to the scripts.</summary>
[LuaVisible]
public sealed class NativeProxy : BaseNativeProxy
{
    private static readonly PreviewPackageCheck s_previewCheck = new();
    private static NativeProxy? s_proxy;

    public static new NativeProxy? Instance => s_proxy;

    /// <summary>Puts the door on an object and has all messages sent there from now on.</summary>
    public static new NativeProxy Init(SceneObject go)
    {
        s_proxy = AddTo<NativeProxy>(go);
        return s_proxy;
    }

    public static new bool IsPreviewPackage() => s_previewCheck.Ask(s_proxy);

    public void HandleNativeCall(string jsonStr)
    {
        if (!LuaScriptMgr.IsValue())
        {
            GameLogger.Warning("无法调用lua函数HandleNativeCall(==null) argv={0}", jsonStr);
            return;
        }

        try
        {
            LuaScriptMgr.Instance.CallLuaFunction("NativeInterface.HandleNativeCall", jsonStr);
        }
        catch (LuaException exception)
        {
            GameLogger.Error("调用 HandleNativeCall 异常, jsonStr={0} ({1})", jsonStr, exception.Message);
        }
    }

    /// <param name="data">The network's code; anything else is left out.</param>
    public void callback_NetworkChange(string data)
    {
        if (int.TryParse(data, out var type))
            DeviceInfo.SetNetWorkType(type);
    }

    /// <param name="isDownloading">"1" while the system downloads a new version of the app.</param>
    public void callback_CheckUpdateDownload(string isDownloading) => DevBaseConfig.SetIsDowningApk(isDownloading == "1");

    /// <summary>Does nothing; the native side sends it.</summary>
    public void callback_RotateSetChange(string data)
    {
    }

    public void ZLoggerInfo(string text) => GameLogger.Info(text);

    public void ZLoggerWarning(string text) => GameLogger.Warning(text);

    public void ZLoggerError(string text) => GameLogger.Error(text);
}
