namespace Platform;

/// <summary>A component beside a camera that changes each of its finished pictures.</summary>
public interface IPicturePass
{
    /// <summary>Draws the source into the target, usually with <see cref="RenderSystem.Copy"/>.</summary>
    void DrawPicture(RenderTexture source, RenderTexture target);
}
