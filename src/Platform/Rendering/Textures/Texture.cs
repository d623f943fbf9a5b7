namespace Platform;

/// <summary>A picture that shaders read.</summary>
public abstract class Texture : Asset
{
    private (int First, int End) _changedRows = (int.MaxValue, 0);

    public int Width { get; protected set; }

    public int Height { get; protected set; }

    public TextureFilter Filter { get; set; } = TextureFilter.Bilinear;

    public TextureWrap Wrap { get; set; } = TextureWrap.Clamp;

    /// <summary>Whether smaller copies are kept, so that far surfaces don't shimmer.</summary>
    public bool HasMipmaps { get; set; }

    /// <summary>Counts the shown changes, for those that keep a copy on the graphics card.</summary>
    internal int Version { get; private set; }

    /// <summary>The device's own copy.</summary>
    internal IDisposable? OnCard { get; set; }

    /// <summary>The rows to take over, after which none counts as changed.</summary>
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
        OnCard?.Dispose();
        OnCard = null;
    }
}
