using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The territory of cities without a template, which is divided among four gates.
public sealed partial class GridSceneData
{
    /// <summary>Cities of this type and above have two gates.</summary>
    private const int FirstTypeWithTwoGates = 5;

    /// <summary>Only cities of this type have models that can be moved to other cells of their territory.</summary>
    private const int TypeWithModels = 7;

    /// <summary>Maximum distance from the city's center for cells that are added by hand.</summary>
    private const int MaxDistance = 6;

    /// <summary>
    /// Replaces a city's territory with all cells within a distance. Distance 1 is treated as distance 2, but leaves out one cell.
    /// </summary>
    public void SetNpcCityOwnRcByRange(int cfg_id, int range)
    {
        if (FindCity(cfg_id) is not { } city)
            return;

        var offsets = HexNeighbors.GetRange(Vector3i.zero, range == 1 ? 2 : range);
        DivideLand(city, range == 1 ? offsets.Where(static offset => offset != new Vector3i(0, -2, 2)) : offsets, hasTwoGates: false);
    }

    /// <summary>Redistributes a city's cells among its gates.</summary>
    public void SetNpcCityOwnRcSplit(int cfg_id, int city_type)
    {
        if (FindCity(cfg_id) is not { } city)
            return;

        var center = HexCoordinates.IndexToHex(city.rc_index);
        var cells = (city.split_owns_array ?? []).SelectMany(static cells => cells);
        var offsets = cells.Select(cell => HexCoordinates.IndexToHex(cell) - center);
        DivideLand(city, [.. offsets], hasTwoGates: city_type >= FirstTypeWithTwoGates);
    }

    /// <summary>Assigns a cell to a gate and makes it the gate's center.</summary>
    public void AddNpcCityOwnRc(int cfg_id, int change_rc, int split_order)
    {
        if (FindCity(cfg_id) is not { } city)
            return;

        if (HexCoordinates.HexDistanceByRCIndex(city.rc_index, change_rc) > MaxDistance)
        {
            GameLogger.Error("占地距离不能大于中心6格");
            return;
        }

        if (city.split_owns_array is not { } gates || city.split_centers is not { } centers || (uint)split_order >= gates.Length)
        {
            GameLogger.Error("不存在对应的城门");
            return;
        }

        ClearOwns(city);
        RemoveFromGates(gates, centers, change_rc);
        gates[split_order].Add(change_rc);
        centers[split_order] = change_rc;
        UpdateOwners(city);
    }

    public void RemoveNpcCityOwnRC(int cfg_id, int change_rc)
    {
        if (FindCity(cfg_id) is not { } city)
            return;

        if (change_rc == city.rc_index)
        {
            GameLogger.Error("中心地块不可被移除");
            return;
        }

        if (!Owns(city, change_rc))
            return;

        ClearOwns(city);
        RemoveFromGates(city.split_owns_array!, city.split_centers!, change_rc);
        UpdateOwners(city);
    }

    /// <summary>
    /// Moves one of a city's two models to a cell of its territory. Returns false if the city's type doesn't allow this, or if the cell
    /// isn't part of the territory.
    /// </summary>
    /// <param name="obj_order">1 for the first model, any other value for the second.</param>
    public bool SetNpcCityObjRC(int cfg_id, int obj_order, int change_rc)
    {
        if (FindCity(cfg_id) is not { g_city_type: TypeWithModels } city || !Owns(city, change_rc))
            return false;

        if (obj_order == 1)
            city.prefab_rc1 = change_rc;
        else
            city.prefab_rc2 = change_rc;
        return true;
    }

    private static bool Owns(GridNpcCityData city, int cell) =>
        city.split_owns_array?.Any(cells => cells.Contains(cell)) == true;

    private static void RemoveFromGates(List<int>[] gates, int[] centers, int cell)
    {
        for (var i = 0; i < gates.Length; i++)
        {
            gates[i].RemoveAll(other => other == cell);
            if (centers[i] == cell)
                centers[i] = 0;
        }
    }

    /// <summary>
    /// Replaces a city's territory with the cells at the given offsets from its center. The most
    /// suitable cell of each gate becomes its center.
    /// </summary>
    /// <param name="hasTwoGates">Whether only the first two gates get cells.</param>
    private void DivideLand(GridNpcCityData city, IEnumerable<Vector3i> offsets, bool hasTwoGates)
    {
        InitSplitMap();
        ClearOwns(city);
        var gates = city.split_owns_array = [[], [], [], []];
        var centers = city.split_centers = new int[gates.Length];
        var best = new int[gates.Length];
        var middle = HexCoordinates.IndexToHex(city.rc_index);
        foreach (var offset in offsets)
        {
            var gate = split_map.GetValueOrDefault(offset) / (hasTwoGates ? 2 : 1);
            var cell = HexCoordinates.HexToRCIndex(middle + offset);
            gates[gate].Add(cell);
            var fitness = split_center_map.GetValueOrDefault(offset, 1);
            if (fitness > best[gate])
                (best[gate], centers[gate]) = (fitness, cell);
        }

        UpdateOwners(city);
    }

    private void UpdateOwners(GridNpcCityData city)
    {
        city.DoSort();
        AddOwns(city, city.cfg_id);
    }

    private GridNpcCityData? FindCity(int cfg_id)
    {
        var city = GetNpcCityData(cfg_id);
        if (city == null)
            GameLogger.Error("no data");
        return city;
    }
}
