using Plugins.Utils;

namespace Plugins.Common;

/// <summary>Settings of the boot that the whole client and the scripts share.</summary>
[LuaVisible]
public static class DriverConfig
{
    public const int GameResolutionWidthPortrait = 720;
    public const int GameResolutionHeightPortrait = 1280;
    public const int GameResolutionWidthLandscape = 1280;
    public const int GameResolutionHeightLandscape = 720;

    /// <summary>Frames a second.</summary>
    public static int defaultFrame = 60;

    /// <summary>Frames a second, for the scripts.</summary>
    public static int lowFrame = 10;

    /// <summary>Whether the screen is at least as high as wide.</summary>
    public static bool isPortrait = true;

    /// <summary>The package's server list as read, until the cache check is over.</summary>
    public static byte[]? urlListContent;

    /// <summary>None until the boot has read it.</summary>
    public static UrlList? urlList;

    public static bool isCheckUpdate;

    /// <summary>Whether the package ships without some of the game's resources.</summary>
    internal static bool isMiniPack;

    /// <summary>The width that screens are drawn for.</summary>
    public static int GameResolutionWidth => isPortrait ? GameResolutionWidthPortrait : GameResolutionWidthLandscape;

    /// <summary>The height that screens are drawn for.</summary>
    public static int GameResolutionHeight => isPortrait ? GameResolutionHeightPortrait : GameResolutionHeightLandscape;

    /// <summary>Watches the screen's size from now on, with no listener but this one.</summary>
    internal static void FollowScreen()
    {
        ScreenResizeHelper.Init();
        ReadOrientation();
        ScreenResizeHelper.AddCallback(ReadOrientation);
    }

    private static void ReadOrientation() => isPortrait = ScreenResizeHelper.height >= ScreenResizeHelper.width;
}
