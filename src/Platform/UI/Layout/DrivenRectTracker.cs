namespace Platform;

/// <summary>Remembers which properties of which rectangles a component drives, until it lets go of them.</summary>
public sealed class DrivenRectTracker
{
    private readonly List<UIRect> _rects = [];

    /// <summary>Marks the properties as driven, in addition to those that are.</summary>
    public void Add(UIRect rect, DrivenProperties properties)
    {
        rect.Driven |= properties;
        if (!_rects.Contains(rect))
            _rects.Add(rect);
    }

    public void Clear()
    {
        foreach (var rect in _rects)
            rect.Driven = DrivenProperties.None;
        _rects.Clear();
    }
}
