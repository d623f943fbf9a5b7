namespace GameEngine.SceneNS;

/// <summary>The minimap also shows where players begin and where posts stand.</summary>
public sealed partial class GridMinimapHelper
{
    private static partial IMapMarks Marks => MapMarks.Shared;
}
