/// <summary>Lets the pointer hit an image only where its picture is not transparent.</summary>
public sealed class ImageRaycastFilter : Component, IHitFilter
{
    /// <summary>Hits only where the picture is transparent.</summary>
    public bool reversed;

    private Image? image;

    public bool AcceptsHit(Vector2 screenPoint, Camera? camera)
    {
        if (!IsActiveAndEnabled || image == null || image.OverrideSprite is not Sprite sprite || sprite == null)
            return true;

        ScreenSpace.TryGetLocalPoint(image.UIRect, screenPoint, camera, out var point);
        var place = (point - image.UIRect.Rect.Position) / image.UIRect.Rect.Size;
        try
        {
            return sprite.Texture.GetPixelBilinear(place.X, place.Y).a != 0 != reversed;
        }
        catch (Exception exception) when (exception is IndexOutOfRangeException or InvalidOperationException)
        {
            GameConsole.Exception(exception);
            return true;
        }
    }

    protected override void OnEnabled()
    {
        image = GetComponent<Image>();
        if (image != null)
            image.Type = ImageType.Simple;
    }
}
