namespace Platform;

internal sealed partial class CanvasDrawer
{
    /// <summary>Pictures of masks come in steps of this size, so that a moving mask finds its last one again.</summary>
    private const int MaskStep = 64;

    /// <summary>Draws a mask's shape into its picture, when it has changed, and those of the masks around it.</summary>
    private void Draw(CanvasMask mask)
    {
        if (!mask.IsStale)
            return;

        mask.IsStale = false;
        if (mask.Outer != null)
            Draw(mask.Outer);

        var picture = TakePicture(mask);
        graphics.Device.SetTarget(picture, isFlat: true);
        graphics.Device.Clear(Color.Clear);
        graphics.SetFlatView(picture.Width, picture.Height, picture);
        if (mask.Shape.IndexCount > 0)
            Draw(mask.Shape, Vector2.One, mask.Area.Position);
    }

    private RenderTexture TakePicture(CanvasMask mask)
    {
        var width = ((int)mask.Area.width / MaskStep + 1) * MaskStep;
        var height = ((int)mask.Area.height / MaskStep + 1) * MaskStep;
        if (mask.Picture != null && mask.Picture.Width == width && mask.Picture.Height == height)
            return mask.Picture;

        mask.Dispose();
        return mask.Picture = graphics.Pool.Take(width, height, 1);
    }

    /// <summary>From the target's pixels to a mask's picture: × scale + offset.</summary>
    /// <param name="scale">Pixels of the target for one of the canvas.</param>
    /// <param name="origin">The canvas's pixel in the target's lower left corner.</param>
    private static Vector4 PlaceOf(CanvasMask mask, Vector2 scale, Vector2 origin)
    {
        var size = new Vector2(mask.Picture!.Width, mask.Picture.Height);
        var offset = (origin - mask.Area.Position) / size;
        return new Vector4(1 / (size.X * scale.X), 1 / (size.Y * scale.Y), offset.X, offset.Y);
    }
}
