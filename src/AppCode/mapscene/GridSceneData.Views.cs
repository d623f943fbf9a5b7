namespace GameEngine.SceneNS;

// The minimap and the overlays follow the map's edits.
public sealed partial class GridSceneData
{
    private static partial IMapChanges Changes => GridMinimapHelper.instance;

    private static partial ICellOverlay Overlay => HexShowHelper.instance;
}
