namespace GameEngine.SceneNS;

// Notifies the minimap and the cell overlays of edits to the map.
public sealed partial class GridSceneData
{
    private static partial IMapChangeListener ChangeListener => GridMinimapHelper.instance;

    private static partial ICellOverlay CellOverlay => HexShowHelper.instance;
}
