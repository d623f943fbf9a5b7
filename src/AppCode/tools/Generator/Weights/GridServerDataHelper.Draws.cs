using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Draws from the fixed tables: the same key gives the same number in all of a run.
public sealed partial class GridServerDataHelper
{
    /// <summary>A number from min to max.</summary>
    internal static int GetRangeRandom(int uid, int min, int max) =>
        min + (int)MathF.Ceiling(Draw(uid, 0) * (max - min + 1) / 100f) - 1;

    /// <summary>A number from min to max for a cell.</summary>
    internal static int GetCommonRandom(int r, int c, int fix_value, int min, int max) =>
        GetRangeRandom(c * 7 + r * 113 + fix_value, min, max);

    /// <summary>The place of a weight; -1 when there is none to draw.</summary>
    /// <param name="filter_cnt">How many of each may still come; none for no limit.</param>
    internal static int GetWeightRandom(int uid, int[] weight_arr, int[]? filter_cnt)
    {
        if (filter_cnt != null && filter_cnt.Length != weight_arr.Length)
            return -1;

        var sum = 0;
        for (var i = 0; i < weight_arr.Length; i++)
            sum += WeightAt(i);

        var drawn = Draw(uid, 0);
        for (int i = 0, total = 0; i < weight_arr.Length; i++)
        {
            total += WeightAt(i);
            if (WeightAt(i) != 0 && PercentOf(total, sum) >= drawn)
                return i;
        }

        return -1;

        int WeightAt(int i) => filter_cnt == null || filter_cnt[i] > 0 ? weight_arr[i] : 0;
    }

    /// <summary>A value (x) by its weight (y); 0 when there is none to draw.</summary>
    internal static int GetWeightRandom(int uid, List<Vector2i> weight_arr)
    {
        var sum = 0;
        foreach (var pair in weight_arr)
            sum += pair.y;

        var drawn = Draw(uid, 1);
        var total = 0;
        foreach (var pair in weight_arr)
        {
            total += pair.y;
            if (pair.y != 0 && PercentOf(total, sum) >= drawn)
                return pair.x;
        }

        return 0;
    }

    private static int PercentOf(int part, int sum) => (int)((float)part / sum * 100);

    /// <summary>Keys near the map's first corner may lie below 0, where the table has nothing.</summary>
    private static int Draw(int uid, int type) => RandomUtils.GetRandom(uid < 0 ? uid % 100 + 100 : uid, type);
}
