namespace GameEngine.SceneNS;

/// <summary>The same buildings as another window has them: both save to the same files.</summary>
public sealed class GridSceneStateDataMgr : CustomBuildMgr
{
    private static GridSceneStateDataMgr? s_instance;

    public GridSceneStateDataMgr() => s_instance = this;

    public static GridSceneStateDataMgr instance => s_instance ?? new GridSceneStateDataMgr();
}
