using System.Globalization;
using Plugins.Common;

/// <summary>The regional edition of the game and the languages that it offers.</summary>
[LuaVisible]
public sealed class AreaVersionDefine
{
    private static AreaVersionDefine? s_instance;

    private AreaVersionDefine()
    {
    }

    public static AreaVersionDefine instance => s_instance ??= new AreaVersionDefine();

    /// <summary>The settings key under which the developers' tools save the chosen edition.</summary>
    public static string prefsKey => Environment.CurrentDirectory + "AREA_VERSION_TYPE";

    /// <summary>An <see cref="AreaVersionType"/>. The value isn't saved.</summary>
    public int version { get; set; } = (int)AreaVersionType.China;

    public string areaStr => GetAreaStr(version);

    public static string GetAreaStr(int type) => (AreaVersionType)type switch
    {
        AreaVersionType.Southeast_Asia => "东南亚",
        AreaVersionType.DC => "港澳台",
        AreaVersionType.America => "北美",
        AreaVersionType.Korea => "韩国",
        AreaVersionType.Japan => "日本",
        AreaVersionType.BT => "变态服",
        _ => "",
    };

    public LanguageDefine.LanguageType[] GetLanguageArray() => (AreaVersionType)version switch
    {
        AreaVersionType.Southeast_Asia when IsVietnamesePackage() => [LanguageDefine.LanguageType.VNM],
        AreaVersionType.Southeast_Asia =>
        [
            LanguageDefine.LanguageType.CHN, LanguageDefine.LanguageType.ENG, LanguageDefine.LanguageType.VNM,
            LanguageDefine.LanguageType.LANG_7, LanguageDefine.LanguageType.LANG_8,
        ],
        AreaVersionType.DC =>
            [LanguageDefine.LanguageType.TWN, LanguageDefine.LanguageType.LANG_5, LanguageDefine.LanguageType.LANG_6],
        _ => [LanguageDefine.LanguageType.CHN],
    };

    /// <summary>Does nothing; kept for the scripts.</summary>
    public void RefreshCurrentLanguage()
    {
    }

    private static bool IsVietnamesePackage() =>
        int.TryParse(Driver.VERSION_CODE, NumberStyles.Integer, CultureInfo.InvariantCulture, out var code)
        && code is >= 11710 and <= 11719;

    /// <summary>Scripts use the numeric values.</summary>
    [LuaVisible]
    public enum AreaVersionType
    {
        China = 1,
        Southeast_Asia = 2,
        DC = 3,
        America = 4,
        Korea = 5,
        Japan = 6,
        BT = 7,
    }
}
