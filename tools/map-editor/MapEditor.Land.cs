/// <summary>The ground.</summary>
internal sealed partial class MapEditor
{
    /// <summary>The game's numbers of each <see cref="Ground"/>.</summary>
    private static readonly int[] s_kinds = [3, 0, 5, 2];

    /// <summary>Paints a square by its corners: the lowest ground fills it, others lie on it and cover their own corners.</summary>
    /// <param name="groundAt">Tells the ground at a row and column.</param>
    public void Paint(int row, int column, Func<int, int, Ground> groundAt)
    {
        Ground[] corners = [groundAt(row, column), groundAt(row, column + 1), groundAt(row + 1, column), groundAt(row + 1, column + 1)];
        var layers = new byte[8];
        foreach (var (place, ground) in corners.Distinct().Order().Index())
            layers[place] = (byte)(s_kinds[(int)ground] * 32 + Enumerable.Range(0, 4).Sum(i => corners[i] >= ground ? 1 << i : 0));
        Map.SetRenderData(row, column, GridLayerData.CreateByUZipCode(BitConverter.ToUInt64(layers)));
    }
}
