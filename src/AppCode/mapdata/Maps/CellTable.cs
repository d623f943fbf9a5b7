using System.Collections;

namespace GameEngine.SceneNS;

/// <summary>
/// Values of single cells by RC index: quicker and far smaller than a dictionary when neighbours have values too. Memory is
/// taken by tiles of 64 by 64 cells. Indices that no cell can have are ignored.
/// </summary>
public sealed class CellTable<T> : IEnumerable<KeyValuePair<int, T>> where T : unmanaged
{
    private const int Bits = 6;
    private const int Side = 1 << Bits;
    private const int TilesPerRow = (GridSceneDefine.RENDER_ID_TRANS + Side - 1) / Side;

    private readonly T[]?[] _tiles = new T[]?[TilesPerRow * TilesPerRow];

    /// <summary>For each tile and each of its rows a bit for every cell that has a value.</summary>
    private readonly ulong[]?[] _held = new ulong[]?[TilesPerRow * TilesPerRow];

    public int Count { get; private set; }

    public T this[int rc_index]
    {
        get => TryGetValue(rc_index, out var value) ? value : throw new KeyNotFoundException($"Cell {rc_index} has no value.");
        set
        {
            var (row, col) = Math.DivRem(rc_index, GridSceneDefine.RENDER_ID_TRANS);
            if (!IsCell(row, col))
                return;

            var tile = TileOf(row, col);
            ref var held = ref (_held[tile] ??= new ulong[Side])[row % Side];
            var bit = 1ul << col;
            if ((held & bit) == 0)
                Count++;
            held |= bit;
            (_tiles[tile] ??= new T[Side * Side])[PlaceOf(row, col)] = value;
        }
    }

    public bool TryGetValue(int rc_index, out T value)
    {
        var (row, col) = Math.DivRem(rc_index, GridSceneDefine.RENDER_ID_TRANS);
        return TryGetValue(row, col, out value);
    }

    /// <summary>False for cells outside every map, too.</summary>
    public bool TryGetValue(int row, int col, out T value)
    {
        if (IsCell(row, col) && _held[TileOf(row, col)] is { } held && (held[row % Side] & 1ul << col) != 0)
        {
            value = _tiles[TileOf(row, col)]![PlaceOf(row, col)];
            return true;
        }

        value = default;
        return false;
    }

    /// <summary>Takes all values away and keeps the memory.</summary>
    public void Clear()
    {
        foreach (var held in _held)
            held.AsSpan().Clear();
        Count = 0;
    }

    /// <summary>Tile by tile, and row by row in each.</summary>
    public IEnumerator<KeyValuePair<int, T>> GetEnumerator()
    {
        for (var i = 0; i < _tiles.Length; i++)
        {
            if (_tiles[i] is not { } tile)
                continue;

            for (var place = 0; place < tile.Length; place++)
            {
                if ((_held[i]![place / Side] & 1ul << place) == 0)
                    continue;

                var index = GridSceneDefine.GetDataIDByRC(i / TilesPerRow * Side + place / Side, i % TilesPerRow * Side + place % Side);
                yield return new KeyValuePair<int, T>(index, tile[place]);
            }
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private static bool IsCell(int row, int col) =>
        (uint)row < GridSceneDefine.RENDER_ID_TRANS && (uint)col < GridSceneDefine.RENDER_ID_TRANS;

    private static int TileOf(int row, int col) => (row >> Bits) * TilesPerRow + (col >> Bits);

    private static int PlaceOf(int row, int col) => (row % Side << Bits) + col % Side;
}
