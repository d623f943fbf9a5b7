using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Returns random numbers from fixed tables. The same key always results in the same number during a run.
public sealed partial class GridServerDataHelper
{
    /// <summary>Returns a number from min to max, inclusive.</summary>
    internal static int GetRangeRandom(int uid, int min, int max) =>
        min + (int)MathF.Ceiling(Draw(uid, 0) * (max - min + 1) / 100f) - 1;

    /// <summary>Returns a number for a cell, from min to max, inclusive.</summary>
    internal static int GetCommonRandom(int r, int c, int fix_value, int min, int max) =>
        GetRangeRandom(c * 7 + r * 113 + fix_value, min, max);

    /// <summary>Chooses an index by weight. Returns -1 if no index is available.</summary>
    /// <param name="filter_cnt">How often each index can still be chosen; null for no limit.</param>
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

    /// <summary>Chooses a value (X) by its weight (Y). Returns 0 if there are no weights.</summary>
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

    /// <summary>Keys of cells near the map's origin can be negative, but the tables start at 0.</summary>
    private static int Draw(int uid, int type) => RandomUtils.GetRandom(uid < 0 ? uid % 100 + 100 : uid, type);
}
