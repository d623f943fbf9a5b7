using Plugins.Base;
using Plugins.Common;

namespace Plugins.Utils;

/// <summary>Reports changes of the window's size, and computes how the UI's design fits into the window.</summary>
[LuaVisible]
public static class ScreenResizeHelper
{
    /// <summary>Window width in pixels at the last update.</summary>
    public static int _width;

    /// <summary>Window height in pixels at the last update.</summary>
    public static int _height;

    private static OnScreenResize? s_callbacks;

    public static int width => _width;

    public static int height => _height;

    /// <summary>Whether the UI's design fills the width and leaves space above and below. Otherwise, it fills the height.</summary>
    public static bool isFitWidth =>
        (float)_width / _height <= (float)DriverConfig.GameResolutionWidth / DriverConfig.GameResolutionHeight;

    /// <summary>Reads the current size and removes all callbacks.</summary>
    public static void Init()
    {
        UpdateSize();
        RemoveAllCallback();
    }

    /// <summary>Adds a callback. If it was added before, it is called twice.</summary>
    public static void AddCallback(OnScreenResize osr)
    {
        foreach (var callback in s_callbacks?.GetInvocationList() ?? [])
        {
            if (callback.Equals(osr))
                BaseLogger.Warning("ScreenResizeHelper AddCallback duplicate ({0})", osr);
        }

        s_callbacks += osr;
    }

    /// <summary>If the callback was added several times, removes the last one.</summary>
    public static void RemoveCallback(OnScreenResize osr) => s_callbacks -= osr;

    /// <summary>Does nothing; kept for the scripts.</summary>
    public static void ClearupCallback()
    {
    }

    public static void RemoveAllCallback() => s_callbacks = null;

    /// <summary>Checks the window's size. Called every frame.</summary>
    public static void Update()
    {
        if (!UpdateSize())
            return;

        foreach (var callback in Delegate.EnumerateInvocationList(s_callbacks))
        {
            try
            {
                callback();
            }
            catch (Exception exception)
            {
                GameConsole.LogException(exception);
            }
        }
    }

    /// <summary>The window's size in the units of the UI's design.</summary>
    public static Vector2 ScreenSize()
    {
        var (designWidth, designHeight) = ((float)DriverConfig.GameResolutionWidth, (float)DriverConfig.GameResolutionHeight);
        return isFitWidth
            ? new Vector2(designWidth, (float)_height / _width * designWidth)
            : new Vector2((float)_width / _height * designHeight, designHeight);
    }

    /// <summary>Requests a new resolution, which takes effect a few frames later.</summary>
    /// <param name="callback">Called immediately.</param>
    public static void SetResolution(int width, int height, bool fullscreen, Action? callback)
    {
        Engine.Current.Window.Resize(width, height, fullscreen);
        callback?.Invoke();
    }

    /// <summary>Always null; kept for the scripts.</summary>
    public static object? GetScreenMetrics() => null;

    /// <summary>Returns whether the size has changed.</summary>
    private static bool UpdateSize()
    {
        var window = Engine.Current.Window;
        var isNew = (_width, _height) != (window.Width, window.Height);
        (_width, _height) = (window.Width, window.Height);
        return isNew;
    }

    [LuaVisible]
    public delegate void OnScreenResize();
}
