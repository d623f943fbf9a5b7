namespace GameEngine.SceneNS;

/// <summary>Data of a map that only the map editor's tools load. Cells are RC indices.</summary>
internal interface IMapMarkers
{
    /// <summary>The cells where players can start, or null until they are loaded.</summary>
    IReadOnlySet<int>? StartCells { get; }

    /// <summary>The cells of the relay posts between cities.</summary>
    IReadOnlyCollection<int> RelayPostCells { get; }

    /// <summary>The cells of players' cities in the servers' initial data.</summary>
    IEnumerable<int> PlayerCityCells { get; }
}
