using System.Runtime.InteropServices;
using Plugins.Common;

namespace GameEngine.Utils;

/// <summary>Build settings for the scripts. They describe an Android build on every platform.</summary>
[LuaVisible]
public static class GameDefine
{
    public const bool LOAD_ASSETBUNDLE = true;
    public const bool GAME_PUBLISH = true;
    public const bool GAME_PUBLISH_NOTSHOWDEBUG = false;
    public const bool GAME_DEV_PUBLISH = false;
    public const bool GAME_BETA_PUBLISH = false;
    public const bool GAME_TEST_PUBLISH = false;
    public const bool GAME_STABLE_PUBLISH = false;
    public const bool ENGINE_GEN1 = false;
    public const bool ENGINE_GEN2 = false;
    public const bool ENGINE_GEN3 = true;
    public const bool IN_EDITOR = false;
    public const bool PLATFORM_IPHONE = false;
    public const bool PLATFORM_IOS = false;
    public const bool PLATFORM_ANDROID = true;
    public const bool PLATFORM_STANDALONE = false;
    public const bool MUTEX_LOCK = false;
    public const bool MYDUCK = false;

    public static string GAME_VERSION { get; set; } = "undefine";

    public static bool X64MODE => nint.Size == 8;

    public static string RUNTIME_VERSION => RuntimeInformation.FrameworkDescription;

    public static bool IS_MINI_PACK => DriverConfig.isMiniPack;
}
