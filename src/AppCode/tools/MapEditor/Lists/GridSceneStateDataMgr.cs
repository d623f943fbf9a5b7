namespace GameEngine.SceneNS;

/// <summary>Custom buildings for a second window of the editor. Shares its files with <see cref="GridCustomBuildDataMgr"/>.</summary>
public sealed class GridSceneStateDataMgr : CustomBuildMgr
{
    private static GridSceneStateDataMgr? s_instance;

    public GridSceneStateDataMgr() => s_instance = this;

    public static GridSceneStateDataMgr instance => s_instance ?? new GridSceneStateDataMgr();
}
