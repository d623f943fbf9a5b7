namespace GameEngine.SceneNS;

// Positions in the world, and as fractions of the map. All are zero until the data is loaded.
public sealed partial class BigMap3D
{
    /// <summary>Returns the object of a city or event in view.</summary>
    public SceneObject? GetNodeObj(int node_id) => _nodesByType[(int)BigMap3DRCNode.GetNodeTypeByID(node_id)].GetNodeObj(node_id);

    /// <summary>Returns the IDs of all points of the same type within range of a point, including its own.</summary>
    public int[] GetRangeNodeList(int node_id, float range)
    {
        if (Data.GetPoint(node_id) is not { } point)
            return [];

        var found = new List<int>();
        var nodes = _nodesByType[(int)BigMap3DRCNode.GetNodeTypeByID(node_id)];
        var (position, reach) = (point.Place, new Vector3(range));
        var ((firstRow, firstCol), (lastRow, lastCol)) = (GetPosRC(position - reach), GetPosRC(position + reach));
        for (var row = Math.Max(0, firstRow); row <= Math.Min(CellsPerSide - 1, lastRow); row++)
        {
            for (var col = Math.Max(0, firstCol); col <= Math.Min(CellsPerSide - 1, lastCol); col++)
                nodes.GetNodesByRC(found, row, col, position, range);
        }

        return [.. found];
    }

    /// <summary>Converts fractions of the map, starting at its lower left corner, to x and z in the world.</summary>
    public Vector2 GetMapPos(float x_per, float y_per) => new Vector2(_bound.X, _bound.Y) + Extent * new Vector2(x_per, y_per);

    public Vector2 GetMapPer(float x, float y) => Data.loadcomplete ? ToFraction(_bound, x, y) : Vector2.Zero;

    /// <summary>Returns the visible fraction of the map per axis.</summary>
    public Vector2 GetMapViewPer() => Data.loadcomplete ? _viewSize / Extent : Vector2.Zero;

    public Vector3 GetCityPos(int city_id) => Data.loadcomplete ? Data.GetCityPoint(city_id)?.Place ?? Vector3.Zero : Vector3.Zero;

    public Vector2 GetCityPosPer(int city_id)
    {
        var position = GetCityPos(city_id);
        return GetMapPer(position.X, position.Z);
    }

    /// <summary>Like <see cref="GetCityPosPer"/>, but for a city on any map.</summary>
    public Vector2 GetCityPointPer(int city_id, int scene_type)
    {
        var current = Data.cur_scene_type;
        if (scene_type == current)
            return GetCityPosPer(city_id);

        Data.SetCurSceneType(scene_type);
        var (bound, position) = (Data.baseInfo.main_bound, Data.GetCityPoint(city_id)?.Place ?? Vector3.Zero);
        Data.SetCurSceneType(current);
        return ToFraction(bound, position.X, position.Z);
    }

    /// <summary>Returns one of the positions around a city, or the city's own position if there is none with that index.</summary>
    public Vector3 GetCitySurroundPos(int city_id, int sur_order)
    {
        if (!Data.loadcomplete || Data.GetCityPoint(city_id) is not { } city)
            return Vector3.Zero;

        return sur_order >= 0 && sur_order < city.surround_pos_list.Count ? city.surround_pos_list[sur_order] : city.Place;
    }

    private static Vector2 ToFraction(Vector4 bound, float x, float z) =>
        new((x - bound.X) / (bound.Z - bound.X), (z - bound.Y) / (bound.W - bound.Y));
}
