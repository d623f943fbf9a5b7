namespace GameEngine.SceneNS;

/// <summary>
/// A list of the custom buildings of a map. <see cref="GridSceneStateDataMgr"/> is a second list with the same files, so saving one list
/// overwrites the other.
/// </summary>
public sealed class GridCustomBuildDataMgr : CustomBuildMgr
{
    private static GridCustomBuildDataMgr? s_instance;

    public GridCustomBuildDataMgr() => s_instance = this;

    public static GridCustomBuildDataMgr instance => s_instance ?? new GridCustomBuildDataMgr();
}
