namespace GameEngine.SceneNS;

// Groups of cells that scripts emphasize: two kinds of highlight, and areas of effect (buffs).
public sealed partial class HexShowHelper
{
    /// <param name="hl_rc_list">Null for the center cell only.</param>
    /// <param name="blink_range">Whether to fill the cells as well as outline them.</param>
    public void ShowHighLight(int center_r, int center_c, Vector2i[]? hl_rc_list, bool blink_range) =>
        _highlight.Show(center_r, center_c, hl_rc_list ?? [new Vector2i(center_r, center_c)], blink_range);

    public void ShowHighLightRange(int center_r, int center_c, int range) =>
        ShowHighLight(center_r, center_c, HexNeighbors.GetRangeRC(center_r, center_c, range, 0), true);

    /// <param name="hl_rc_table">RC indices; null for the center cell only.</param>
    public void ShowHighLightLuaTable(int center_r, int center_c, int[]? hl_rc_table) =>
        ShowHighLight(center_r, center_c, hl_rc_table?.ToCells(), false);

    public void ClearHighLight() => _highlight.Hide();

    /// <summary>Sets the color of the next highlight.</summary>
    public void SetHighLightColor(Color c) => _highlight.FillColor = _highlight.EdgeColor = c;

    public void SetHighLightDefaultColor() => SetHighLightColor(defaultHighLightColor);

    /// <param name="hl_rc_list">The first <paramref name="array_cnt"/> elements are used. Null for the center cell only.</param>
    public void ShowResHighLight(int center_r, int center_c, Vector2i[]? hl_rc_list, int array_cnt, bool blink_range) =>
        _resHighlight.Show(
            center_r, center_c, hl_rc_list == null ? [new Vector2i(center_r, center_c)] : hl_rc_list.AsSpan(0, array_cnt), blink_range);

    /// <summary>Highlights the cells that a view of about w × h cells around the center would show.</summary>
    public void ShowResHightLightViewable(int center_r, int center_c, int w, int h)
    {
        var cells = HexNeighbors.GetViewableCamera(center_r, center_c, w, h, out var count);
        ShowResHighLight(center_r, center_c, cells, count, true);
    }

    public static void ShowResHighLightRange(int center_r, int center_c, int range)
    {
        var cells = HexNeighbors.GetRangeRC(center_r, center_c, range, 0);
        instance.ShowResHighLight(center_r, center_c, cells, cells.Length, true);
    }

    public void ClearResHighLight() => _resHighlight.Hide();

    /// <summary>Outlines an area of effect.</summary>
    /// <param name="center_rc">The RC index of the center, which identifies the area in later calls.</param>
    /// <param name="level">1 to 4. Determines the color of friends' areas.</param>
    /// <param name="relation">A value of <see cref="BUFF_RELATION"/>.</param>
    public void AddBuff(int center_rc, Vector2i[] buff_rc_list, byte level, byte relation) =>
        _buffs.Add(center_rc, buff_rc_list, level, relation);

    public void UpdateBuff(int center_rc, byte level, byte relation) => _buffs.Update(center_rc, level, relation);

    public void RemoveBuff(int center_rc) => _buffs.Remove(center_rc);

    /// <summary>Hides all areas of effect until one is added, updated or removed.</summary>
    public void ClearBuff() => _buffs.Hide();

    /// <summary>Does nothing, since the color depends on the level.</summary>
    public void SetBuffColor(Color c)
    {
    }

    /// <summary>Does nothing, like <see cref="SetBuffColor"/>.</summary>
    public void SetBuffDefaultColor()
    {
    }
}
