namespace Platform;

/// <summary>A picture that shaders read.</summary>
public abstract class Texture : Asset
{
    public int Width { get; protected set; }

    public int Height { get; protected set; }

    public TextureFilter Filter { get; set; } = TextureFilter.Bilinear;

    public TextureWrap Wrap { get; set; } = TextureWrap.Clamp;

    /// <summary>Whether smaller copies are kept, so that far surfaces don't shimmer.</summary>
    public bool HasMipmaps { get; set; }

    /// <summary>The device's own copy.</summary>
    internal IDisposable? OnCard { get; set; }

    protected override void OnDestroyed()
    {
        OnCard?.Dispose();
        OnCard = null;
    }
}
