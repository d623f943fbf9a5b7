namespace Platform;

/// <summary>Sets the sizes of rectangles in a layout pass: first all widths, then all heights.</summary>
public interface ILayoutController
{
    void SetLayoutHorizontal();

    void SetLayoutVertical();
}
