namespace Plugins.Common;

/// <summary>Paths of the boot files, relative to the package and to the folder of downloaded resources.</summary>
public static class DriverCommPaths
{
    public const string ABFilePostfix = ".assetbundle";
    public const string UrlListFilePath = "UrlList_Android.txt";
    public const string LocalDriverVerFilePath = "DriverVersion_local.txt";
    public const string ServerDriverVerFilePath = "DriverVersion.txt";
    public const string DriverLoadingBGFilePath = "Driver/LoadingBG.assetbundle";
    public const string DriverLoadViewFilePath = "Driver/UDriverLoadView.assetbundle";
    public const string GameVersionFilePath = "GameVersion.assetbundle";
    public const string GameStartDataFilePath = "Driver/GameStartData.assetbundle";
    public const string ZeroJarFilePath = "zero.jar";

    /// <summary>The game's assembly.</summary>
    public static string DllFilePath => "Driver/AppCode.assetbundle";
}
