namespace Platform;

internal sealed partial class CanvasDrawer
{
    /// <summary>
    /// Mask textures are sized in multiples of this, so that a mask can keep its texture while it moves or changes slightly.
    /// </summary>
    private const int MaskStep = 64;

    /// <summary>Draws the shape of a mask into its texture if the shape has changed. Outer masks are drawn first.</summary>
    private void Draw(CanvasMask mask)
    {
        if (!mask.IsStale)
            return;

        mask.IsStale = false;
        if (mask.Outer != null)
            Draw(mask.Outer);

        var texture = GetTexture(mask);
        graphics.Device.SetTarget(texture, isFlat: true);
        graphics.Device.Clear(Color.Clear);
        graphics.SetFlatView(texture.Width, texture.Height, texture);
        if (mask.Shape.IndexCount > 0)
            Draw(mask.Shape, Vector2.One, mask.Area.Position);
    }

    private RenderTexture GetTexture(CanvasMask mask)
    {
        var width = ((int)mask.Area.width / MaskStep + 1) * MaskStep;
        var height = ((int)mask.Area.height / MaskStep + 1) * MaskStep;
        if (mask.Picture != null && mask.Picture.Width == width && mask.Picture.Height == height)
            return mask.Picture;

        mask.Dispose();
        return mask.Picture = graphics.Pool.Take(width, height, 1);
    }

    /// <summary>Returns the scale (x, y) and offset (z, w) that convert target pixels to texture coordinates of a mask.</summary>
    /// <param name="scale">Target pixels per canvas pixel.</param>
    /// <param name="origin">Canvas pixel in the lower left corner of the target.</param>
    private static Vector4 GetScaleOffset(CanvasMask mask, Vector2 scale, Vector2 origin)
    {
        var size = new Vector2(mask.Picture!.Width, mask.Picture.Height);
        var offset = (origin - mask.Area.Position) / size;
        return new Vector4(1 / (size.X * scale.X), 1 / (size.Y * scale.Y), offset.X, offset.Y);
    }
}
