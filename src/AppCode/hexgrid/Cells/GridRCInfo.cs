namespace GameEngine.SceneNS;

/// <summary>Identifies a cell by its row and column, for example as a dictionary key.</summary>
public readonly record struct GridRCInfo(int row, int col)
{
    public GridRCInfo(int rc_index) : this(rc_index / GridSceneDefine.RENDER_ID_TRANS, rc_index % GridSceneDefine.RENDER_ID_TRANS)
    {
    }
}
