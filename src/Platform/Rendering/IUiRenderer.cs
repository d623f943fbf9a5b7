namespace Platform;

/// <summary>The renderer's interface to the UI.</summary>
internal interface IUiRenderer
{
    /// <summary>Adds the canvases that a camera draws to its queue.</summary>
    void Collect(Camera camera, DrawQueue queue);

    /// <summary>Draws the canvases that have no camera over the finished frame.</summary>
    void DrawOverlay(RenderTexture target);
}
