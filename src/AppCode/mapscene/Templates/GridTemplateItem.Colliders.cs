using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The colliders that receive clicks on the placed template. Their names contain the cell, and the ID of the template or building.
public sealed partial class GridTemplateItem
{
    private const float ColliderThickness = 0.3f;
    private const int MaxBuildingBounds = 10;
    private const int MaxBuildingIds = 20;

    // The results of GetBuildBounds and GetBuildIDs, reused by each call.
    private static readonly Vector4[] s_buildingBounds = new Vector4[MaxBuildingBounds];
    private static readonly int[] s_buildingIds = new int[MaxBuildingIds];

    private readonly List<SceneObject> _floorColliders = [];
    private readonly List<(int LogicId, SceneObject Collider)> _buildingColliders = [];
    private SceneObject? _colliderRoot;

    /// <summary>Creates the item's colliders, or updates their names.</summary>
    /// <param name="with_builds">Whether the buildings have colliders, too.</param>
    public void EnableCliders(int rc_index, bool with_builds)
    {
        if (Data is not { } data)
        {
            GameLogger.Error("no data:{0}", _templateId);
            return;
        }

        if (_colliderRoot == null)
            _colliderRoot = AddNode("ClickLayer", _root);

        for (var i = 0; i < data.floor_collider_list.Count; i++)
        {
            var floor = data.floor_collider_list[i];
            if (i == _floorColliders.Count)
                _floorColliders.Add(AddCollider(Vector3.Zero, new Vector3(floor.X, 0, floor.Y), floor.Z, floor.W));
            _floorColliders[i].Name = $"floor@{rc_index}_{_templateId}";
        }

        if (!with_builds)
            RemoveBuildingColliders();
        else if (_buildingColliders.Count == 0)
            AddBuildingColliders(data);
        foreach (var (logicId, collider) in _buildingColliders)
            collider.Name = $"build@{rc_index}_{logicId}";
    }

    /// <summary>Returns the rectangles that a building covers: the center and size of each in x and z, relative to the item.</summary>
    /// <returns>An array whose first <paramref name="bound_cnt"/> elements are valid. The next call reuses it.</returns>
    public Vector4[]? GetBuildBounds(int logic_id, out int bound_cnt)
    {
        bound_cnt = 0;
        if (Data is not { } data || !data.logic_build_list.TryGetValue(logic_id, out var build) || build.build_bind_list.Count == 0
            || GridTemplateDataMgr.instance.GetBindData(logic_id) is not { } points)
        {
            return null;
        }

        GameLogger.Assert(build.build_bind_list.Count <= MaxBuildingBounds, "GetBuildBounds Err");
        foreach (var bind in build.build_bind_list.Take(MaxBuildingBounds))
        {
            var (position, size) = GetPartBounds(data, points, bind);
            s_buildingBounds[bound_cnt++] = new Vector4(position.X, position.Z, size.X, size.Y) * _scale;
        }

        return s_buildingBounds;
    }

    /// <summary>Returns the IDs of the logical buildings, followed by zeros. The next call reuses the array.</summary>
    public int[] GetBuildIDs()
    {
        Array.Clear(s_buildingIds);
        var next = 0;
        foreach (var id in Data?.logic_build_list.Keys.Take(MaxBuildingIds) ?? [])
            s_buildingIds[next++] = id;
        return s_buildingIds;
    }

    private void AddBuildingColliders(GridTemplateData data)
    {
        foreach (var (logicId, build) in data.logic_build_list)
        {
            if (GridTemplateDataMgr.instance.GetBindData(logicId) is not { } points)
                continue;

            foreach (var bind in build.build_bind_list)
            {
                var (position, size) = GetPartBounds(data, points, bind);
                _buildingColliders.Add((logicId, AddCollider(position, Vector3.Zero, size.X, size.Y)));
            }
        }
    }

    private void RemoveBuildingColliders()
    {
        foreach (var (_, collider) in _buildingColliders)
            collider.DestroyNow();
        _buildingColliders.Clear();
    }

    private SceneObject AddCollider(Vector3 position, Vector3 center, float width, float depth)
    {
        var node = AddNode("", _colliderRoot);
        node.Transform.LocalPosition = position;
        var box = node.AddComponent<BoxCollider>();
        (box.Center, box.Size) = (center, new Vector3(width, ColliderThickness, depth));
        return node;
    }

    private static (Vector3 Position, Vector2 Size) GetPartBounds(GridTemplateData data, GT_LogicBuildBindData points, Vector2i bind)
    {
        var bound = points.GetBoundValue(bind.y);
        var position = (uint)bind.x < (uint)data.build_list.Count ? data.build_list[bind.x].pos : Vector3.Zero;
        return (position + new Vector3(bound.X, 0, bound.Y), new Vector2(bound.Z, bound.W));
    }
}
