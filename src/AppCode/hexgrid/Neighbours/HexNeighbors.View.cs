namespace GameEngine.SceneNS;

// The cells that a camera sees.
public static partial class HexNeighbors
{
    private static Vector2i[] s_cellsInView = [];

    /// <summary>
    /// The cells around a centre that a window of about w by h cells shows. The array is longer than their number and the
    /// next call writes it again.
    /// </summary>
    public static Vector2i[] GetViewableCamera(int row, int col, int get_w_cnt, int get_h_cnt, out int array_cnt)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(get_w_cnt, MostDistance);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(get_h_cnt, MostDistance);
        var center = HexCoordinates.RCToHex(row, col);
        var left = get_w_cnt / 2;
        var below = get_h_cnt / 2;
        var above = get_h_cnt - below;
        var most = Math.Max(get_w_cnt + 1, 0) * Math.Max(get_h_cnt + 1, 0);
        if (s_cellsInView.Length < most)
            s_cellsInView = new Vector2i[most];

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

    /// <summary>The window is a trapezium: its corners are cut off.</summary>
    private static bool IsInView(int a, int b, int left, int upperHalf, float ratio)
    {
        if (b < 0)
            return (a + left) / (float)-b > ratio;
        if (a >= 1 && b > upperHalf)
            return (left + 1 - a) / (b / 2.5f) > ratio;
        return true;
    }
}
