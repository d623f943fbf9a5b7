namespace GameEngine.SceneNS;

// Adds the map editor's data to the minimap: starting cells, relay posts and players' cities.
public sealed partial class GridMinimapHelper
{
    private static partial IMapMarks Marks => MapMarks.Shared;
}
