using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

// The painting of texels. Roads, cliffs and posts are known only of the editor's maps.
public sealed partial class GridMinimapHelper
{
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void PaintAll(GridSceneData map, Texture2D picture)
    {
        _paintedRows = (0, picture.Height);
        var texels = picture.Pixels;
        texels.Clear();
        for (var row = 0; row < _mapSize; row += _cellsPerTexel)
        {
            var texel = row / _cellsPerTexel * picture.Width;
            for (var col = 0; col < _mapSize; col += _cellsPerTexel)
                texels[texel++] = ColorAt(map, row, col);
        }

        if (data_show_type == GroundView)
            PaintBlocks(picture, map.grid_cliff_dic.Keys, CliffReach, s_red);
        if (show_road)
        {
            PaintBlocks(picture, map.grid_road_dic.Keys, RoadReach, s_white);
            PaintBlocks(picture, Marks.Posts, PostReach, s_postColor);
        }

        foreach (var city in Marks.PlayerCities)
            PaintCell(picture, city / GridSceneDefine.RENDER_ID_TRANS, city % GridSceneDefine.RENDER_ID_TRANS, s_white);
    }

    private void PaintChanges(GridSceneData map, Texture2D picture)
    {
        foreach (var (row, col) in rc_change_set)
        {
            var cell = GridSceneDefine.GetDataIDByRC(row, col);
            var isRoad = show_road && map.grid_road_dic.ContainsKey(cell);
            if (isRoad)
                PaintBlock(picture, cell, RoadReach, s_white);
            if (show_road)
                PaintBlocks(picture, Marks.Posts, PostReach, s_postColor);
            PaintCell(picture, row, col, isRoad ? s_white : ColorAt(map, row, col));
        }

        rc_change_set.Clear();
    }

    private void PaintBlocks(Texture2D picture, IReadOnlyCollection<int> cells, int reach, Color32 color)
    {
        foreach (var cell in cells)
            PaintBlock(picture, cell, reach, color);
    }

    /// <summary>Paints a cell and those around it. The map's first row and column stay as they are.</summary>
    private void PaintBlock(Texture2D picture, int cell, int reach, Color32 color)
    {
        GridSceneDefine.GetRC(cell, out var row, out var col);
        for (var r = Math.Max(row - reach, 1); r <= row + reach; r++)
        {
            for (var c = Math.Max(col - reach, 1); c <= col + reach; c++)
                PaintCell(picture, r, c, color);
        }
    }

    private void PaintCell(Texture2D picture, int row, int col, Color32 color)
    {
        if ((uint)row >= (uint)_mapSize || (uint)col >= (uint)_mapSize)
            return;

        var line = row / _cellsPerTexel;
        picture.Pixels[line * picture.Width + col / _cellsPerTexel] = color;
        _paintedRows = _paintedRows.End == 0
            ? (line, line + 1)
            : (Math.Min(_paintedRows.First, line), Math.Max(_paintedRows.End, line + 1));
    }
}
