namespace Platform;

/// <summary>Tracks which properties of which rectangles a component sets automatically.</summary>
public sealed class DrivenRectTracker
{
    private readonly List<UIRect> _rects = [];

    /// <summary>Marks properties as driven, in addition to those already marked.</summary>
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
