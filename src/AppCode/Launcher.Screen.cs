using Plugins.Common;

// The screen resolution and other device settings for the scripts.
public sealed partial class Launcher
{
    private const int DesignWidth = 720;
    private const int DesignHeight = 1280;

    private static int s_originalWidth;
    private static int s_originalHeight;
    private static int s_scaledWidth;
    private static int s_scaledHeight;
    private static bool s_isResolutionReduced;

    /// <summary>-1 stands for the system's brightness.</summary>
    private static float s_brightness = -1;

    /// <summary>Whether a tester has enabled the log by creating the folder "LogTest".</summary>
    private bool _isTestLogEnabled;

    public static int OriginalScreenWidth { get; set; }

    public static int OriginalScreenHeight { get; set; }

    /// <summary>Whether the console prints. Can't be disabled if a tester has enabled the log.</summary>
    public bool logEnabled
    {
        get => GameConsole.Output != null;
        set => GameConsole.Output = value || _isTestLogEnabled ? Console.Out : null;
    }

    public static Vector2 GetCurResolution() => new(s_scaledWidth, s_scaledHeight);

    public static Vector2 GetOriginalResolution() => new(s_originalWidth, s_originalHeight);

    /// <summary>Reduces the resolution of a portrait window and returns the new one.</summary>
    /// <param name="scale">Fraction of the full width. The result is at least as wide as the UI design.</param>
    public static Vector2 SetResolutionScale(float scale)
    {
        RememberOriginalResolution();
        var (fullWidth, fullHeight) = (s_originalWidth, s_originalHeight);
        var width = Math.Max(DesignWidth, (int)(fullWidth * scale));
        var height = (int)(width / (float)DesignWidth * DesignHeight);
        var ratio = fullHeight / (float)fullWidth;
        if (height / (float)width < ratio)
            height = (int)MathF.Floor(ratio * width);
        else if (height / (float)width > ratio)
            width = (int)MathF.Floor(height / ratio);

        (s_scaledWidth, s_scaledHeight) = height < fullHeight ? (width, height) : (fullWidth, fullHeight);
        return ApplyReducedResolution($"原始分辨率{fullWidth}x{fullHeight},降低分辨率{(int)(scale * 100)}为");
    }

    /// <summary>
    /// Reduces the window to its last reduced size, at first that of the UI design. Returns (0, 0) if it is already reduced or small
    /// enough.
    /// </summary>
    public static Vector2 DecResolution()
    {
        if (s_isResolutionReduced)
            return Vector2.Zero;

        s_isResolutionReduced = true;
        RememberOriginalResolution();
        if (s_scaledWidth == 0 && s_scaledHeight == 0)
        {
            var ratio = s_originalWidth / (float)s_originalHeight;
            const float DesignRatio = DesignWidth / (float)DesignHeight;
            var width = ratio > DesignRatio ? (int)MathF.Floor(ratio * DesignHeight) : DesignWidth;
            var height = ratio < DesignRatio ? (int)MathF.Floor(DesignWidth / ratio) : DesignHeight;
            if (width < s_originalWidth)
                (s_scaledWidth, s_scaledHeight) = (width, height);
        }

        return ApplyReducedResolution("降低分辨率为");
    }

    /// <summary>Undoes <see cref="DecResolution"/>. Returns (0, 0) if there is nothing to undo.</summary>
    public static Vector2 ResetResolution()
    {
        if (!s_isResolutionReduced)
            return Vector2.Zero;

        s_isResolutionReduced = false;
        GameConsole.Warn($"还原分辨率为:{s_originalWidth}x{s_originalHeight}");
        return ApplyResolution(s_originalWidth, s_originalHeight);
    }

    public static Vector2 SwitchResolution() => s_isResolutionReduced ? ResetResolution() : DecResolution();

    /// <summary>Dims the screen; -1 restores the system's brightness. Has no effect on desktops.</summary>
    public static void SetApplicationBrightnessTo(float brightness)
    {
        if (brightness == -1 || s_brightness > brightness)
            s_brightness = brightness;
    }

    public static void SetFrameRate(int fps)
    {
        GameConsole.Warn($"设置FPS为:{fps}");
        DriverConfig.defaultFrame = fps;
        Engine.Current.TargetFrameRate = fps;
    }

    /// <summary>Deletes all downloads, despite its name.</summary>
    public static void TryToCallCam() => Driver.ClearPersistentCache();

    /// <summary>Always false; kept for the scripts.</summary>
    public bool GetResMappingFunc(string name) => false;

    private static void RememberOriginalResolution()
    {
        if (s_originalWidth == 0 && s_originalHeight == 0)
            (s_originalWidth, s_originalHeight) = (Engine.Current.Window.Width, Engine.Current.Window.Height);
    }

    private static Vector2 ApplyReducedResolution(string logPrefix)
    {
        if (s_scaledWidth < 1 || s_scaledHeight < 1)
            return Vector2.Zero;

        // Some systems ignore a request for the current size, so the width changes by a pixel.
        s_scaledWidth += s_scaledWidth % 2 == 0 ? 1 : -1;
        GameConsole.Warn($"{logPrefix}:{s_scaledWidth}x{s_scaledHeight}");
        return ApplyResolution(s_scaledWidth, s_scaledHeight);
    }

    private static Vector2 ApplyResolution(int width, int height)
    {
        Engine.Current.Window.Resize(width, height, fullScreen: false);
        return new Vector2(width, height);
    }
}
