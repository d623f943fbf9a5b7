using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The territory of cities without template, divided among four gates.
public sealed partial class GridSceneData
{
    /// <summary>From this type on, cities have two gates.</summary>
    private const int FirstTypeWithTwoGates = 5;

    /// <summary>Cities of this type have models of their own on cells of their land.</summary>
    private const int TypeWithModels = 7;

    /// <summary>Steps from the centre to the farthest cell that may be added by hand.</summary>
    private const int LongestWay = 6;

    /// <summary>Gives a city all cells around it up to a distance. Distance 1 stands for one cell less than distance 2.</summary>
    public void SetNpcCityOwnRcByRange(int cfg_id, int range)
    {
        if (FindCity(cfg_id) is not { } city)
            return;

        var steps = HexNeighbors.GetRange(Vector3i.zero, range == 1 ? 2 : range);
        DivideLand(city, range == 1 ? steps.Where(static step => step != new Vector3i(0, -2, 2)) : steps, hasTwoGates: false);
    }

    /// <summary>Divides a city's cells among its gates anew.</summary>
    public void SetNpcCityOwnRcSplit(int cfg_id, int city_type)
    {
        if (FindCity(cfg_id) is not { } city)
            return;

        var centre = HexCoordinates.IndexToHex(city.rc_index);
        var steps = (city.split_owns_array ?? []).SelectMany(static cells => cells).Select(cell => HexCoordinates.IndexToHex(cell) - centre);
        DivideLand(city, [.. steps], hasTwoGates: city_type >= FirstTypeWithTwoGates);
    }

    /// <summary>Gives a gate a cell, which becomes its centre.</summary>
    public void AddNpcCityOwnRc(int cfg_id, int change_rc, int split_order)
    {
        if (FindCity(cfg_id) is not { } city)
            return;

        if (HexCoordinates.HexDistanceByRCIndex(city.rc_index, change_rc) > LongestWay)
        {
            GameLogger.Error("占地距离不能大于中心6格");
            return;
        }

        if (city.split_owns_array is not { } gates || city.split_centers is not { } centres || (uint)split_order >= gates.Length)
        {
            GameLogger.Error("不存在对应的城门");
            return;
        }

        ClearOwns(city);
        TakeFromGates(gates, centres, change_rc);
        gates[split_order].Add(change_rc);
        centres[split_order] = change_rc;
        SettleLand(city);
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
        TakeFromGates(city.split_owns_array!, city.split_centers!, change_rc);
        SettleLand(city);
    }

    /// <summary>Puts one of a city's two models on a cell of its land; false when it can't stand there.</summary>
    /// <param name="obj_order">1 for the first model, all others for the second.</param>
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

    private static void TakeFromGates(List<int>[] gates, int[] centres, int cell)
    {
        for (var i = 0; i < gates.Length; i++)
        {
            gates[i].RemoveAll(other => other == cell);
            if (centres[i] == cell)
                centres[i] = 0;
        }
    }

    /// <summary>Gives a city the cells at some steps from its centre. The fittest cell of each gate becomes its centre.</summary>
    /// <param name="hasTwoGates">Whether the other two stay empty.</param>
    private void DivideLand(GridNpcCityData city, IEnumerable<Vector3i> steps, bool hasTwoGates)
    {
        InitSplitMap();
        ClearOwns(city);
        var gates = city.split_owns_array = [[], [], [], []];
        var centres = city.split_centers = new int[gates.Length];
        var best = new int[gates.Length];
        var middle = HexCoordinates.IndexToHex(city.rc_index);
        foreach (var step in steps)
        {
            var gate = split_map.GetValueOrDefault(step) / (hasTwoGates ? 2 : 1);
            var cell = HexCoordinates.HexToRCIndex(middle + step);
            gates[gate].Add(cell);
            var fitness = split_center_map.GetValueOrDefault(step, 1);
            if (fitness > best[gate])
                (best[gate], centres[gate]) = (fitness, cell);
        }

        SettleLand(city);
    }

    private void SettleLand(GridNpcCityData city)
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
