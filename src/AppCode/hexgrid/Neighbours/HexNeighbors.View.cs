namespace GameEngine.SceneNS;

// Cells within the camera's view.
public static partial class HexNeighbors
{
    private static Vector2i[] s_cellsInView = [];

    /// <summary>
    /// Returns the visible cells around a center, for a view of about <paramref name="get_w_cnt"/> by <paramref name="get_h_cnt"/> cells.
    /// The array is reused by the next call. Only its first <paramref name="array_cnt"/> elements are valid.
    /// </summary>
    public static Vector2i[] GetViewableCamera(int row, int col, int get_w_cnt, int get_h_cnt, out int array_cnt)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(get_w_cnt, MaxDistance);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(get_h_cnt, MaxDistance);
        var center = HexCoordinates.RCToHex(row, col);
        var left = get_w_cnt / 2;
        var below = get_h_cnt / 2;
        var above = get_h_cnt - below;
        var maxCells = Math.Max(get_w_cnt + 1, 0) * Math.Max(get_h_cnt + 1, 0);
        if (s_cellsInView.Length < maxCells)
            s_cellsInView = new Vector2i[maxCells];

        array_cnt = 0;
        for (var a = -left; a <= get_w_cnt - left; a++)
        {
            for (var b = -below; b <= above; b++)
            {
                if (!IsInView(a, b, left, above / 2, get_w_cnt / (get_h_cnt * 0.5f)))
                    continue;

                var x = a + (int)MathF.Ceiling(b * 0.5f);
                s_cellsInView[array_cnt++] = HexCoordinates.HexToRC(center + new Vector3i(x, b - x, -b));
            }
        }

        return s_cellsInView;
    }

    /// <summary>The visible area is a trapezoid, so cells in the corners are excluded.</summary>
    private static bool IsInView(int a, int b, int left, int upperHalf, float ratio)
    {
        if (b < 0)
            return (a + left) / (float)-b > ratio;
        if (a >= 1 && b > upperHalf)
            return (left + 1 - a) / (b / 2.5f) > ratio;
        return true;
    }
}
