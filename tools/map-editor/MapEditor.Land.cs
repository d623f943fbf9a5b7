// The terrain, and which cells are closed to armies.
internal sealed partial class MapEditor
{
    private const int TilesPerGround = 32;
    private const int PartsPerState = 16;

    /// <summary>The part of state 0 by which the game's scripts recognize water.</summary>
    private const int WaterPart = 1;

    /// <summary>Width of a cliff on each side, in map squares.</summary>
    private const float CliffHalfWidth = 1;

    /// <summary>Maximum distance that mountains and cliffs extend from their position, in map squares.</summary>
    private const int MaxExtent = 5;

    /// <summary>The ends of a cliff relative to its center, by the bits of its shape.</summary>
    private static readonly (int Bit, Vector2 End)[] s_cliffEnds =
        [(1, new(-0.5f, -1.5f)), (2, new(-1.5f, -0.5f)), (4, new(0.5f, 1.5f)), (8, new(1.5f, 0.5f))];

    private int _squaresOutside;

    /// <summary>All cells of the map, from south to north.</summary>
    public IEnumerable<(int Row, int Column)> Cells =>
        from row in Enumerable.Range(0, Map.scene_size)
        from column in Enumerable.Range(0, Map.scene_size)
        select (row, column);

    /// <summary>Paints a map square by its corners: the lowest ground fills it, and the others cover their own corners.</summary>
    /// <remarks>Squares outside the map are ignored, but counted for the report of the next save.</remarks>
    /// <param name="groundAt">Returns the ground at a row and column.</param>
    public void Paint(int row, int column, Func<int, int, Ground> groundAt)
    {
        if (IsOutside(row, column))
        {
            _squaresOutside++;
            return;
        }

        Ground[] corners = [groundAt(row, column), groundAt(row, column + 1), groundAt(row + 1, column), groundAt(row + 1, column + 1)];
        int[] ranks = [.. corners.Select(static ground => Array.IndexOf(GroundOrder.All, ground))];
        var layers = new byte[8];
        foreach (var (layer, rank) in ranks.Distinct().Order().Index())
            layers[layer] = (byte)((int)GroundOrder.All[rank] * TilesPerGround + Enumerable.Range(0, 4).Sum(i => ranks[i] >= rank ? 1 << i : 0));
        Map.SetRenderData(row, column, GridLayerData.CreateByUZipCode(BitConverter.ToUInt64(layers)));
    }

    /// <summary>Adds a resource point, such as a farm or a mine.</summary>
    /// <param name="kind">One of <see cref="ResourceKind"/>.</param>
    public void AddResource(int row, int column, byte kind, byte level)
    {
        var cell = GridSceneDefine.GetDataIDByRC(row, column);
        var state = StateOf(cell);
        if (state == 0)
            throw new MapException($"Resource points need a cell with a state, but row {row}, column {column} has none.");
        if (kind > ResourceKind.Gold || level is 0 or > ResourceKind.MaxLevel)
            throw new MapException($"There is no resource of kind {kind} and level {level}, {Name(cell)}.");
        Map.SetResPointList(state, [new ResInfo(cell, kind, level)], overwrite_flag: false);
    }

    /// <summary>Assigns a cell to a part of a state, which opens it to armies.</summary>
    /// <remarks>Water cells, and cells covered by a mountain or cliff, get no state unless they have a road.</remarks>
    public void SetState(int row, int column, int state, int part)
    {
        if ((uint)state >= PartsPerState || (uint)part >= PartsPerState)
            throw new MapException($"There is no part {part} of state {state}: both have numbers below {PartsPerState}.");

        if (state == 0 || IsClosed(row, column))
            (state, part) = (0, IsWater(PositionOf(row, column)) ? WaterPart : 0);
        Map.grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(row, column)] = (byte)(state * PartsPerState + part);
    }

    /// <summary>Whether a cell is closed to armies.</summary>
    public bool IsClosed(int row, int column)
    {
        var position = PositionOf(row, column);
        return !HasRoad(row, column) && (IsWater(position) || IsBelowMountain(position) || IsBelowCliff(position));
    }

    /// <summary>The center of a cell, in map squares.</summary>
    private static Vector2 PositionOf(int row, int column)
    {
        var world = HexCoordinates.RCToWorld(row, column);
        return new Vector2(world.X, world.Z) / GridSceneDefine.GRID_SIZE;
    }

    private static bool IsWater(byte tile) => tile / TilesPerGround == (int)Ground.Water;

    /// <summary>
    /// Whether the nearest corner is water. Cells in odd columns are between two corners, and count as water if either corner does.
    /// </summary>
    private bool IsWater(Vector2 position)
    {
        return IsWet(Nearest(position.Y - 0.1f)) || IsWet(Nearest(position.Y + 0.1f));

        // The first bit stands for the square's first corner.
        bool IsWet(int row) => Map.GetRenderData(row, Nearest(position.X)).tex_indexs.Any(static index => IsWater(index) && (index & 1) != 0);

        int Nearest(float corner) => Math.Min((int)MathF.Round(corner), Map.scene_size - 1);
    }

    private bool IsBelowMountain(Vector2 position)
    {
        const int block = GridSceneDefine.obj_update_rc;
        for (var row = (int)(position.Y - MaxExtent) / block; row <= (int)(position.Y + MaxExtent) / block; row++)
        {
            for (var column = (int)(position.X - MaxExtent) / block; column <= (int)(position.X + MaxExtent) / block; column++)
            {
                if (Map.grid_rcobj_dic.TryGetValue(GridSceneDefine.GetDataIDByRC(row, column), out var items) && items.Exists(IsAbove))
                    return true;
            }
        }

        return false;

        bool IsAbove(GridObjData item)
        {
            if (item.path_type != ObjectKind.Mountain)
                return false;

            var kind = item.sub_type < MountainKind.All.Length ? item.sub_type : item.sub_type - MountainKind.SecondShapeOffset;
            return MountainKind.All.ElementAtOrDefault(kind)?.DistanceTo(new Vector2(item.pos.X, item.pos.Z) / GridSceneDefine.GRID_SIZE, position) < 0;
        }
    }

    private bool IsBelowCliff(Vector2 position)
    {
        for (var row = (int)position.Y - MaxExtent; row <= position.Y + MaxExtent && Map.grid_cliff_dic.Count > 0; row++)
        {
            for (var column = (int)position.X - MaxExtent; column <= position.X + MaxExtent; column++)
            {
                if (Map.get_cliff_data(row, column) is not { } cliff)
                    continue;

                var offset = position - new Vector2(column + 0.5f, row + 0.5f);
                if (s_cliffEnds.Any(end => (cliff.sub_type / 10 & end.Bit) != 0 && DistanceTo(end.End, offset) < CliffHalfWidth))
                    return true;
            }
        }

        return false;
    }

    /// <summary>The distance from a position to the line between the origin and an end.</summary>
    private static float DistanceTo(Vector2 end, Vector2 position) =>
        Vector2.Distance(position, end * Math.Clamp(Vector2.Dot(position, end) / end.LengthSquared(), 0, 1));
}
