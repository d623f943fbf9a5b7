namespace Platform;

/// <summary>The screens as the renderer sees them.</summary>
internal interface IScreens
{
    /// <summary>Adds the sheets that a camera shows among its renderers.</summary>
    void Collect(Camera camera, DrawQueue queue);

    /// <summary>Draws the screens that no camera shows over the window's finished picture.</summary>
    void DrawOver(RenderTexture picture);
}
