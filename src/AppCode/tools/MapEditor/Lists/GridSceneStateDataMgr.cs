namespace GameEngine.SceneNS;

/// <summary>The same buildings as another window has them: both save to the same files.</summary>
public sealed class GridSceneStateDataMgr : CustomBuildMgr
{
    private static GridSceneStateDataMgr? _instance;

    public GridSceneStateDataMgr() => _instance = this;

    public static GridSceneStateDataMgr instance => _instance ?? new GridSceneStateDataMgr();
}
