using System.Collections;
using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Base;
using Plugins.Utils;

/// <summary>Utility functions for scripts that work with scene objects and the UI.</summary>
[LuaVisible]
public static partial class UGUITools
{
    public static string clipboard
    {
        get => Engine.Current.Window.Clipboard;
        set => Engine.Current.Window.Clipboard = value;
    }

    /// <summary>Whether the component exists, is enabled and belongs to an active object.</summary>
    public static bool GetActive(Component? mb) => mb != null && mb.IsActiveAndEnabled;

    public static bool IsNil(object? value) => value is null or EngineObject { IsDestroyed: true };

    /// <summary>Only logs the call, because vibration isn't supported.</summary>
    public static void VibrateTheMobile() => BaseLogger.Info("VibrateTheMobile");

    /// <summary>Captures a part of the window at the end of the frame.</summary>
    /// <param name="rect">In pixels from the lower left corner.</param>
    /// <param name="callback">Receives the image, and has to destroy it.</param>
    public static Coroutine ScreenShot(Rect rect, Action<Texture2D> callback) =>
        CoroutineHelper.Instance.StartCoroutine(GetCapture(rect, callback));

    /// <summary>Cancels a capture whose callback has not been called yet.</summary>
    public static void StopScreenShot(Coroutine? handle) => CoroutineHelper.Instance.StopCoroutine(handle);

    [LuaVisible(false)]
    public static IEnumerator GetCapture(Rect rect, Action<Texture2D> callback)
    {
        yield return WaitForEndOfFrame.Instance;
        var texture = new Texture2D((int)rect.width, (int)rect.height, TextureFormat.Rgb24);
        texture.ReadPixels(rect);
        texture.Apply();
        callback(texture);
    }

    /// <summary>Turns a toggle on or off, and deselects it.</summary>
    public static void SetToggleValue(Toggle? toggle, bool value)
    {
        if (toggle == null)
            return;

        toggle.Enabled = false;
        toggle.IsOn = value;
        toggle.Enabled = true;
    }

    /// <summary>Queues a resource to be loaded. Always returns false, because it isn't loaded yet.</summary>
    public static bool PreloadCacheRes(string path)
    {
        ResManager.Instance.PreLoadRes(path);
        return false;
    }

    /// <summary>Returns the area of the whole window, in pixels.</summary>
    public static Rect GetSafeArea() => new(0, 0, ScreenResizeHelper.width, ScreenResizeHelper.height);

    /// <summary>Does nothing; kept for the scripts.</summary>
    public static void RegisterUndo(EngineObject? obj, string? name)
    {
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public static void SetDirty(EngineObject? obj)
    {
    }
}
