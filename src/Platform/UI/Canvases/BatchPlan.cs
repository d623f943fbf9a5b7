namespace Platform;

/// <summary>
/// Groups the elements of a canvas into as few batches as possible. An element joins an earlier batch with the same material, texture
/// and clip, unless it would end up behind something that it must cover.
/// </summary>
internal sealed class BatchPlan
{
    /// <summary>Size of the grid cells in pixels. Elements are only compared with others in the same cells.</summary>
    private const int CellSize = 64;

    /// <summary>A key for each combination of material, texture and clip.</summary>
    private readonly Dictionary<(int Material, int Texture, int Clip), int> _keys = [];

    private readonly Dictionary<(int Level, int Key), int> _batchIndices = [];
    private Batch[] _batches = [];
    private int _batchCount;
    private long[] _sortKeys = [];
    private Item[] _items = [];
    private int _itemCount;
    private ItemLink[] _links = [];
    private int _linkCount;
    private Cell[] _cells = [];
    private int _columns;
    private int _rows;

    public void Begin(Vector2 windowSize)
    {
        _keys.Clear();
        _batchIndices.Clear();
        _batchCount = _itemCount = _linkCount = 0;
        _columns = Math.Clamp((int)windowSize.X / CellSize + 1, 1, 256);
        _rows = Math.Clamp((int)windowSize.Y / CellSize + 1, 1, 256);
        if (_cells.Length < _columns * _rows)
            _cells = new Cell[_columns * _rows];
        Array.Fill(_cells, Cell.Empty);
    }

    /// <summary>Adds the next element, back to front. Returns the index of its batch.</summary>
    public int Add(in PixelBounds bounds, Material? material, Texture? texture, int clip, int indexCount)
    {
        var key = GetStateKey(material, texture, clip);
        var level = AssignLevel(bounds, key);
        if (!_batchIndices.TryGetValue((level, key), out var batch))
        {
            batch = Begin(new Batch { Level = level, Material = material, Texture = texture, Clip = clip });
            _batchIndices.Add((level, key), batch);
        }

        _batches[batch].IndexCount += indexCount;
        return batch;
    }

    /// <summary>Adds the shape of a mask, which isn't drawn with the canvas. Its batch isn't listed by <see cref="Finish"/>.</summary>
    public int AddInvisible(int indexCount)
    {
        var batch = Begin(new Batch { IsInvisible = true });
        _batches[batch].IndexCount = indexCount;
        return batch;
    }

    /// <summary>Lists the batches back to front and assigns each one a range of the index buffer.</summary>
    public void Finish(List<CanvasBatch> result, Mesh mesh, List<CanvasClip> clips)
    {
        if (_sortKeys.Length < _batchCount)
            _sortKeys = new long[_batches.Length];

        // Batches of the same level stay in the order in which they were created.
        for (var i = 0; i < _batchCount; i++)
            _sortKeys[i] = (long)_batches[i].Level << 32 | (uint)i;
        Array.Sort(_sortKeys, 0, _batchCount);

        result.Clear();
        var first = 0;
        foreach (var sortKey in _sortKeys.AsSpan(0, _batchCount))
        {
            ref var batch = ref _batches[(int)sortKey];
            batch.NextIndex = first;
            first += batch.IndexCount;
            if (!batch.IsInvisible)
                result.Add(CreateCanvasBatch(batch, mesh, clips));
        }
    }

    /// <summary>Reserves space in the batch's range of the index buffer. Returns the first index.</summary>
    public int ReserveIndices(int batch, int indexCount)
    {
        var first = _batches[batch].NextIndex;
        _batches[batch].NextIndex += indexCount;
        return first;
    }

    private int Begin(in Batch batch)
    {
        if (_batchCount == _batches.Length)
            Array.Resize(ref _batches, Math.Max(16, _batchCount * 2));
        _batches[_batchCount] = batch;
        return _batchCount++;
    }

    private static CanvasBatch CreateCanvasBatch(in Batch batch, Mesh mesh, List<CanvasClip> clips) => new()
    {
        Mesh = mesh,
        FirstIndex = batch.NextIndex,
        IndexCount = batch.IndexCount,
        Material = batch.Material,
        Texture = batch.Texture,
        Clip = batch.Clip < 0 ? null : clips[batch.Clip].PixelArea,
        Mask = batch.Clip < 0 ? null : clips[batch.Clip].Mask,
    };

    private int GetStateKey(Material? material, Texture? texture, int clip)
    {
        var state = (material == null ? 0 : material.InstanceId, texture == null ? 0 : texture.InstanceId, clip);
        if (!_keys.TryGetValue(state, out var key))
            _keys.Add(state, key = _keys.Count);
        return key;
    }

    /// <summary>
    /// Returns the level of an element. It is higher than those of the elements that it covers, except that equal keys can share a level.
    /// </summary>
    private int AssignLevel(in PixelBounds bounds, int key)
    {
        var left = Math.Clamp((int)bounds.Min.X / CellSize, 0, _columns - 1);
        var right = Math.Clamp((int)bounds.Max.X / CellSize, 0, _columns - 1);
        var bottom = Math.Clamp((int)bounds.Min.Y / CellSize, 0, _rows - 1);
        var top = Math.Clamp((int)bounds.Max.Y / CellSize, 0, _rows - 1);

        var level = 0;
        for (var row = bottom; row <= top; row++)
        {
            for (var column = left; column <= right; column++)
                level = Math.Max(level, FindLevelInCell(ref _cells[row * _columns + column], bounds, key, level));
        }

        if (_itemCount == _items.Length)
            Array.Resize(ref _items, Math.Max(64, _itemCount * 2));
        _items[_itemCount] = new Item { Bounds = bounds, Key = key, Level = level };
        for (var row = bottom; row <= top; row++)
        {
            for (var column = left; column <= right; column++)
                AddToCell(ref _cells[row * _columns + column], key, level);
        }

        _itemCount++;
        return level;
    }

    /// <summary>Returns the level required by the elements of one cell. Starts with the latest, since they are usually on top.</summary>
    private int FindLevelInCell(ref Cell cell, in PixelBounds bounds, int key, int level)
    {
        // The highest level that any element of the cell can require.
        var highest = cell.Key == key ? cell.Level : cell.Level + 1;
        ref var link = ref cell.First;
        while (link >= 0 && level < highest)
        {
            ref var other = ref _items[_links[link].Item];
            var required = other.Key == key ? other.Level : other.Level + 1;
            if (required > level && other.Bounds.Overlaps(bounds))
                level = required;

            // A completely covered element is removed from the list, since it can't matter anymore.
            if (bounds.Contains(other.Bounds))
                link = _links[link].Next;
            else
                link = ref _links[link].Next;
        }

        return level;
    }

    private void AddToCell(ref Cell cell, int key, int level)
    {
        if (_linkCount == _links.Length)
            Array.Resize(ref _links, Math.Max(256, _linkCount * 2));
        _links[_linkCount] = new ItemLink { Item = _itemCount, Next = cell.First };
        cell.First = _linkCount++;
        if (level > cell.Level)
            (cell.Level, cell.Key) = (level, key);
        else if (level == cell.Level && key != cell.Key)
            cell.Key = Cell.MixedKeys;
    }

    private struct Batch
    {
        public int Level;
        public Material? Material;
        public Texture? Texture;
        public int Clip;
        public bool IsInvisible;
        public int IndexCount;
        public int NextIndex;
    }

    private struct Item
    {
        public PixelBounds Bounds;
        public int Key;
        public int Level;
    }

    private struct ItemLink
    {
        public int Item;
        public int Next;
    }

    /// <summary>A grid cell of the window, with the elements that overlap it.</summary>
    private struct Cell
    {
        public const int MixedKeys = -1;

        public static readonly Cell Empty = new() { First = -1, Level = -1, Key = MixedKeys };

        /// <summary>Index of the latest element's link, or -1.</summary>
        public int First;

        /// <summary>
        /// The highest level in the cell. <see cref="Key"/> is the common key of the elements on that level, if they have one.
        /// </summary>
        public int Level;
        public int Key;
    }
}

/// <summary>Bounding box of an element in window pixels.</summary>
internal readonly record struct PixelBounds(Vector2 Min, Vector2 Max)
{
    public bool Overlaps(in PixelBounds other) =>
        Max.X > other.Min.X && Min.X < other.Max.X && Max.Y > other.Min.Y && Min.Y < other.Max.Y;

    public bool Contains(in PixelBounds other) =>
        Min.X <= other.Min.X && Min.Y <= other.Min.Y && Max.X >= other.Max.X && Max.Y >= other.Max.Y;
}
