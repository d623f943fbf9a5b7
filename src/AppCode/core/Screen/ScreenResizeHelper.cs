using Plugins.Base;
using Plugins.Common;

namespace Plugins.Utils;

/// <summary>Tells when the screen's size changes, and how screens drawn for one size fit it.</summary>
[LuaVisible]
public static class ScreenResizeHelper
{
    /// <summary>Pixels, as last seen.</summary>
    public static int _width;

    /// <summary>Pixels, as last seen.</summary>
    public static int _height;

    private static OnScreenResize? s_callbacks;

    [LuaVisible]
    public delegate void OnScreenResize();

    public static int width => _width;

    public static int height => _height;

    /// <summary>Whether a screen fills the width and leaves room in height; the other way round otherwise.</summary>
    public static bool isFitWidth =>
        (float)_width / _height <= (float)DriverConfig.GameResolutionWidth / DriverConfig.GameResolutionHeight;

    /// <summary>Takes the present size and forgets all callbacks.</summary>
    public static void Init()
    {
        ReadSize();
        RemoveAllCallback();
    }

    /// <summary>Adds a callback. One that is there already is called twice.</summary>
    public static void AddCallback(OnScreenResize osr)
    {
        foreach (var callback in s_callbacks?.GetInvocationList() ?? [])
        {
            if (callback.Equals(osr))
                BaseLogger.Warning("ScreenResizeHelper AddCallback duplicate ({0})", osr);
        }

        s_callbacks += osr;
    }

    /// <summary>Removes the last one of equal callbacks.</summary>
    public static void RemoveCallback(OnScreenResize osr) => s_callbacks -= osr;

    /// <summary>Does nothing; kept for the scripts.</summary>
    public static void ClearupCallback()
    {
    }

    public static void RemoveAllCallback() => s_callbacks = null;

    /// <summary>Looks at the screen; called once a frame.</summary>
    public static void Update()
    {
        if (!ReadSize())
            return;

        foreach (var callback in Delegate.EnumerateInvocationList(s_callbacks))
        {
            try
            {
                callback();
            }
            catch (Exception exception)
            {
                GameConsole.Exception(exception);
            }
        }
    }

    /// <summary>The screen's size in the units that screens are drawn in.</summary>
    public static Vector2 ScreenSize()
    {
        var (designWidth, designHeight) = ((float)DriverConfig.GameResolutionWidth, (float)DriverConfig.GameResolutionHeight);
        return isFitWidth
            ? new Vector2(designWidth, (float)_height / _width * designWidth)
            : new Vector2((float)_width / _height * designHeight, designHeight);
    }

    /// <summary>Asks for another size; it is there some frames later.</summary>
    /// <param name="callback">Called at once.</param>
    public static void SetResolution(int width, int height, bool fullscreen, Action? callback)
    {
        Engine.Current.Window.Resize(width, height, fullscreen);
        callback?.Invoke();
    }

    /// <summary>Always none; kept for the scripts.</summary>
    public static object? GetScreenMetrics() => null;

    /// <summary>Whether the size has changed.</summary>
    private static bool ReadSize()
    {
        var window = Engine.Current.Window;
        var isNew = (_width, _height) != (window.Width, window.Height);
        (_width, _height) = (window.Width, window.Height);
        return isNew;
    }
}
