namespace GameEngine.SceneNS;

/// <summary>Receives the cells that an edit has changed, for example to update the minimap.</summary>
internal interface IMapChangeListener
{
    void OnCellChanged(int row, int col);
}
