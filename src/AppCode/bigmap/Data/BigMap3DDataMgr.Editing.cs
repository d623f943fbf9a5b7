using GameEngine.Utils;

namespace GameEngine.GameData;

// What the map's makers change in the current map.
public sealed partial class BigMap3DDataMgr
{
    /// <summary>Ids of one map's own events begin after this many times its scene type.</summary>
    private const int EventsOfScene = 1000;

    /// <summary>The point with the id, made when it is new.</summary>
    public BigMap3DBasePoint AddPoint(int id)
    {
        if (GetPoint(id) is { } known)
            return known;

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
        var id = cur_scene_type * EventsOfScene + 1;
        while (IsPointExsit(id))
            id++;
        return AddEventPointByID(id)!;
    }

    /// <summary>None when the id belongs to a point of another kind.</summary>
    public BigMap3DEventPoint? AddEventPointByID(int id)
    {
        if (!IsPointExsit(id))
            GetPointDic().Add(id, new BigMap3DEventPoint { id = id });
        return GetEventPoint(id);
    }

    /// <summary>False for a point that is unknown or still linked.</summary>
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

    /// <summary>Removes a point with its links.</summary>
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
        foreach (var id in GetPointDic().Keys.Where(static id => id > EventsOfScene).ToArray())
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

    /// <summary>Changes the time of a link in the directions in which it is there.</summary>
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
