namespace Platform;

internal sealed partial class CanvasBatcher
{
    private readonly List<CanvasClip> _clips = [];

    /// <summary>Clips from the previous traversal, most of which can be reused.</summary>
    private readonly List<CanvasClip> _lastClips = [];

    /// <summary>Traverses the tree below the canvas and lists what to draw, back to front.</summary>
    private void Collect(Canvas canvas)
    {
        var before = _entryCount;
        _entryCount = 0;
        _lastClips.AddRange(_clips);
        ClearClips();
        Collect(canvas, canvas.Transform, _outerAlpha, -1);
        _lastClips.Clear();
        if (before > _entryCount)
            Array.Clear(_entries, _entryCount, before - _entryCount);
    }

    private void Collect(Canvas canvas, Transform transform, float alpha, int clip)
    {
        var components = transform.SceneObject.Components;
        var innerClip = clip;
        ShapeMask? shapeMask = null;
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
                innerClip = AddClip(mask, clip, shapeMask = AsShapeMask(mask));
        }

        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not CanvasItem item || !item.IsRunning)
                continue;

            if (shapeMask == null)
            {
                Add(item, new Entry { Transform = transform, Alpha = alpha, Clip = clip, HitClip = clip });
                continue;
            }

            Add(item, new Entry { Transform = transform, Alpha = shapeMask.ShowGraphic ? alpha : 0, Clip = clip, HitClip = innerClip });
            Add(item, new Entry { Transform = transform, Clip = clip, Mask = _clips[innerClip].Mask });
        }

        for (var i = 0; i < transform.ChildCount; i++)
        {
            var child = transform.GetChild(i);
            if (child.SceneObject.ActiveSelf)
                Collect(canvas, child, alpha, innerClip);
        }
    }

    private void Add(CanvasItem item, in Entry entry)
    {
        foreach (var shape in item.Shapes)
        {
            if (_entryCount == _entries.Length)
                Array.Resize(ref _entries, Math.Max(64, _entryCount * 2));
            _entries[_entryCount++] = entry with { Item = item, Shape = shape };
        }
    }

    /// <summary>Returns the mask if it has a graphic that defines its shape. Other masks clip to their rectangle.</summary>
    private static ShapeMask? AsShapeMask(Mask mask) =>
        mask is ShapeMask shapeMask && shapeMask.GetComponent<Graphic>() is { IsRunning: true } ? shapeMask : null;

    private int AddClip(Mask mask, int outer, ShapeMask? shapeMask)
    {
        var index = _clips.Count;
        var outerClip = outer < 0 ? null : _clips[outer];
        var canReuse = shapeMask == null && index < _lastClips.Count && _lastClips[index].Matches(mask.UIRect, outerClip);
        _clips.Add(canReuse ? _lastClips[index] : new CanvasClip(mask.UIRect, outerClip, shapeMask != null));
        return index;
    }

    private void ClearClips()
    {
        foreach (var clip in _clips)
            clip.Mask?.Dispose();
        _clips.Clear();
    }

    /// <summary>Returns the combined alpha of the groups above a canvas.</summary>
    private static float GetOuterAlpha(Transform transform)
    {
        var alpha = 1f;
        for (var outer = transform.Parent; outer != null; outer = outer.Parent)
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
