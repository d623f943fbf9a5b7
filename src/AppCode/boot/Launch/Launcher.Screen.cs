using Plugins.Common;

/// <summary>What the scripts may set on the device.</summary>
public sealed partial class Launcher
{
    private const int fix_screen_width = 720;
    private const int fix_screen_height = 1280;

    private static int savedResolutionWidth;
    private static int savedResolutionHeight;
    private static int scaleWidth;
    private static int scaleHeight;
    private static bool isDecResolution;

    /// <summary>-1 is that of the system.</summary>
    private static float s_brightness = -1;

    private readonly HashSet<string> resMapping = [];

    /// <summary>Whether a tester has asked for the log.</summary>
    private bool logTest;

    public static int OriginalScreenWidth { get; set; }

    public static int OriginalScreenHeight { get; set; }

    /// <summary>Whether the console prints; always for testers.</summary>
    public bool logEnabled
    {
        get => GameConsole.Output != null;
        set => GameConsole.Output = value || logTest ? Console.Out : null;
    }

    public static Vector2 GetCurResolution() => new(scaleWidth, scaleHeight);

    public static Vector2 GetOriginalResolution() => new(savedResolutionWidth, savedResolutionHeight);

    /// <summary>Draws fewer pixels. (0, 0) means that nothing was done, here and below.</summary>
    /// <param name="scale">The wanted part of the full width; the design's width is the least.</param>
    public static Vector2 SetResolutionScale(float scale)
    {
        SaveResolution();
        var (fullWidth, fullHeight) = (savedResolutionWidth, savedResolutionHeight);
        var width = Math.Max(fix_screen_width, (int)(fullWidth * scale));
        var height = (int)(width / (float)fix_screen_width * fix_screen_height);
        var ratio = fullHeight / (float)fullWidth;
        if (height / (float)width < ratio)
            height = (int)MathF.Floor(ratio * width);
        else if (height / (float)width > ratio)
            width = (int)MathF.Floor(height / ratio);

        (scaleWidth, scaleHeight) = height < fullHeight ? (width, height) : (fullWidth, fullHeight);
        return ApplyReduced($"原始分辨率{fullWidth}x{fullHeight},降低分辨率{(int)(scale * 100)}为");
    }

    /// <summary>Draws as many pixels as the design has.</summary>
    public static Vector2 DecResolution()
    {
        if (isDecResolution)
            return Vector2.Zero;

        isDecResolution = true;
        SaveResolution();
        if (scaleWidth == 0 && scaleHeight == 0)
        {
            var ratio = savedResolutionWidth / (float)savedResolutionHeight;
            const float DesignRatio = fix_screen_width / (float)fix_screen_height;
            var width = ratio > DesignRatio ? (int)MathF.Floor(ratio * fix_screen_height) : fix_screen_width;
            var height = ratio < DesignRatio ? (int)MathF.Floor(fix_screen_width / ratio) : fix_screen_height;
            if (width < savedResolutionWidth)
                (scaleWidth, scaleHeight) = (width, height);
        }

        return ApplyReduced("降低分辨率为");
    }

    /// <summary>Ends <see cref="DecResolution"/>.</summary>
    public static Vector2 ResetResolution()
    {
        if (!isDecResolution)
            return Vector2.Zero;

        isDecResolution = false;
        GameConsole.Warn($"还原分辨率为:{savedResolutionWidth}x{savedResolutionHeight}");
        return Apply(savedResolutionWidth, savedResolutionHeight);
    }

    public static Vector2 SwitchResolution() => isDecResolution ? ResetResolution() : DecResolution();

    /// <summary>Dims the window, or with -1 leaves its brightness to the system. Only phones have one.</summary>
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

    /// <summary>Deletes all downloads.</summary>
    public static void TryToCallCam() => Driver.ClearPersistentCache();

    /// <summary>False for every name; kept for the scripts.</summary>
    public bool GetResMappingFunc(string name) => resMapping.Contains(name);

    private static void SaveResolution()
    {
        if (savedResolutionWidth == 0 && savedResolutionHeight == 0)
            (savedResolutionWidth, savedResolutionHeight) = (Engine.Current.Window.Width, Engine.Current.Window.Height);
    }

    private static Vector2 ApplyReduced(string message)
    {
        if (scaleWidth < 1 || scaleHeight < 1)
            return Vector2.Zero;

        // Some systems take no notice of a size that they have already.
        scaleWidth += scaleWidth % 2 == 0 ? 1 : -1;
        GameConsole.Warn($"{message}:{scaleWidth}x{scaleHeight}");
        return Apply(scaleWidth, scaleHeight);
    }

    private static Vector2 Apply(int width, int height)
    {
        Engine.Current.Window.Resize(width, height, fullScreen: false);
        return new Vector2(width, height);
    }
}
