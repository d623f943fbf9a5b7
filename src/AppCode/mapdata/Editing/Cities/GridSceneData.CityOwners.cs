namespace GameEngine.SceneNS;

// Ownership of cells by cities.
public sealed partial class GridSceneData
{
    /// <summary>Removes the owners of all cells of a city, even if a cell belongs to another city.</summary>
    public void ClearOwns(GridNpcCityData city_data)
    {
        foreach (var cells in city_data.split_owns_array ?? [])
        {
            foreach (var cell in cells)
                npccity_owns_dic.Remove(cell);
        }
    }

    /// <summary>Makes a city the owner of its cells. Cells that already have an owner are skipped.</summary>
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
