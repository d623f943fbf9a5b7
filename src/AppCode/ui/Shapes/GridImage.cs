using GameEngine.Utils;

/// <summary>Draws a grid of tiles from its material's texture.</summary>
public sealed class GridImage : Graphic
{
    /// <summary>Number of integers per cell in the data of <see cref="UpdateMesh"/>.</summary>
    [Saved]
    private int span = 5;

    private readonly List<GridInfo> _cells = [];
    private int _columnCount = 1;
    private int _rowCount = 1;

    // Size of a tile, as a fraction of the texture.
    private float _tileHeight;
    private float _tileWidth;

    /// <summary>Inset at the edges of each tile's texture coordinates, so neighboring tiles don't bleed in.</summary>
    private float _tileInset;

    /// <summary>Null, because the tiles come from the material's own texture.</summary>
    public override Texture? MainTexture => null;

    /// <param name="gridInfo">Five values per cell: column, row, the tile's row and column, and opacity.</param>
    /// <param name="raw">Number of columns.</param>
    /// <param name="colum">Number of rows.</param>
    /// <param name="tRows">Rows of tiles in the texture.</param>
    /// <param name="tCols">Columns of tiles in the texture.</param>
    /// <param name="_offset">Inset at the edges of each tile, as a fraction of the texture.</param>
    public void UpdateMesh(int[]? gridInfo, int raw, int colum, int tRows, int tCols, float _offset)
    {
        if (gridInfo is not { Length: > 0 } || tCols <= 0 || tRows <= 0 || raw <= 0 || colum <= 0 || gridInfo.Length % span != 0)
        {
            GameLogger.Error("请检查数据是否为空，行列是否大于0");
            return;
        }

        (_columnCount, _rowCount, _tileInset) = (raw, colum, _offset);
        (_tileHeight, _tileWidth) = (1f / tRows, 1f / tCols);
        _cells.Clear();
        for (var i = 0; i < gridInfo.Length; i += span)
            _cells.Add(new GridInfo(gridInfo[i], gridInfo[i + 1], gridInfo[i + 2], gridInfo[i + 3], gridInfo[i + 4]));

        if (_cells.Count == raw * colum)
            MarkVerticesDirty();
        else
            GameLogger.Error("数据不等于行列乘积");
    }

    protected override void FillMesh(UIMeshBuilder mesh)
    {
        var rect = GetPixelAdjustedRect();
        var cellSize = rect.Size / new Vector2(_columnCount, _rowCount);
        foreach (var cell in _cells)
        {
            if (cell.x >= 0 && cell.x < _columnCount && cell.y >= 0 && cell.y < _rowCount)
                AddTile(mesh, cell, rect.Position + cellSize * new Vector2(cell.x, cell.y), cellSize);
        }
    }

    /// <summary>Adds a tile. Its texture coordinates are transposed: U increases upwards, V to the right.</summary>
    private void AddTile(UIMeshBuilder mesh, in GridInfo cell, Vector2 min, Vector2 size)
    {
        var uvMin = new Vector2(_tileWidth * (cell._c - 1), _tileHeight * (cell._r - 1)) + new Vector2(_tileInset);
        var uvMax = new Vector2(_tileWidth * cell._c, _tileHeight * cell._r) - new Vector2(_tileInset);
        var color = Color.White with { a = Math.Clamp(cell._a, 0, 1) };
        var first = mesh.VertexCount;
        mesh.AddVertex(new Vector3(min, 0), color, uvMin);
        mesh.AddVertex(new Vector3(min.X, min.Y + size.Y, 0), color, new Vector2(uvMax.X, uvMin.Y));
        mesh.AddVertex(new Vector3(min + size, 0), color, uvMax);
        mesh.AddVertex(new Vector3(min.X + size.X, min.Y, 0), color, new Vector2(uvMin.X, uvMax.Y));
        mesh.AddTriangle(first, first + 1, first + 2);
        mesh.AddTriangle(first + 2, first + 3, first);
    }
}

/// <summary>A cell of a <see cref="GridImage"/>.</summary>
/// <param name="x">Column, starting at 0.</param>
/// <param name="y">Row from the bottom, starting at 0.</param>
/// <param name="_r">Row of the tile in the texture, starting at 1.</param>
/// <param name="_c">Column of the tile in the texture, starting at 1.</param>
/// <param name="_a">Opacity, 0 or 1.</param>
public readonly record struct GridInfo(int x, int y, int _r, int _c, int _a);
