namespace GameEngine.SceneNS;

// Which city owns a cell.
public sealed partial class GridSceneData
{
    /// <summary>Frees all cells of a city, also those that another one has taken.</summary>
    public void ClearOwns(GridNpcCityData city_data)
    {
        foreach (var cells in city_data.split_owns_array ?? [])
        {
            foreach (var cell in cells)
                npccity_owns_dic.Remove(cell);
        }
    }

    /// <summary>Gives a city those of its cells that are free.</summary>
    public void AddOwns(GridNpcCityData city_data, int cfg_id)
    {
        for (var gate = 0; gate < city_data.split_owns_array?.Length; gate++)
        {
            var centre = city_data.split_centers?[gate];
            foreach (var cell in city_data.split_owns_array[gate])
                npccity_owns_dic.TryAdd(cell, cfg_id * 100 + gate * 10 + (cell == centre ? 1 : 0));
        }
    }
}
