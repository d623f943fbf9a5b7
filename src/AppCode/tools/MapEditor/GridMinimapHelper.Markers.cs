namespace GameEngine.SceneNS;

// Adds the map editor's data to the minimap: starting cells, relay posts and players' cities.
public sealed partial class GridMinimapHelper
{
    private static partial IMapMarkers Markers => MapMarkers.Shared;
}

/// <summary>Provides the minimap with the data that the map editor's managers have loaded.</summary>
internal sealed class MapMarkers : IMapMarkers
{
    public static readonly MapMarkers Shared = new();

    public IReadOnlySet<int>? StartCells => GridBornDataMgr.instance is { loadcomplete: true } born ? born._data_list : null;

    public IReadOnlyCollection<int> RelayPostCells => GridPostDataMgr.instance is { loadcomplete: true } posts ? posts._post_dic.Keys : [];

    public IEnumerable<int> PlayerCityCells => GridServerDataMgr.instance is { loadcomplete: true } server
        ? from state in server._data_list.Values
          from city in state.player_list.Values
          where city.build_type == GridBuildServerData.PlayerType
          select city.id
        : [];
}
