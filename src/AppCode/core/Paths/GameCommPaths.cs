namespace Plugins.Utils;

/// <summary>Paths of the resources that are loaded before the scripts start. They are case-sensitive.</summary>
public static class GameCommPaths
{
    public const string GameVersionFilePath = "GameVersion.assetbundle";
    public const string GameVersionFilePath_localTemp = "GameVersion_local.txt";
    public const string GameVersionFilePath_local = "GameVersion_local.bin";
    public const string ExtraVersionFilePath = "ExtraVersion.assetbundle";
    public const string ExtraVersionFilePath_local = "ExtraVersion_local.txt";
    public const string FontFilePath = "Font/SIMKAI.assetbundle";
    public const string LoadingViewFilePath = "UI/Module/LoadingView/LoadingView.assetbundle";
    public const string FontFileResPath = "Font/SIMKAI.assetbundle";
    public const string Font2FileResPath = "Font/FZGBK.assetbundle";
    public const string FlyFontFileResPath = "Font/CYCJH.assetbundle";
    public const string ABDepListFileResPath = "assetbundleDepList.assetbundle";
    public const string ShaderListFileResPath = "shader/ShaderList.assetbundle";

    public static string ABDepListFilePath = "";
    public static string ShaderListFilePath = "shader/shaderlist.assetbundle";
}
