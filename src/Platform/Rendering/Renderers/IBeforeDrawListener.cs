namespace Platform;

/// <summary>A component that is notified before a camera draws the renderer on the same object.</summary>
public interface IBeforeDrawListener
{
    void OnBeforeDraw(Camera camera);
}
