using GameEngine.GameData;

namespace GameEngine.StoryNS;

/// <summary>All stories of the game. Scripts play them.</summary>
[LuaVisible]
public sealed class StoryDataMgr : PresentationDataMgr<StoryData>
{
    private static readonly PresentationFormat s_format = new(
        "Story", "STORY", "StoryData", "Story", ConfigType.Story, SchemaVersion: 1, 10001, "剧情1",
        AlwaysHasDefault: false, WritesEmpty: false, LogsStart: false);

    private static StoryDataMgr? s_instance;

    public StoryDataMgr() : base(s_format) => s_instance = this;

    public static StoryDataMgr instance => s_instance ?? new StoryDataMgr();

    public void LoadFullDataNoLanguage(Action? callback, bool loadFromXML) =>
        LoadFullDataWithPath(s_format.Folder, callback, loadFromXML);

    /// <summary>Does nothing; kept for the scripts.</summary>
    public StoryData? AddCloneData(int id, StoryData source) => null;

    /// <summary>Reloads the schema of the stories' actions.</summary>
    public void InitToolConfig() => ToolConfigHelper.instance.LoadConfig(ConfigType.Story, s_format.SchemaVersion);
}
