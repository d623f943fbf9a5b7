namespace Platform;

internal sealed partial class CanvasPainter
{
    private readonly List<CanvasClip> _clips = [];

    /// <summary>Walks the tree below the canvas and notes what is drawn, back to front.</summary>
    private void Collect(Canvas canvas)
    {
        var before = _entryCount;
        _entryCount = 0;
        _clips.Clear();
        Collect(canvas, canvas.Transform, AlphaAbove(canvas.Transform), -1);
        if (before > _entryCount)
            Array.Clear(_entries, _entryCount, before - _entryCount);
    }

    private void Collect(Canvas canvas, Transform place, float alpha, int clip)
    {
        var components = place.SceneObject.Components;
        var innerClip = clip;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if (!component.IsRunning)
                continue;

            if (component is Canvas other && other != canvas && other.OverrideSorting)
                return;
            if (component is CanvasGroup group)
                alpha = group.Alpha * (group.IgnoreParentGroups ? 1 : alpha);
            else if (component is Mask mask)
                innerClip = AddClip(mask, clip);
        }

        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is CanvasItem item && item.IsRunning)
                Add(item, place, alpha, clip);
        }

        for (var i = 0; i < place.ChildCount; i++)
        {
            var child = place.GetChild(i);
            if (child.SceneObject.ActiveSelf)
                Collect(canvas, child, alpha, innerClip);
        }
    }

    private void Add(CanvasItem item, Transform place, float alpha, int clip)
    {
        foreach (var shape in item.Shapes)
        {
            if (_entryCount == _entries.Length)
                Array.Resize(ref _entries, Math.Max(64, _entryCount * 2));
            _entries[_entryCount++] = new Entry { Item = item, Shape = shape, Place = place, Alpha = alpha, Clip = clip };
        }
    }

    private int AddClip(Mask mask, int outer)
    {
        _clips.Add(new CanvasClip(mask.UIRect, outer));
        return _clips.Count - 1;
    }

    private void CutClips(in Matrix4x4 toPixels, Rect window)
    {
        foreach (var clip in _clips)
            clip.Cut(toPixels, clip.Outer < 0 ? window : _clips[clip.Outer].Pixels);
    }

    /// <summary>How much the groups around a canvas leave of it.</summary>
    private static float AlphaAbove(Transform place)
    {
        var alpha = 1f;
        for (var outer = place.Parent; outer != null; outer = outer.Parent)
        {
            var components = outer.SceneObject.Components;
            for (var i = 0; i < components.Count; i++)
            {
                if (components[i] is CanvasGroup { IsRunning: true } group)
                {
                    alpha *= group.Alpha;
                    if (group.IgnoreParentGroups)
                        return alpha;
                }
            }
        }

        return alpha;
    }
}
