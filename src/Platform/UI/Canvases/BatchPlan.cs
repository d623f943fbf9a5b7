namespace Platform;

/// <summary>
/// Puts the elements of a canvas into as few batches as keep the picture right: an element may join an earlier batch of
/// the same look unless something that it covers was drawn in between.
/// </summary>
internal sealed class BatchPlan
{
    /// <summary>Elements are compared with those in the same squares of the window only.</summary>
    private const int SquarePixels = 64;

    private readonly Dictionary<(int Material, int Texture, int Clip), int> _looks = [];
    private readonly Dictionary<(int Level, int Look), int> _batchOf = [];
    private Batch[] _batches = [];
    private int _batchCount;
    private long[] _order = [];
    private Item[] _items = [];
    private int _itemCount;
    private ItemLink[] _links = [];
    private int _linkCount;
    private Square[] _squares = [];
    private int _columns;
    private int _rows;

    public void Begin(Vector2 window)
    {
        _looks.Clear();
        _batchOf.Clear();
        _batchCount = _itemCount = _linkCount = 0;
        _columns = Math.Clamp((int)window.X / SquarePixels + 1, 1, 256);
        _rows = Math.Clamp((int)window.Y / SquarePixels + 1, 1, 256);
        if (_squares.Length < _columns * _rows)
            _squares = new Square[_columns * _rows];
        Array.Fill(_squares, Square.Empty);
    }

    /// <summary>Adds the next element, back to front, and tells its batch.</summary>
    public int Add(in PixelBounds bounds, Material? material, Texture? texture, int clip, int indexCount)
    {
        var look = LookOf(material, texture, clip);
        var level = LevelOf(bounds, look);
        if (!_batchOf.TryGetValue((level, look), out var batch))
        {
            batch = Begin(new Batch { Level = level, Material = material, Texture = texture, Clip = clip });
            _batchOf.Add((level, look), batch);
        }

        _batches[batch].IndexCount += indexCount;
        return batch;
    }

    /// <summary>Adds triangles that are not drawn with the canvas; they have a batch of their own that is not listed.</summary>
    public int AddUnseen(int indexCount)
    {
        var batch = Begin(new Batch { IsUnseen = true });
        _batches[batch].IndexCount = indexCount;
        return batch;
    }

    /// <summary>Lists the batches back to front and gives each its run of the indices.</summary>
    public void Finish(List<CanvasBatch> result, Mesh mesh, List<CanvasClip> clips)
    {
        if (_order.Length < _batchCount)
            _order = new long[_batches.Length];

        // Those of one level stay in the order in which they began.
        for (var i = 0; i < _batchCount; i++)
            _order[i] = (long)_batches[i].Level << 32 | (uint)i;
        Array.Sort(_order, 0, _batchCount);

        result.Clear();
        var first = 0;
        foreach (var place in _order.AsSpan(0, _batchCount))
        {
            ref var batch = ref _batches[(int)place];
            batch.Next = first;
            first += batch.IndexCount;
            if (!batch.IsUnseen)
                result.Add(Show(batch, mesh, clips));
        }
    }

    /// <summary>Where an element of the batch puts its indices.</summary>
    public int Take(int batch, int indexCount)
    {
        var first = _batches[batch].Next;
        _batches[batch].Next += indexCount;
        return first;
    }

    private int Begin(in Batch batch)
    {
        if (_batchCount == _batches.Length)
            Array.Resize(ref _batches, Math.Max(16, _batchCount * 2));
        _batches[_batchCount] = batch;
        return _batchCount++;
    }

    private static CanvasBatch Show(in Batch batch, Mesh mesh, List<CanvasClip> clips) => new()
    {
        Mesh = mesh,
        FirstIndex = batch.Next,
        IndexCount = batch.IndexCount,
        Material = batch.Material,
        Texture = batch.Texture,
        Clip = batch.Clip < 0 ? null : clips[batch.Clip].Pixels,
        Mask = batch.Clip < 0 ? null : clips[batch.Clip].Mask,
    };

    private int LookOf(Material? material, Texture? texture, int clip)
    {
        var key = (material == null ? 0 : material.InstanceId, texture == null ? 0 : texture.InstanceId, clip);
        if (!_looks.TryGetValue(key, out var look))
            _looks.Add(key, look = _looks.Count);
        return look;
    }

    /// <summary>One above all that the element covers, or level with it where the look is the same.</summary>
    private int LevelOf(in PixelBounds bounds, int look)
    {
        var left = Math.Clamp((int)bounds.Min.X / SquarePixels, 0, _columns - 1);
        var right = Math.Clamp((int)bounds.Max.X / SquarePixels, 0, _columns - 1);
        var bottom = Math.Clamp((int)bounds.Min.Y / SquarePixels, 0, _rows - 1);
        var top = Math.Clamp((int)bounds.Max.Y / SquarePixels, 0, _rows - 1);

        var level = 0;
        for (var row = bottom; row <= top; row++)
        {
            for (var column = left; column <= right; column++)
                level = Math.Max(level, LevelIn(ref _squares[row * _columns + column], bounds, look, level));
        }

        if (_itemCount == _items.Length)
            Array.Resize(ref _items, Math.Max(64, _itemCount * 2));
        _items[_itemCount] = new Item { Bounds = bounds, Look = look, Level = level };
        for (var row = bottom; row <= top; row++)
        {
            for (var column = left; column <= right; column++)
                Link(ref _squares[row * _columns + column], look, level);
        }

        _itemCount++;
        return level;
    }

    /// <summary>The level that the elements of one square ask for, the latest first: they lie on top in a pile.</summary>
    private int LevelIn(ref Square square, in PixelBounds bounds, int look, int level)
    {
        // No element of the square can ask for more than this.
        var highest = square.Look == look ? square.Level : square.Level + 1;
        ref var link = ref square.First;
        while (link >= 0 && level < highest)
        {
            ref var other = ref _items[_links[link].Item];
            var above = other.Look == look ? other.Level : other.Level + 1;
            if (above > level && other.Bounds.Overlaps(bounds))
                level = above;

            // What will be covered altogether never matters again.
            if (bounds.Contains(other.Bounds))
                link = _links[link].Next;
            else
                link = ref _links[link].Next;
        }

        return level;
    }

    private void Link(ref Square square, int look, int level)
    {
        if (_linkCount == _links.Length)
            Array.Resize(ref _links, Math.Max(256, _linkCount * 2));
        _links[_linkCount] = new ItemLink { Item = _itemCount, Next = square.First };
        square.First = _linkCount++;
        if (level > square.Level)
            (square.Level, square.Look) = (level, look);
        else if (level == square.Level && look != square.Look)
            square.Look = Square.Several;
    }

    private struct Batch
    {
        public int Level;
        public Material? Material;
        public Texture? Texture;
        public int Clip;
        public bool IsUnseen;
        public int IndexCount;
        public int Next;
    }

    private struct Item
    {
        public PixelBounds Bounds;
        public int Look;
        public int Level;
    }

    private struct ItemLink
    {
        public int Item;
        public int Next;
    }

    /// <summary>A part of the window and the elements that reach into it.</summary>
    private struct Square
    {
        public const int Several = -1;

        public static readonly Square Empty = new() { First = -1, Level = -1, Look = Several };

        /// <summary>The link of the latest element, or -1.</summary>
        public int First;

        /// <summary>The highest level in the square, and the one look that has it.</summary>
        public int Level;
        public int Look;
    }
}
