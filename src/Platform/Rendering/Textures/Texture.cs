namespace Platform;

/// <summary>An image that shaders read.</summary>
public abstract class Texture : Asset
{
    private (int First, int End) _changedRows = (int.MaxValue, 0);

    public int Width { get; protected set; }

    public int Height { get; protected set; }

    public TextureFilter Filter { get; set; } = TextureFilter.Bilinear;

    public TextureWrap Wrap { get; set; } = TextureWrap.Clamp;

    /// <summary>Whether to generate mipmaps. They keep distant surfaces from flickering.</summary>
    public bool HasMipmaps { get; set; }

    /// <summary>Incremented by each applied change so that the GPU copy is updated.</summary>
    internal int Version { get; private set; }

    internal IDisposable? GpuCopy { get; set; }

    /// <summary>Returns the changed rows and marks them as unchanged.</summary>
    internal (int First, int End) TakeChangedRows()
    {
        var rows = (Math.Max(_changedRows.First, 0), Math.Min(_changedRows.End, Height));
        _changedRows = (int.MaxValue, 0);
        return rows;
    }

    private protected void MarkChanged(int firstRow, int rowCount)
    {
        _changedRows = (Math.Min(firstRow, _changedRows.First), Math.Max(firstRow + rowCount, _changedRows.End));
        Version++;
    }

    protected override void OnDestroyed()
    {
        GpuCopy?.Dispose();
        GpuCopy = null;
    }
}
