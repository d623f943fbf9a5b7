using CheckCityPassFunc = GameEngine.SceneNS.BigMap3DPathFinder.CheckCityPassFunc;

namespace GameEngine.SceneNS;

// Finds routes on the map. The W component of a position is the point's battle flag.
public sealed partial class BigMap3D
{
    public Vector4 GetNodePos(int node_id) => BigMap3DPathFinder.GetNodePos(node_id);

    /// <summary>Returns the IDs of the cities that can be reached without passing through another city.</summary>
    public int[] GetCityLinkID(int city_id) => BigMap3DPathFinder.GetCurrentInstance().GetCityLinkID(city_id);

    /// <summary>Finds the shortest path between two points. Returns its length, or -1 if there is none.</summary>
    /// <param name="check_dist">Length at which the search abandons paths through a city. Negative for no limit.</param>
    /// <param name="func">Returns whether a point may be entered.</param>
    public float GetNodePath(
        int start_node, int end_node, float check_dist, CheckCityPassFunc? func, out Vector4[]? pos_path, out int[]? id_path)
    {
        if (Data.loadcomplete)
            return BigMap3DPathFinder.GetCurrentInstance().GetNodePath(start_node, end_node, check_dist, func, out pos_path, out id_path, out _);

        (pos_path, id_path) = (null, null);
        return -1;
    }

    /// <summary>Finds the fastest path between two cities. Returns its duration, or -1 if there is none.</summary>
    /// <remarks>A direct link between cities is preferred to a faster path through event points.</remarks>
    /// <param name="func">Returns whether a city may be entered.</param>
    public int GetCityPath(int start_city, int end_city, CheckCityPassFunc? func, out Vector4[]? pos_path, out int[]? id_path)
    {
        if (Data.loadcomplete)
            return BigMap3DPathFinder.GetCurrentInstance().GetCityPath(start_city, end_city, func, out pos_path, out id_path, out _, out _);

        (pos_path, id_path) = (null, null);
        return -1;
    }

    /// <summary>Like <see cref="GetCityLinkWithCheck"/>, but the route may enter all cities.</summary>
    public Vector4[]? GetCityLink(int start_city, int end_city, float move_time, ref float total_time, out float total_dict) =>
        GetCityLinkWithCheck(start_city, end_city, move_time, ref total_time, out total_dict, null);

    /// <summary>Returns the current position on the fastest route between two cities, followed by its remaining points.</summary>
    /// <param name="move_time">Time since the start of the journey. If 0, the whole route is returned.</param>
    /// <param name="total_time">
    /// In: the actual duration of the journey, or 0 if it is the route's regular duration. The elapsed time is scaled accordingly. Out: the
    /// route's regular duration, or -1 if there is no route.
    /// </param>
    /// <param name="total_dict">Length of the route. -1 if there is no route, or if both cities are the same.</param>
    public Vector4[]? GetCityLinkWithCheck(
        int start_city, int end_city, float move_time, ref float total_time, out float total_dict, CheckCityPassFunc? func)
    {
        var journeyTime = total_time;
        (total_time, total_dict) = (-1, -1);
        if (!Data.loadcomplete)
            return null;

        if (start_city == end_city)
            return CreateStationaryPath(start_city, ref total_time);

        var time = BigMap3DPathFinder.GetCurrentInstance()
            .GetCityPath(start_city, end_city, func, out var positions, out _, out var times, out total_dict);
        if (time == -1)
            return null;

        total_time = time;
        return GetRemainingPath(GetNodePos(start_city), positions!, times!, journeyTime > 0 ? move_time / journeyTime * time : move_time);
    }

    private static Vector4[]? CreateStationaryPath(int cityId, ref float total_time)
    {
        if (Data.GetCityPoint(cityId) is not { } point)
        {
            GameConsole.Error("not city" + cityId);
            return null;
        }

        total_time = 0;
        return [point.pos];
    }

    private static Vector4[] GetRemainingPath(Vector4 start, Vector4[] positions, int[] times, float elapsedTime)
    {
        if (elapsedTime <= 0)
            return [start, .. positions];

        var (previous, passedTime) = (start, 0);
        for (var i = 0; i < positions.Length; i++)
        {
            if (elapsedTime < passedTime + times[i])
            {
                var current = Vector4.Lerp(previous, positions[i], Math.Clamp((elapsedTime - passedTime) / times[i], 0, 1));
                current.W = previous.W >= 1 && positions[i].W >= 1 ? 1 : 0;
                return [current, .. positions.AsSpan(i)];
            }

            passedTime += times[i];
            previous = positions[i];
        }

        return [previous];
    }
}
