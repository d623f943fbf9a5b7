using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

// Paints the minimap's texels. Only maps from the editor have roads, cliffs and posts.
public sealed partial class GridMinimapHelper
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void PaintAll(GridSceneData map, Texture2D texture)
    {
        _paintedRows = (0, texture.Height);
        var texels = texture.Pixels;
        texels.Clear();
        for (var row = 0; row < _mapSize; row += _cellsPerTexel)
        {
            var texel = row / _cellsPerTexel * texture.Width;
            for (var col = 0; col < _mapSize; col += _cellsPerTexel)
                texels[texel++] = ColorAt(map, row, col);
        }

        if (data_show_type == GroundView)
            PaintBlocks(texture, map.grid_cliff_dic.Keys, CliffReach, s_red);
        if (show_road)
        {
            PaintBlocks(texture, map.grid_road_dic.Keys, RoadReach, s_white);
            PaintBlocks(texture, Marks.Posts, PostReach, s_postColor);
        }

        foreach (var city in Marks.PlayerCities)
            PaintCell(texture, city / GridSceneDefine.RENDER_ID_TRANS, city % GridSceneDefine.RENDER_ID_TRANS, s_white);
    }

    private void PaintChanges(GridSceneData map, Texture2D texture)
    {
        foreach (var (row, col) in rc_change_set)
        {
            var cell = GridSceneDefine.GetDataIDByRC(row, col);
            var isRoad = show_road && map.grid_road_dic.ContainsKey(cell);
            if (isRoad)
                PaintBlock(texture, cell, RoadReach, s_white);
            if (show_road)
                PaintBlocks(texture, Marks.Posts, PostReach, s_postColor);
            PaintCell(texture, row, col, isRoad ? s_white : ColorAt(map, row, col));
        }

        rc_change_set.Clear();
    }

    private void PaintBlocks(Texture2D texture, IReadOnlyCollection<int> cells, int reach, Color32 color)
    {
        foreach (var cell in cells)
            PaintBlock(texture, cell, reach, color);
    }

    /// <summary>Paints the cells within a distance of a cell, except those in the map's first row and column.</summary>
    private void PaintBlock(Texture2D texture, int cell, int reach, Color32 color)
    {
        GridSceneDefine.GetRC(cell, out var row, out var col);
        for (var r = Math.Max(row - reach, 1); r <= row + reach; r++)
        {
            for (var c = Math.Max(col - reach, 1); c <= col + reach; c++)
                PaintCell(texture, r, c, color);
        }
    }

    private void PaintCell(Texture2D texture, int row, int col, Color32 color)
    {
        if ((uint)row >= (uint)_mapSize || (uint)col >= (uint)_mapSize)
            return;

        var line = row / _cellsPerTexel;
        texture.Pixels[line * texture.Width + col / _cellsPerTexel] = color;
        _paintedRows = _paintedRows.End == 0
            ? (line, line + 1)
            : (Math.Min(_paintedRows.First, line), Math.Max(_paintedRows.End, line + 1));
    }
}
