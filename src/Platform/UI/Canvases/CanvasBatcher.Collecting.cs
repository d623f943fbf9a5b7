namespace Platform;

internal sealed partial class CanvasBatcher
{
    private readonly List<CanvasClip> _clips = [];

    /// <summary>Clips from the previous traversal, most of which can be reused.</summary>
    private readonly List<CanvasClip> _lastClips = [];

    /// <summary>Adds the graphics at a window pixel, front to back.</summary>
    public void AddHits(Canvas canvas, Vector2 pixel, List<Hit> hits)
    {
        var camera = canvas.Root.WorldCamera;
        for (var i = _entryCount - 1; i >= 0; i--)
        {
            ref var entry = ref _entries[i];
            if (!entry.Area.Contains(pixel) || entry.Mask != null || entry.Item is not Graphic { RaycastTarget: true, IsRunning: true } graphic)
                continue;
            if (entry.HitClip >= 0 && !_clips[entry.HitClip].IsVisible(pixel))
                continue;

            if (ScreenSpace.Contains(graphic.UIRect, pixel, camera) && CanBeHit(graphic, pixel, camera))
                hits.Add(new Hit(graphic.SceneObject, graphic.Canvas, camera));
        }
    }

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
        ShapeMask? shaped = null;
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
                innerClip = AddClip(mask, clip, shaped = AsShapeMask(mask));
        }

        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not CanvasItem item || !item.IsRunning)
                continue;

            if (shaped == null)
            {
                Add(item, new Entry { Transform = transform, Alpha = alpha, Clip = clip, HitClip = clip });
                continue;
            }

            Add(item, new Entry { Transform = transform, Alpha = shaped.ShowGraphic ? alpha : 0, Clip = clip, HitClip = innerClip });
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
        mask is ShapeMask shaped && shaped.GetComponent<Graphic>() is { IsRunning: true } ? shaped : null;

    private int AddClip(Mask mask, int outer, ShapeMask? shaped)
    {
        var index = _clips.Count;
        var outerClip = outer < 0 ? null : _clips[outer];
        var isKnown = shaped == null && index < _lastClips.Count && _lastClips[index].Matches(mask.UIRect, outerClip);
        _clips.Add(isKnown ? _lastClips[index] : new CanvasClip(mask.UIRect, outerClip, shaped != null));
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

    /// <summary>Checks the filters and groups, from the graphic up to the root.</summary>
    private static bool CanBeHit(Graphic graphic, Vector2 pixel, Camera? camera)
    {
        var appliesGroups = true;
        Canvas? canvas = null;
        for (Transform? transform = graphic.Transform; transform != null; transform = transform.Parent)
        {
            var components = transform.SceneObject.Components;
            for (var i = 0; i < components.Count; i++)
            {
                if (!components[i].IsRunning)
                    continue;

                switch (components[i])
                {
                    case Canvas nearest when canvas == null:
                        canvas = nearest;
                        if (nearest.GetComponent<CanvasHitTester>() is not { IsRunning: true })
                            return false;
                        break;
                    case CanvasGroup group when appliesGroups:
                        if (!group.BlocksRaycasts)
                            return false;
                        appliesGroups = !group.IgnoreParentGroups;
                        break;
                    case IHitFilter filter when canvas == null && !Accepts(filter, pixel, camera):
                        return false;
                }
            }
        }

        return true;
    }

    /// <summary>If the filter throws, the hit is rejected.</summary>
    private static bool Accepts(IHitFilter filter, Vector2 pixel, Camera? camera)
    {
        try
        {
            return filter.AcceptsHit(pixel, camera);
        }
        catch (Exception exception)
        {
            GameConsole.Exception(exception);
            return false;
        }
    }
}
