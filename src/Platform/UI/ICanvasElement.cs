namespace Platform;

/// <summary>An element whose layout or triangles are rebuilt on request, before the next frame is drawn.</summary>
public interface ICanvasElement
{
    void Rebuild(RebuildStage stage);

    /// <summary>Called after the layout of all elements is done.</summary>
    void LayoutComplete()
    {
    }

    /// <summary>Called after the triangles of all elements were rebuilt.</summary>
    void GraphicUpdateComplete()
    {
    }
}
