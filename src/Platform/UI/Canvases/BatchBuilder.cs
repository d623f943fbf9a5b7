namespace Platform;

/// <summary>
/// Groups the elements of a canvas into as few batches as possible. An element joins an earlier batch with the same material, texture
/// and clip, unless it would end up behind something that it must cover.
/// </summary>
internal sealed class BatchBuilder
{
    /// <summary>Size of the grid cells in pixels. Elements are only compared with others in the same cells.</summary>
    private const int GridCellSize = 64;

    /// <summary>A key for each combination of material, texture and clip.</summary>
    private readonly Dictionary<(int Material, int Texture, int Clip), int> _stateKeys = [];

    private readonly Dictionary<(int Level, int Key), int> _batchIndices = [];
    private Batch[] _batches = [];
    private int _batchCount;
    private long[] _sortKeys = [];
    private Element[] _elements = [];
    private int _elementCount;
    private ElementLink[] _elementLinks = [];
    private int _linkCount;
    private GridCell[] _cells = [];
    private int _columnCount;
    private int _rowCount;

    public void Begin(Vector2 windowSize)
    {
        _stateKeys.Clear();
        _batchIndices.Clear();
        _batchCount = _elementCount = _linkCount = 0;
        _columnCount = Math.Clamp((int)windowSize.X / GridCellSize + 1, 1, 256);
        _rowCount = Math.Clamp((int)windowSize.Y / GridCellSize + 1, 1, 256);
        if (_cells.Length < _columnCount * _rowCount)
            _cells = new GridCell[_columnCount * _rowCount];
        Array.Fill(_cells, GridCell.Empty);
    }

    /// <summary>Adds an element and returns the index of its batch. Elements must be added back to front.</summary>
    /// <param name="bounds">In window pixels.</param>
    public int Add(in Bounds2D bounds, Material? material, Texture? texture, int clipIndex, int indexCount)
    {
        var key = GetOrAddStateKey(material, texture, clipIndex);
        var level = AssignLevel(bounds, key);
        if (!_batchIndices.TryGetValue((level, key), out var batch))
        {
            batch = Begin(new Batch { Level = level, Material = material, Texture = texture, ClipIndex = clipIndex });
            _batchIndices.Add((level, key), batch);
        }

        _batches[batch].IndexCount += indexCount;
        return batch;
    }

    /// <summary>
    /// Adds the shape of a mask. <see cref="BuildBatches"/> leaves it out, since it is only drawn into the mask's texture.
    /// </summary>
    public int AddMaskShape(int indexCount)
    {
        var batch = Begin(new Batch { IsMaskShape = true });
        _batches[batch].IndexCount = indexCount;
        return batch;
    }

    /// <summary>Lists the batches back to front and assigns each one a range of the index buffer.</summary>
    public void BuildBatches(List<CanvasBatch> result, Mesh mesh, List<CanvasClip> clips)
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
            batch.NextFreeIndex = first;
            first += batch.IndexCount;
            if (!batch.IsMaskShape)
                result.Add(CreateCanvasBatch(batch, mesh, clips));
        }
    }

    /// <summary>Reserves space in the batch's range of the index buffer. Returns the first index.</summary>
    public int ReserveIndices(int batchIndex, int indexCount)
    {
        var first = _batches[batchIndex].NextFreeIndex;
        _batches[batchIndex].NextFreeIndex += indexCount;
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
        FirstIndex = batch.NextFreeIndex,
        IndexCount = batch.IndexCount,
        Material = batch.Material,
        Texture = batch.Texture,
        ClipRect = batch.ClipIndex < 0 ? null : clips[batch.ClipIndex].VisibleArea,
        Mask = batch.ClipIndex < 0 ? null : clips[batch.ClipIndex].Mask,
    };

    private int GetOrAddStateKey(Material? material, Texture? texture, int clipIndex)
    {
        var state = (material == null ? 0 : material.InstanceId, texture == null ? 0 : texture.InstanceId, clipIndex);
        if (!_stateKeys.TryGetValue(state, out var key))
            _stateKeys.Add(state, key = _stateKeys.Count);
        return key;
    }

    /// <summary>
    /// Returns the draw level of an element: higher than that of any element it covers, or equal if both have the same state key.
    /// </summary>
    private int AssignLevel(in Bounds2D bounds, int stateKey)
    {
        var left = Math.Clamp((int)bounds.Min.X / GridCellSize, 0, _columnCount - 1);
        var right = Math.Clamp((int)bounds.Max.X / GridCellSize, 0, _columnCount - 1);
        var bottom = Math.Clamp((int)bounds.Min.Y / GridCellSize, 0, _rowCount - 1);
        var top = Math.Clamp((int)bounds.Max.Y / GridCellSize, 0, _rowCount - 1);

        var level = 0;
        for (var row = bottom; row <= top; row++)
        {
            for (var column = left; column <= right; column++)
                level = Math.Max(level, FindLevelInCell(ref _cells[row * _columnCount + column], bounds, stateKey, level));
        }

        if (_elementCount == _elements.Length)
            Array.Resize(ref _elements, Math.Max(64, _elementCount * 2));
        _elements[_elementCount] = new Element { Bounds = bounds, Key = stateKey, Level = level };
        for (var row = bottom; row <= top; row++)
        {
            for (var column = left; column <= right; column++)
                AddToCell(ref _cells[row * _columnCount + column], stateKey, level);
        }

        _elementCount++;
        return level;
    }

    /// <summary>
    /// Returns the lowest level at which an element can be drawn, given the others in one cell. Checks the latest first, since they are
    /// usually on top.
    /// </summary>
    private int FindLevelInCell(ref GridCell cell, in Bounds2D bounds, int stateKey, int level)
    {
        // The highest level that any element of the cell can require.
        var highest = cell.Key == stateKey ? cell.Level : cell.Level + 1;
        ref var link = ref cell.FirstLinkIndex;
        while (link >= 0 && level < highest)
        {
            ref var other = ref _elements[_elementLinks[link].ElementIndex];
            var required = other.Key == stateKey ? other.Level : other.Level + 1;
            if (required > level && other.Bounds.Overlaps(bounds))
                level = required;

            // An element that is completely covered can be removed, since whatever overlaps it also overlaps the covering element.
            if (bounds.Contains(other.Bounds))
                link = _elementLinks[link].NextLinkIndex;
            else
                link = ref _elementLinks[link].NextLinkIndex;
        }

        return level;
    }

    private void AddToCell(ref GridCell cell, int stateKey, int level)
    {
        if (_linkCount == _elementLinks.Length)
            Array.Resize(ref _elementLinks, Math.Max(256, _linkCount * 2));
        _elementLinks[_linkCount] = new ElementLink { ElementIndex = _elementCount, NextLinkIndex = cell.FirstLinkIndex };
        cell.FirstLinkIndex = _linkCount++;
        if (level > cell.Level)
            (cell.Level, cell.Key) = (level, stateKey);
        else if (level == cell.Level && stateKey != cell.Key)
            cell.Key = GridCell.MixedKeys;
    }

    private struct Batch
    {
        public int Level;
        public Material? Material;
        public Texture? Texture;
        public int ClipIndex;
        public bool IsMaskShape;
        public int IndexCount;
        public int NextFreeIndex;
    }

    private struct Element
    {
        public Bounds2D Bounds;
        public int Key;
        public int Level;
    }

    private struct ElementLink
    {
        public int ElementIndex;
        public int NextLinkIndex;
    }

    /// <summary>A grid cell of the window, with the elements that overlap it.</summary>
    private struct GridCell
    {
        public const int MixedKeys = -1;

        public static readonly GridCell Empty = new() { FirstLinkIndex = -1, Level = -1, Key = MixedKeys };

        /// <summary>Index of the first link in the cell's list of elements, latest first; -1 if the cell is empty.</summary>
        public int FirstLinkIndex;

        /// <summary>All elements on this level share <see cref="Key"/>, unless it is <see cref="MixedKeys"/>.</summary>
        public int Level;
        public int Key;
    }
}
