namespace GameEngine.SceneNS;

// Ownership of cells by cities.
public sealed partial class GridSceneData
{
    /// <summary>Removes the owner of each cell in a city's territory, even if the owner is another city.</summary>
    public void ClearOwns(GridNpcCityData city_data)
    {
        foreach (var cells in city_data.split_owns_array ?? [])
        {
            foreach (var cell in cells)
                npccity_owns_dic.Remove(cell);
        }
    }

    /// <summary>Makes a city the owner of all cells in its territory, except for cells that already have an owner.</summary>
    public void AddOwns(GridNpcCityData city_data, int cfg_id)
    {
        for (var gate = 0; gate < city_data.split_owns_array?.Length; gate++)
        {
            var center = city_data.split_centers?[gate];
            foreach (var cell in city_data.split_owns_array[gate])
                npccity_owns_dic.TryAdd(cell, cfg_id * 100 + gate * 10 + (cell == center ? 1 : 0));
        }
    }
}
