using System.Collections;
using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Base;
using Plugins.Utils;

/// <summary>Small things that scripts do with the scene and its screens. A missing object that is needed is an error.</summary>
[LuaVisible]
public static partial class UGUITools
{
    public static string clipboard
    {
        get => Engine.Current.Window.Clipboard;
        set => Engine.Current.Window.Clipboard = value;
    }

    /// <summary>Whether the component is there, switched on and part of an active object.</summary>
    public static bool GetActive(Component? mb) => mb != null && mb.IsActiveAndEnabled;

    public static bool IsNil(object? value) => value is null or EngineObject { IsDestroyed: true };

    /// <summary>Shakes the device; one that can't says so in the log.</summary>
    public static void VibrateTheMobile() => BaseLogger.Info("VibrateTheMobile");

    /// <summary>Takes a picture of a part of the window once the frame is drawn.</summary>
    /// <param name="rect">Pixels from the lower left corner.</param>
    /// <param name="callback">Owns the picture.</param>
    public static FrameTask ScreenShot(Rect rect, Action<Texture2D> callback) =>
        CoroutineHelper.Instance.StartCoroutine(GetCapture(rect, callback));

    /// <summary>Ends a capture that has not called back yet.</summary>
    public static void StopScreenShot(FrameTask? handle) => CoroutineHelper.Instance.StopCoroutine(handle);

    [LuaVisible(false)]
    public static IEnumerator GetCapture(Rect rect, Action<Texture2D> callback)
    {
        yield return WaitEndOfFrame.Instance;
        var picture = new Texture2D((int)rect.width, (int)rect.height, TextureFormat.Rgb24);
        picture.ReadPixels(rect);
        picture.Apply();
        callback(picture);
    }

    /// <summary>Sets the state while the control is off.</summary>
    public static void SetToggleValue(Toggle? toggle, bool value)
    {
        if (toggle == null)
            return;

        toggle.Enabled = false;
        toggle.IsOn = value;
        toggle.Enabled = true;
    }

    /// <summary>Always false: the load is queued, not done.</summary>
    public static bool PreloadCacheRes(string path)
    {
        ResManager.Instance.PreLoadRes(path);
        return false;
    }

    /// <summary>The whole window, as last seen.</summary>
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
