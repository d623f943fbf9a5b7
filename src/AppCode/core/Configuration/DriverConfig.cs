using Plugins.Utils;

namespace Plugins.Common;

/// <summary>Startup settings, which the whole client and the scripts share.</summary>
[LuaVisible]
public static class DriverConfig
{
    public const int GameResolutionWidthPortrait = 720;
    public const int GameResolutionHeightPortrait = 1280;
    public const int GameResolutionWidthLandscape = 1280;
    public const int GameResolutionHeightLandscape = 720;

    /// <summary>The target frame rate in frames per second.</summary>
    public static int defaultFrame = 60;

    /// <summary>Unused; kept for the scripts.</summary>
    public static int lowFrame = 10;

    /// <summary>Whether the window is at least as high as it is wide.</summary>
    public static bool isPortrait = true;

    /// <summary>The packaged URL list as bytes. Null once the boot code has checked whether it is from a new release.</summary>
    public static byte[]? urlListContent;

    /// <summary>Null until the startup code has loaded it.</summary>
    public static UrlList? urlList;

    public static bool isCheckUpdate;

    /// <summary>Whether the package ships without some of the game's resources.</summary>
    internal static bool isMiniPack;

    /// <summary>The width for which the UI is designed.</summary>
    public static int GameResolutionWidth => isPortrait ? GameResolutionWidthPortrait : GameResolutionWidthLandscape;

    /// <summary>The height for which the UI is designed.</summary>
    public static int GameResolutionHeight => isPortrait ? GameResolutionHeightPortrait : GameResolutionHeightLandscape;

    /// <summary>Keeps <see cref="isPortrait"/> up to date. Removes all earlier callbacks for size changes.</summary>
    internal static void TrackOrientation()
    {
        ScreenResizeHelper.Init();
        UpdateOrientation();
        ScreenResizeHelper.AddCallback(UpdateOrientation);
    }

    private static void UpdateOrientation() => isPortrait = ScreenResizeHelper.height >= ScreenResizeHelper.width;
}
