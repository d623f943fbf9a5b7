/// <summary>Limits pointer hits on an image to the visible parts of its sprite. Doesn't work for sprites in an atlas.</summary>
public sealed class ImageRaycastFilter : Component, IHitFilter
{
    /// <summary>Whether to accept hits only where the sprite is fully transparent.</summary>
    public bool reversed;

    private Image? _image;

    public bool AcceptsHit(Vector2 screenPoint, Camera? camera)
    {
        if (!IsActiveAndEnabled || _image == null || _image.OverrideSprite is not Sprite sprite || sprite == null)
            return true;

        ScreenSpace.TryGetLocalPoint(_image.UIRect, screenPoint, camera, out var point);
        var uv = (point - _image.UIRect.Rect.Position) / _image.UIRect.Rect.Size;
        try
        {
            return sprite.Texture.GetPixelBilinear(uv.X, uv.Y).a != 0 != reversed;
        }
        catch (Exception exception) when (exception is IndexOutOfRangeException or InvalidOperationException)
        {
            GameConsole.LogException(exception);
            return true;
        }
    }

    protected override void OnEnabled()
    {
        _image = GetComponent<Image>();
        if (_image != null)
            _image.Type = ImageType.Simple;
    }
}
