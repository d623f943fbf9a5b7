using System.Collections;

namespace GameEngine.SceneNS;

/// <summary>
/// A sparse grid of values by RC index. If most cells with a value are near each other, it is faster and much smaller than a
/// dictionary. Memory is allocated in tiles of 64 by 64 cells. Invalid indices are ignored.
/// </summary>
public sealed class SparseGrid<T> : IEnumerable<KeyValuePair<int, T>> where T : unmanaged
{
    private const int TileSizeBits = 6;
    private const int TileSize = 1 << TileSizeBits;
    private const int TilesPerRow = (GridSceneDefine.RENDER_ID_TRANS + TileSize - 1) / TileSize;

    private readonly T[]?[] _tiles = new T[]?[TilesPerRow * TilesPerRow];

    /// <summary>A bit for each cell that has a value, by tile and row.</summary>
    private readonly ulong[]?[] _occupancyMasks = new ulong[]?[TilesPerRow * TilesPerRow];

    public int Count { get; private set; }

    public T this[int rc_index]
    {
        get => TryGetValue(rc_index, out var value) ? value : throw new KeyNotFoundException($"Cell {rc_index} has no value.");
        set
        {
            var (row, col) = Math.DivRem(rc_index, GridSceneDefine.RENDER_ID_TRANS);
            if (!IsValidCell(row, col))
                return;

            var tile = GetTileIndex(row, col);
            ref var bits = ref (_occupancyMasks[tile] ??= new ulong[TileSize])[row % TileSize];
            var bit = 1ul << col;
            if ((bits & bit) == 0)
                Count++;
            bits |= bit;
            (_tiles[tile] ??= new T[TileSize * TileSize])[GetOffsetInTile(row, col)] = value;
        }
    }

    public bool TryGetValue(int rc_index, out T value)
    {
        var (row, col) = Math.DivRem(rc_index, GridSceneDefine.RENDER_ID_TRANS);
        return TryGetValue(row, col, out value);
    }

    /// <summary>Also returns false for cells outside the largest possible map.</summary>
    public bool TryGetValue(int row, int col, out T value)
    {
        if (IsValidCell(row, col) && _occupancyMasks[GetTileIndex(row, col)] is { } bits && (bits[row % TileSize] & 1ul << col) != 0)
        {
            value = _tiles[GetTileIndex(row, col)]![GetOffsetInTile(row, col)];
            return true;
        }

        value = default;
        return false;
    }

    /// <summary>Removes all values, but keeps the memory.</summary>
    public void Clear()
    {
        foreach (var bits in _occupancyMasks)
            bits.AsSpan().Clear();
        Count = 0;
    }

    /// <summary>Enumerates the values tile by tile, and row by row within each tile.</summary>
    public IEnumerator<KeyValuePair<int, T>> GetEnumerator()
    {
        for (var i = 0; i < _tiles.Length; i++)
        {
            if (_tiles[i] is not { } tile)
                continue;

            for (var offset = 0; offset < tile.Length; offset++)
            {
                if ((_occupancyMasks[i]![offset / TileSize] & 1ul << offset) == 0)
                    continue;

                var index = GridSceneDefine.GetDataIDByRC(i / TilesPerRow * TileSize + offset / TileSize, i % TilesPerRow * TileSize + offset % TileSize);
                yield return new KeyValuePair<int, T>(index, tile[offset]);
            }
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private static bool IsValidCell(int row, int col) =>
        (uint)row < GridSceneDefine.RENDER_ID_TRANS && (uint)col < GridSceneDefine.RENDER_ID_TRANS;

    private static int GetTileIndex(int row, int col) => (row >> TileSizeBits) * TilesPerRow + (col >> TileSizeBits);

    private static int GetOffsetInTile(int row, int col) => (row % TileSize << TileSizeBits) + col % TileSize;
}
