namespace Platform;

/// <summary>A component beside a renderer that is called whenever a camera is about to draw that renderer.</summary>
public interface IBeforeDrawing
{
    void BeforeDrawing(Camera camera);
}
