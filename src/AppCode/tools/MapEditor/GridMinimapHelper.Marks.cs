namespace GameEngine.SceneNS;

// The minimap also shows where players begin and where posts stand.
public sealed partial class GridMinimapHelper
{
    private static partial IMapMarks Marks => MapMarks.Shared;
}
