using CheckCityPassFunc = GameEngine.SceneNS.BigMap3DPathFinder.CheckCityPassFunc;

namespace GameEngine.SceneNS;

// Ways over the map. Places have a fourth number, the point's mark.
public sealed partial class BigMap3D
{
    public Vector4 GetNodePos(int node_id) => BigMap3DPathFinder.GetNodePos(node_id);

    /// <summary>The cities that can be reached without passing a third.</summary>
    public int[] GetCityLinkID(int city_id) => BigMap3DPathFinder.GetCurrentInstance().GetCityLinkID(city_id);

    /// <summary>The shortest way between two points and its length; -1 for none.</summary>
    /// <param name="check_dist">From this length on, a way that has passed a city isn't followed; below 0 all are.</param>
    /// <param name="func">May close points.</param>
    public float GetNodePath(
        int start_node, int end_node, float check_dist, CheckCityPassFunc? func, out Vector4[]? pos_path, out int[]? id_path)
    {
        if (Data.loadcomplete)
            return BigMap3DPathFinder.GetCurrentInstance().GetNodePath(start_node, end_node, check_dist, func, out pos_path, out id_path, out _);

        (pos_path, id_path) = (null, null);
        return -1;
    }

    /// <summary>The quickest way between two cities and its time; -1 for none.</summary>
    /// <param name="func">May close cities.</param>
    public int GetCityPath(int start_city, int end_city, CheckCityPassFunc? func, out Vector4[]? pos_path, out int[]? id_path)
    {
        if (Data.loadcomplete)
            return BigMap3DPathFinder.GetCurrentInstance().GetCityPath(start_city, end_city, func, out pos_path, out id_path, out _, out _);

        (pos_path, id_path) = (null, null);
        return -1;
    }

    public Vector4[]? GetCityLink(int start_city, int end_city, float move_time, ref float total_time, out float total_dict) =>
        GetCityLinkWithCheck(start_city, end_city, move_time, ref total_time, out total_dict, null);

    /// <summary>Where somebody is who travels the quickest way, and the points that are left for him.</summary>
    /// <param name="move_time">How long he has been on the way; 0 gives the whole way.</param>
    /// <param name="total_time">
    /// How long he takes in all, when that isn't the way's own time: what has passed is reckoned by it. Then the way's own time,
    /// or -1 when there is none.
    /// </param>
    /// <param name="total_dict">The way's length; -1 when there is none, or from a city to itself.</param>
    public Vector4[]? GetCityLinkWithCheck(
        int start_city, int end_city, float move_time, ref float total_time, out float total_dict, CheckCityPassFunc? func)
    {
        var takes = total_time;
        (total_time, total_dict) = (-1, -1);
        if (!Data.loadcomplete)
            return null;

        if (start_city == end_city)
            return StayIn(start_city, ref total_time);

        var time = BigMap3DPathFinder.GetCurrentInstance()
            .GetCityPath(start_city, end_city, func, out var places, out _, out var times, out total_dict);
        if (time == -1)
            return null;

        total_time = time;
        return WayLeft(GetNodePos(start_city), places!, times!, takes > 0 ? time / takes * move_time : move_time);
    }

    private static Vector4[]? StayIn(int city, ref float total_time)
    {
        if (Data.GetCityPoint(city) is not { } point)
        {
            GameConsole.Error("not city" + city);
            return null;
        }

        total_time = 0;
        return [point.pos];
    }

    private static Vector4[] WayLeft(Vector4 start, Vector4[] places, int[] times, float passed)
    {
        if (passed <= 0)
            return [start, .. places];

        var last = start;
        for (var i = 0; i < places.Length; i++)
        {
            if (passed < times[i])
            {
                var here = Vector4.Lerp(last, places[i], Math.Clamp(passed / times[i], 0, 1));
                here.W = last.W >= 1 && places[i].W >= 1 ? 1 : 0;
                return [here, .. places.AsSpan(i)];
            }

            passed -= times[i];
            last = places[i];
        }

        return [last];
    }
}
