namespace Platform;

/// <summary>Draws the batches of canvases, after updating the textures of their masks.</summary>
internal sealed class CanvasDrawer(RenderSystem graphics)
{
    /// <summary>
    /// Mask textures are sized in multiples of this so that a mask can keep its texture while it moves or changes slightly.
    /// </summary>
    private const int MaskTextureSizeStep = 64;

    private static readonly int s_mainTextureId = Shader.PropertyId("_MainTex");

    private readonly PropertyBlock _propertyBlock = new();
    private readonly Material _defaultMaterial = new(Shader.Find("UI/Default"));

    /// <param name="canvasSize">Size in pixels for which the batches were laid out. They are stretched to the target's size.</param>
    public void Draw(IReadOnlyList<CanvasBatch> batches, Vector2 canvasSize, RenderTexture target, bool useMultisampling)
    {
        if (batches.Count == 0)
            return;

        for (var i = 0; i < batches.Count; i++)
        {
            if (batches[i].Mask is { } mask)
                Draw(mask);
        }

        graphics.Device.SetTarget(target, useMultisampling);
        graphics.Set2DView(canvasSize.X, canvasSize.Y, target);
        var scale = new Vector2(target.Width, target.Height) / canvasSize;
        for (var i = 0; i < batches.Count; i++)
            Draw(batches[i], scale, Vector2.Zero);
    }

    /// <param name="scale">Target pixels per canvas pixel.</param>
    /// <param name="origin">Canvas pixel in the lower left corner of the target.</param>
    private void Draw(in CanvasBatch batch, Vector2 scale, Vector2 origin)
    {
        var material = batch.Material == null ? _defaultMaterial : batch.Material;
        _propertyBlock.Clear();
        if (batch.Texture != null)
            _propertyBlock.SetTexture(s_mainTextureId, batch.Texture);

        foreach (var pass in material.EffectiveShader.Passes)
        {
            graphics.Device.Draw(new DrawCall
            {
                Mesh = batch.Mesh,
                FirstIndex = batch.FirstIndex,
                IndexCount = batch.IndexCount,
                Pass = pass,
                PropertyOverrides = _propertyBlock,
                MaterialProperties = material.Properties,
                WorldMatrix = Matrix4x4.CreateTranslation(-origin.X, -origin.Y, 0),
                Is2D = true,
                ClipRect = batch.ClipRect is { } clip
                    ? new Rect(clip.x * scale.X, clip.y * scale.Y, clip.width * scale.X, clip.height * scale.Y)
                    : null,
                Mask = batch.Mask?.Texture,
                MaskScaleOffset = batch.Mask == null ? default : GetMaskUvTransform(batch.Mask, scale, origin),
            });
        }
    }

    /// <summary>Draws the shape of a mask into its texture if the shape has changed. Outer masks are drawn first.</summary>
    private void Draw(CanvasMask mask)
    {
        if (!mask.IsTextureStale)
            return;

        mask.IsTextureStale = false;
        if (mask.OuterMask != null)
            Draw(mask.OuterMask);

        var texture = GetOrRentTexture(mask);
        graphics.Device.SetTarget(texture, useDepthBuffer: false);
        graphics.Device.Clear(Color.Clear);
        graphics.Set2DView(texture.Width, texture.Height, texture);
        if (mask.Shape.IndexCount > 0)
            Draw(mask.Shape, Vector2.One, mask.VisibleArea.Position);
    }

    private RenderTexture GetOrRentTexture(CanvasMask mask)
    {
        var width = ((int)mask.VisibleArea.width / MaskTextureSizeStep + 1) * MaskTextureSizeStep;
        var height = ((int)mask.VisibleArea.height / MaskTextureSizeStep + 1) * MaskTextureSizeStep;
        if (mask.Texture != null && mask.Texture.Width == width && mask.Texture.Height == height)
            return mask.Texture;

        mask.Dispose();
        return mask.Texture = graphics.TexturePool.Rent(width, height, 1);
    }

    /// <summary>Returns the scale (x, y) and offset (z, w) that convert target pixels to texture coordinates of a mask.</summary>
    /// <param name="scale">Target pixels per canvas pixel.</param>
    /// <param name="origin">Canvas pixel in the lower left corner of the target.</param>
    private static Vector4 GetMaskUvTransform(CanvasMask mask, Vector2 scale, Vector2 origin)
    {
        var size = new Vector2(mask.Texture!.Width, mask.Texture.Height);
        var offset = (origin - mask.VisibleArea.Position) / size;
        return new Vector4(1 / (size.X * scale.X), 1 / (size.Y * scale.Y), offset.X, offset.Y);
    }
}
