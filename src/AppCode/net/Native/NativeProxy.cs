using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.Dev;

/// <summary>Bridge to the native layer while the game runs. Forwards native events to the scripts.</summary>
[LuaVisible]
public sealed class NativeProxy : BaseNativeProxy
{
    private static readonly PreviewPackageCheck s_previewCheck = new();
    private static NativeProxy? s_instance;

    public static new NativeProxy? Instance => s_instance;

    /// <summary>Adds the bridge to an object, which receives all native messages from then on.</summary>
    public static new NativeProxy Init(SceneObject go)
    {
        s_instance = AddTo<NativeProxy>(go);
        return s_instance;
    }

    public static new bool IsPreviewPackage() => s_previewCheck.IsPreview(s_instance);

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

    /// <param name="data">The network type's code. Anything but an integer is ignored.</param>
    public void callback_NetworkChange(string data)
    {
        if (int.TryParse(data, out var type))
            DeviceInfo.SetNetWorkType(type);
    }

    /// <param name="isDownloading">"1" while the system is downloading a new version of the app.</param>
    public void callback_CheckUpdateDownload(string isDownloading) => DevBaseConfig.SetIsDowningApk(isDownloading == "1");

    /// <summary>Called by the native layer, but has no effect.</summary>
    public void callback_RotateSetChange(string data)
    {
    }

    public void ZLoggerInfo(string text) => GameLogger.Info(text);

    public void ZLoggerWarning(string text) => GameLogger.Warning(text);

    public void ZLoggerError(string text) => GameLogger.Error(text);
}
