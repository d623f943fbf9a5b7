namespace Platform;

/// <summary>A canvas that a camera draws over its whole image, in the order of the sorting layers.</summary>
internal interface ICameraCanvas
{
    /// <param name="useMultisampling">Whether to draw with multisampling, see <see cref="GraphicsDevice.SetTarget"/>.</param>
    void Draw(RenderTexture target, bool useMultisampling);
}
