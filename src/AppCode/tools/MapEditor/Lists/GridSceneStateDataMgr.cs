namespace GameEngine.SceneNS;

/// <summary>A second list of the custom buildings of a map. See <see cref="GridCustomBuildDataMgr"/>.</summary>
public sealed class GridSceneStateDataMgr : CustomBuildMgr
{
    private static GridSceneStateDataMgr? s_instance;

    public GridSceneStateDataMgr() => s_instance = this;

    public static GridSceneStateDataMgr instance => s_instance ?? new GridSceneStateDataMgr();
}
