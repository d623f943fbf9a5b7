namespace GameEngine.SceneNS;

/// <summary>Custom buildings for one of the editor's windows. Shares its files with <see cref="GridSceneStateDataMgr"/>.</summary>
public sealed class GridCustomBuildDataMgr : CustomBuildMgr
{
    private static GridCustomBuildDataMgr? s_instance;

    public GridCustomBuildDataMgr() => s_instance = this;

    public static GridCustomBuildDataMgr instance => s_instance ?? new GridCustomBuildDataMgr();
}
