namespace GameEngine.SceneNS;

/// <summary>The buildings as one of the editor's windows has them.</summary>
public sealed class GridCustomBuildDataMgr : CustomBuildMgr
{
    private static GridCustomBuildDataMgr? _instance;

    public GridCustomBuildDataMgr() => _instance = this;

    public static GridCustomBuildDataMgr instance => _instance ?? new GridCustomBuildDataMgr();
}
