// The report after a save: what was written, and what players won't see.
internal sealed partial class MapEditor
{
    private void Report()
    {
        Console.WriteLine(
            $"Map {_data.map_id}, {Map.scene_size} x {Map.scene_size} cells: cities {Map.grid_npccity_dic.Count}, squares of road {Map.grid_road_dic.Count}, "
            + $"resource points {Map.grid_res_dic.Values.Sum(static points => points.Count)}. Saved in {MapFiles.Folder}");

        foreach (var city in Map.grid_npccity_dic.Values)
        {
            if (StateOf(city.rc_index) == 0)
                Console.WriteLine($"City {city.cfg_id} stands in a cell without a state, {Name(city.rc_index)}");
        }

        var roads = Map.grid_road_dic.Keys.Count(IsOff);
        var objects = Map.grid_obj_dic.Values.Count(item => IsOff(item.pos.Z) || IsOff(item.pos.X))
            + Map.grid_rcdetail_dic.Values.SelectMany(static details => details).Count(detail => IsOff(detail.rc_index))
            + Map.grid_cliff_dic.Keys.Count(IsOff);
        if (roads + objects + _paintedOff > 0)
            Console.WriteLine($"Off the map: squares of road {roads}, objects {objects}, painted squares {_paintedOff}");
        _paintedOff = 0;
    }

    private static string Name(int cell)
    {
        GridSceneDefine.GetRC(cell, out var row, out var column);
        return $"row {row}, column {column}";
    }

    private byte StateOf(int cell)
    {
        GridSceneDefine.GetRC(cell, out var row, out var column);
        Map.GetSubStateByRC(row, column, out var state, out _);
        return state;
    }

    private bool IsOff(int cell)
    {
        GridSceneDefine.GetRC(cell, out var row, out var column);
        return IsOff(row, column);
    }

    private bool IsOff(int row, int column) => (uint)row >= (uint)Map.scene_size || (uint)column >= (uint)Map.scene_size;

    private bool IsOff(float place) => place < 0 || place >= Map.scene_size * GridSceneDefine.GRID_SIZE;
}
