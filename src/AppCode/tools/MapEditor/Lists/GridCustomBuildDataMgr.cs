namespace GameEngine.SceneNS;

/// <summary>The buildings as one of the editor's windows has them.</summary>
public sealed class GridCustomBuildDataMgr : CustomBuildMgr
{
    private static GridCustomBuildDataMgr? s_instance;

    public GridCustomBuildDataMgr() => s_instance = this;

    public static GridCustomBuildDataMgr instance => s_instance ?? new GridCustomBuildDataMgr();
}
