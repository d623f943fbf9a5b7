// The report after a save: what was written, and what players won't see.
internal sealed partial class MapEditor
{
    private void Report()
    {
        Console.WriteLine(
            $"Map {_data.map_id}, {Map.scene_size} x {Map.scene_size} cells; cities: {Map.grid_npccity_dic.Count}, road squares: {Map.grid_road_dic.Count}, "
            + $"resource points: {Map.grid_res_dic.Values.Sum(static points => points.Count)}. Saved in {MapFiles.Folder}");

        foreach (var city in Map.grid_npccity_dic.Values)
        {
            if (StateOf(city.rc_index) == 0)
                Console.WriteLine($"City {city.cfg_id} is on a cell without a state: {Name(city.rc_index)}");
        }

        var fords = Map.grid_road_dic.Where(road => s_bentLinkTypes.Contains(road.Value.link_type) && IsOverWater(road.Key)).ToList();
        if (fords.Count > 0)
            Console.WriteLine("Only straight roads have bridges. "
                + $"Bends and diagonal roads cross water on {fords.Count} squares, such as {Name(fords[0].Key)}");

        ReportUnknownKinds();

        var roads = Map.grid_road_dic.Keys.Count(IsOutside);
        var objects = Map.grid_obj_dic.Values.Count(item => IsOutside(item.pos.Z) || IsOutside(item.pos.X))
            + Map.grid_rcdetail_dic.Values.SelectMany(static details => details).Count(detail => IsOutside(detail.rc_index))
            + Map.grid_cliff_dic.Keys.Count(IsOutside);
        if (roads + objects + _squaresOutside > 0)
            Console.WriteLine($"Outside the map: {roads} road squares, {objects} objects, {_squaresOutside} painted squares");
        _squaresOutside = 0;
    }

    /// <summary>Reports objects for which the game has no model.</summary>
    private void ReportUnknownKinds()
    {
        IEnumerable<(string Type, int Kind, int Last, int Cell)> objects =
        [
            .. Map.grid_obj_dic.Values.Select(static item => item.path_type switch
            {
                ObjectKind.Mountain =>
                    (nameof(MountainKind), item.sub_type, MountainKind.All.Length - 1 + MountainKind.SecondShapeOffset, CellOf(item)),
                ObjectKind.Trees => (nameof(TreeKind), item.sub_type, TreeKind.Last, CellOf(item)),
                _ => (nameof(ObjectKind), item.path_type, ObjectKind.Trees, CellOf(item)),
            }),
            .. Map.grid_rcdetail_dic.Values.SelectMany(static details => details)
                .Select(static detail => (nameof(DetailKind), detail.detail_type, DetailKind.Last, detail.rc_index)),
        ];
        var unknownKinds = objects.Where(static item => item.Kind == 0 || item.Kind > item.Last)
            .GroupBy(static item => $"There is no {item.Type} {item.Kind}, only 1 to {item.Last}", static item => item.Cell);
        foreach (var cells in unknownKinds)
            Console.WriteLine($"{cells.Key}. Objects that players won't see: {cells.Count()}, such as at {Name(cells.First())}");

        static int CellOf(GridObjData item) => HexCoordinates.HexToRCIndex(HexCoordinates.WorldToHex(item.pos.X, item.pos.Z));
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

    private bool IsOutside(int cell)
    {
        GridSceneDefine.GetRC(cell, out var row, out var column);
        return IsOutside(row, column);
    }

    private bool IsOutside(int row, int column) => (uint)row >= (uint)Map.scene_size || (uint)column >= (uint)Map.scene_size;

    private bool IsOutside(float position) => position < 0 || position >= Map.scene_size * GridSceneDefine.GRID_SIZE;
}
