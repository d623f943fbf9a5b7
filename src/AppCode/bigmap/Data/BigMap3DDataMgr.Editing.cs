using GameEngine.Utils;

namespace GameEngine.GameData;

// Editing functions for the map editor. They change the current map.
public sealed partial class BigMap3DDataMgr
{
    /// <summary>The IDs of a map's events start at its scene type, multiplied by this number.</summary>
    private const int EventIdsPerScene = 1000;

    /// <summary>Returns the point with that ID, and adds it if necessary.</summary>
    public BigMap3DBasePoint AddPoint(int id)
    {
        if (GetPoint(id) is { } existing)
            return existing;

        var point = BigMap3DBasePoint.Create(id);
        GetPointDic().Add(id, point);
        return point;
    }

    public BigMap3DEffectPoint AddEffectPoint()
    {
        var id = -1;
        while (IsPointExsit(id))
            id--;
        return (BigMap3DEffectPoint)AddPoint(id);
    }

    public BigMap3DEventPoint AddEventPoint()
    {
        var id = cur_scene_type * EventIdsPerScene + 1;
        while (IsPointExsit(id))
            id++;
        return AddEventPointByID(id)!;
    }

    /// <summary>Returns null if the ID belongs to a point of another type.</summary>
    public BigMap3DEventPoint? AddEventPointByID(int id)
    {
        if (!IsPointExsit(id))
            GetPointDic().Add(id, new BigMap3DEventPoint { id = id });
        return GetEventPoint(id);
    }

    /// <summary>Returns false if the point doesn't exist or is still linked.</summary>
    public bool RemovePoint(int id)
    {
        if (GetPoint(id) is not { } point)
            return false;

        if (point.linked_points.Count > 0)
        {
            GameLogger.Error("点仍与其他点相连, 不可删除 {0}", id);
            return false;
        }

        return GetPointDic().Remove(id);
    }

    /// <summary>Removes a point together with its links.</summary>
    public bool ForceRemovePoint(int id)
    {
        if (!GetPointDic().Remove(id, out var point))
            return false;

        foreach (var linked in point.linked_points.Keys)
            GetPoint(linked)?.RemoveLink(id);
        point.linked_points.Clear();
        return true;
    }

    public void RemoveAllEventPoint()
    {
        foreach (var id in GetPointDic().Keys.Where(static id => id > EventIdsPerScene).ToArray())
            ForceRemovePoint(id);
    }

    public bool CheckExistTwoPoints(int a, int b)
    {
        foreach (var id in (ReadOnlySpan<int>)[a, b])
        {
            if (IsPointExsit(id))
                continue;

            GameLogger.Error("不存在点{0}", id);
            return false;
        }

        return true;
    }

    /// <summary>Links two points in both directions.</summary>
    public bool AddLink(int a, int b, int time)
    {
        if (!CheckExistTwoPoints(a, b))
            return false;

        GetPoint(a)!.AddLink(b, time);
        GetPoint(b)!.AddLink(a, time);
        return true;
    }

    public bool RemoveLink(int a, int b)
    {
        GetPoint(a)?.RemoveLink(b);
        GetPoint(b)?.RemoveLink(a);
        return true;
    }

    /// <summary>Changes the time of a link in each direction that exists.</summary>
    public void ChangeLinkDist(int a, int b, int time)
    {
        if (!CheckExistTwoPoints(a, b))
            return;

        GetPoint(a)!.ChangeLinkDist(b, time);
        GetPoint(b)!.ChangeLinkDist(a, time);
    }

    public bool SetPoint(int id, float x, float y, float z) => SetPoint(id, x, y, z, GetPoint(id)?.pos.W ?? 0);

    public bool SetPoint(int id, float x, float y, float z, float w)
    {
        if (GetPoint(id) is not { } point)
            return false;

        point.pos = new Vector4(x, y, z, w);
        return true;
    }
}
