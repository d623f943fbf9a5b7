using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Adds and removes roads. The shape of each tile depends on the adjacent roads.
public sealed partial class GridSceneData
{
    private const byte RoadAlongRow = 3;
    private const byte RoadAlongColumn = 12;

    /// <summary>How far around a road the minimap has to be repainted, in cells.</summary>
    private const int RoadReach = 2;

    private static readonly Vector2i[] s_besideRoad = [new(-1, 0), new(1, 0), new(0, -1), new(0, 1)];

    /// <summary>Adds a road between two cells.</summary>
    public void AddRoad(Vector2i start_rc, Vector2i end_rc)
    {
        change_list.Clear();
        near_list.Clear();
        change_list.UnionWith(RoadPath.Between(start_rc, end_rc));
        foreach (var cell in change_list)
            AddRoadRCImpl(cell);
        foreach (var cell in change_list)
            CheckRoadsBeside(cell);
        CalcChangeRoad();
    }

    public void RemoveRoad(Vector2i change_rc)
    {
        change_list.Clear();
        if (!have_road_data(change_rc.x, change_rc.y))
            return;

        ReportSquare(change_rc, RoadReach);
        near_list.Clear();
        if (RemoveCell(grid_road_dic, grid_rcroad_dic, GridSceneDefine.GetDataIDByRC(change_rc.x, change_rc.y)))
            CheckRoadsBeside(change_rc);
        CalcChangeRoad();
    }

    /// <summary>Adds a road to a cell if it has none.</summary>
    public void AddRoadRCImpl(Vector2i change_rc)
    {
        if (have_road_data(change_rc.x, change_rc.y))
            return;

        Changes.CellChanged(change_rc.x, change_rc.y);
        AddCell(grid_road_dic, grid_rcroad_dic, GridSceneDefine.GetDataIDByRC(change_rc.x, change_rc.y), new GridRoadData { sub_type = RoadAlongRow });
    }

    /// <summary>Queues the shape of a cell's road for an update. Does nothing if the cell has no road.</summary>
    public void CheckRoadNearRC(int r, int c)
    {
        if (have_road_data(r, c))
            near_list.Add(new Vector2i(r, c));
    }

    /// <summary>Updates the shapes of the changed cells and their neighbors, and the large tiles in their blocks.</summary>
    public void CalcChangeRoad()
    {
        HashSet<Vector2i> blocks = [];
        foreach (var cell in change_list.Concat(near_list))
        {
            ChangeRoadImpl(cell.x, cell.y);
            blocks.Add(BlockOf(cell));
        }

        foreach (var block in blocks)
            CalcRandomInBigRC(block);
    }

    /// <summary>Updates the shape of a cell's road.</summary>
    public void ChangeRoadImpl(int r, int c)
    {
        if (!grid_road_dic.TryGetValue(GridSceneDefine.GetDataIDByRC(r, c), out var road))
        {
            GameLogger.Error("canot happen");
            return;
        }

        var sides = (have_road_data(r + 1, c) ? 8 : 0) | (have_road_data(r - 1, c) ? 4 : 0)
            | (have_road_data(r, c - 1) ? 2 : 0) | (have_road_data(r, c + 1) ? 1 : 0);
        road.sub_type = sides switch
        {
            < 4 => RoadAlongRow,
            4 or 8 => RoadAlongColumn,
            _ => (byte)sides,
        };
    }

    /// <summary>Whether a cell has a road. Always false in the game, because only the editor fills this table.</summary>
    public bool have_road_data(int r, int c) => grid_road_dic.ContainsKey(GridSceneDefine.GetDataIDByRC(r, c));

    private void CheckRoadsBeside(Vector2i cell)
    {
        foreach (var step in s_besideRoad)
            CheckRoadNearRC(cell.x + step.x, cell.y + step.y);
    }
}
