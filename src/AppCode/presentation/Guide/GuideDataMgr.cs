using GameEngine.GameData;

namespace GameEngine.GuideNS;

/// <summary>All guides for new players. Scripts play them.</summary>
[LuaVisible]
public sealed class GuideDataMgr : PresentationDataMgr<GuideData>
{
    private static readonly PresentationFormat s_format = new(
        "Guide", "GuideData", "GuideData", "Guide", ConfigType.Guide, SchemaVersion: 0, 1, "引导1",
        AlwaysHasDefault: true, WritesEmpty: true, LogsStart: true);

    private static GuideDataMgr? s_instance;

    /// <summary>Only used by the scripts.</summary>
    public bool data_diff;

    public GuideDataMgr() : base(s_format) => s_instance = this;

    public static GuideDataMgr instance => s_instance ?? new GuideDataMgr();

    /// <summary>
    /// Like <see cref="PresentationDataMgr{TData}.LoadFullData"/>, with two differences: an XML file for the current language isn't
    /// preferred, and "CHN" selects its own folder instead of the base language's.
    /// </summary>
    public void LoadFullDataNoLanguage(Action? callback, bool loadFromXML, string? languagePath) => LoadFullDataWithPath(
        string.IsNullOrEmpty(languagePath) ? s_format.Folder : s_format.GetLocalizedFolder(languagePath), callback, loadFromXML);
}
