namespace Platform;

/// <summary>Something flat that lies over the whole picture and draws itself, in the order of its sorting layer.</summary>
internal interface ISheet
{
    /// <param name="smoothed">Whether edges are smoothed, as <see cref="GraphicsDevice.SetTarget"/> takes it.</param>
    void Draw(RenderTexture target, bool smoothed);
}
