namespace GameEngine.SceneNS;

/// <summary>Hears which cells an edit changes; the minimap does.</summary>
internal interface IMapChanges
{
    void CellChanged(int row, int col);
}
