namespace GameEngine.SceneNS;

/// <summary>What only the editor's tools know of a map, once they have loaded it. Cells are RC indices.</summary>
internal interface IMapMarks
{
    /// <summary>The cells in which players may start; none while they are not loaded.</summary>
    IReadOnlySet<int>? StartCells { get; }

    IReadOnlyCollection<int> Posts { get; }

    /// <summary>The cities of players in the data that servers begin with.</summary>
    IEnumerable<int> PlayerCities { get; }
}
