namespace GameEngine.SceneNS;

/// <summary>Is notified of each square on which an edit may have changed a road or cliff, for example to update the minimap.</summary>
internal interface IMapChangeListener
{
    void OnSquareChanged(int row, int col);
}
