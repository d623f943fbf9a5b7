namespace GameEngine.SceneNS;

/// <summary>The minimap and the overlays follow the map's edits.</summary>
public sealed partial class GridSceneData
{
    private static partial IMapChanges Changes => GridMinimapHelper.instance;

    private static partial ICellOverlay Overlay => HexShowHelper.instance;
}
