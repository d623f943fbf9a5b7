namespace Platform;

public sealed partial class RenderSystem
{
    private readonly PropertyBlock _screenBlock = new();
    private readonly Material _screenMaterial = new(Shader.Find("UI/Default"));
    private readonly List<CanvasBatch> _cameraBatches = [];

    /// <summary>The screens' triangles, in order.</summary>
    internal Func<IReadOnlyList<CanvasBatch>>? ScreenBatches { get; set; }

    /// <summary>Adds the triangles of the screens that a camera with a texture of its own shows.</summary>
    internal Action<Camera, List<CanvasBatch>>? CameraBatches { get; set; }

    private void DrawScreens()
    {
        if (ScreenBatches?.Invoke() is { Count: > 0 } batches)
            Draw(batches, new Vector2(Screen.Width, Screen.Height), Screen, smoothed: false);
    }

    private void DrawScreens(Camera camera, RenderTexture target)
    {
        if (CameraBatches == null)
            return;

        _cameraBatches.Clear();
        CameraBatches(camera, _cameraBatches);
        if (_cameraBatches.Count > 0)
            Draw(_cameraBatches, camera.PictureSize, target, smoothed: true);
    }

    /// <param name="size">The pixels that the triangles were laid out for.</param>
    private void Draw(IReadOnlyList<CanvasBatch> batches, Vector2 size, RenderTexture target, bool smoothed)
    {
        for (var i = 0; i < batches.Count; i++)
        {
            if (batches[i].Mask is { } mask)
                Draw(mask);
        }

        Device.SetTarget(target, smoothed);
        Device.SetView(GetFlatView(size.X, size.Y, target));
        var scale = new Vector2(target.Width, target.Height) / size;
        for (var i = 0; i < batches.Count; i++)
            Draw(batches[i], scale, Vector2.Zero);
    }

    /// <param name="scale">Pixels of the target for one of the canvas.</param>
    /// <param name="origin">The canvas's pixel in the target's lower left corner.</param>
    private void Draw(in CanvasBatch batch, Vector2 scale, Vector2 origin)
    {
        var material = batch.Material == null ? _screenMaterial : batch.Material;
        _screenBlock.Clear();
        if (batch.Texture != null)
            _screenBlock.SetTexture(s_mainTexture, batch.Texture);

        foreach (var pass in material.DrawnShader.Passes)
        {
            Device.Draw(new DrawCall
            {
                Mesh = batch.Mesh,
                FirstIndex = batch.FirstIndex,
                IndexCount = batch.IndexCount,
                Pass = pass,
                Block = _screenBlock,
                Material = material.Properties,
                World = Matrix4x4.CreateTranslation(-origin.X, -origin.Y, 0),
                IsFlat = true,
                Clip = batch.Clip is { } clip
                    ? new Rect(clip.x * scale.X, clip.y * scale.Y, clip.width * scale.X, clip.height * scale.Y)
                    : null,
                Mask = batch.Mask?.Picture,
                MaskPlace = batch.Mask == null ? default : PlaceOf(batch.Mask, scale, origin),
            });
        }
    }
}
