namespace Platform;

/// <summary>Unused render textures, kept for reuse.</summary>
internal sealed class RenderTexturePool(GameClock clock) : IDisposable
{
    /// <summary>Number of frames until an unused texture is deleted.</summary>
    private const int MaxIdleFrames = 120;

    private readonly List<RenderTexture> _idleTextures = [];

    public RenderTexture Rent(int width, int height, int samples)
    {
        for (var i = _idleTextures.Count - 1; i >= 0; i--)
        {
            var texture = _idleTextures[i];
            if (texture.Width != width || texture.Height != height || texture.Samples != samples)
                continue;

            _idleTextures.RemoveAt(i);
            (texture.Filter, texture.Wrap) = (TextureFilter.Bilinear, TextureWrap.Clamp);
            return texture;
        }

        return new RenderTexture(width, height, samples);
    }

    public void Return(RenderTexture texture)
    {
        if (texture.IsDestroyed || _idleTextures.Contains(texture))
            return;

        texture.IdleSinceFrame = clock.FrameCount;
        _idleTextures.Add(texture);
    }

    /// <summary>Deletes textures that haven't been used for a while.</summary>
    public void Trim()
    {
        for (var i = _idleTextures.Count - 1; i >= 0; i--)
        {
            if (clock.FrameCount - _idleTextures[i].IdleSinceFrame < MaxIdleFrames)
                continue;

            _idleTextures[i].DestroyNow();
            _idleTextures.RemoveAt(i);
        }
    }

    public void Dispose()
    {
        foreach (var texture in _idleTextures)
            texture.DestroyNow();
        _idleTextures.Clear();
    }
}
