namespace Platform;

/// <summary>
/// Sets the <see cref="UIRect.DrivenProperties"/> of the rectangles that a component lays out, and resets them later.
/// </summary>
public sealed class DrivenRectTracker
{
    private readonly List<UIRect> _rects = [];

    /// <summary>Marks properties of a rectangle as set by the component. Earlier marks remain.</summary>
    public void Add(UIRect rect, DrivenProperties properties)
    {
        rect.DrivenProperties |= properties;
        if (!_rects.Contains(rect))
            _rects.Add(rect);
    }

    public void Clear()
    {
        foreach (var rect in _rects)
            rect.DrivenProperties = DrivenProperties.None;
        _rects.Clear();
    }
}
