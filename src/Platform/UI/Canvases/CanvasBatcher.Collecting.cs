/*
 * Turns the objects below a canvas into a flat, ordered list of shape entries and a list of clips.
 * Update runs this traversal when the tree is stale or the outer alpha has changed, then writes
 * the mesh from both lists. Entries refer to clips by index, with -1 for no clip, so the two lists
 * must be rebuilt and cleared together.
 */
namespace Platform;

internal sealed partial class CanvasBatcher
{
    private readonly List<CanvasClip> _clips = [];

    /// <summary>Clips from the previous traversal, most of which can be reused.</summary>
    private readonly List<CanvasClip> _previousClips = [];

    /// <summary>Traverses the tree below the canvas and lists what to draw, back to front.</summary>
    private void CollectShapes(Canvas canvas)
    {
        var before = _shapeEntryCount;
        _shapeEntryCount = 0;
        // The old clips must be copied before ClearClips empties the list, or none could be
        // reused.
        _previousClips.AddRange(_clips);
        ClearClips();
        CollectShapes(canvas, canvas.Transform, _outerAlpha, -1);
        _previousClips.Clear();
        // Entries left over from a longer list would keep removed items and their shapes
        // referenced.
        if (before > _shapeEntryCount)
            Array.Clear(_shapeEntries, _shapeEntryCount, before - _shapeEntryCount);
    }

    private void CollectShapes(Canvas canvas, Transform transform, float alpha, int clipIndex)
    {
        // Groups and masks are read in a first pass, because they may follow the graphic in the
        // component list but still affect it.
        var components = transform.SceneObject.Components;
        var innerClip = clipIndex;
        ShapeMask? shapeMask = null;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if (!component.IsRunning)
                continue;

            // This canvas has its own sorting and batcher, so its whole subtree is left out here.
            if (component is Canvas other && other != canvas && other.OverrideSorting)
                return;
            // A group of 0.5 inside a group of 0.5 gives 0.25, or 0.5 if it ignores its parents.
            if (component is CanvasGroup group)
                alpha = group.Alpha * (group.IgnoreParentGroups ? 1 : alpha);
            else if (component is Mask mask)
                innerClip = AddClip(mask, clipIndex, shapeMask = AsShapeMask(mask));
        }

        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not CanvasItem item || !item.IsRunning)
                continue;

            if (shapeMask == null)
            {
                AddShapes(item, new ShapeEntry { Transform = transform, Alpha = alpha, ClipIndex = clipIndex, HitClipIndex = clipIndex });
                continue;
            }

            // The mask's graphic gets two entries: one to draw, and one that supplies the mask's
            // shape. A hidden graphic keeps its first entry with alpha 0, which isn't drawn but
            // can still be hit.
            AddShapes(item, new ShapeEntry
            {
                Transform = transform, Alpha = shapeMask.ShowGraphic ? alpha : 0, ClipIndex = clipIndex, HitClipIndex = innerClip,
            });
            AddShapes(item, new ShapeEntry { Transform = transform, ClipIndex = clipIndex, DefinedMask = _clips[innerClip].Mask });
        }

        for (var i = 0; i < transform.ChildCount; i++)
        {
            var child = transform.GetChild(i);
            if (child.SceneObject.ActiveSelf)
                CollectShapes(canvas, child, alpha, innerClip);
        }
    }

    private void AddShapes(CanvasItem item, in ShapeEntry entry)
    {
        foreach (var shape in item.Shapes)
        {
            // Capacity grows from 0 to 64, then doubles.
            if (_shapeEntryCount == _shapeEntries.Length)
                Array.Resize(ref _shapeEntries, Math.Max(64, _shapeEntryCount * 2));
            _shapeEntries[_shapeEntryCount++] = entry with { Item = item, Shape = shape };
        }
    }

    /// <summary>Returns null if the mask has no graphic that defines its shape. It then clips to its rectangle.</summary>
    private static ShapeMask? AsShapeMask(Mask mask) =>
        mask is ShapeMask shapeMask && shapeMask.GetComponent<Graphic>() is { IsRunning: true } ? shapeMask : null;

    /// <summary>
    /// An outer clip is always added before its inner ones, so updating the clips in list order
    /// satisfies UpdateVisibleArea.
    /// </summary>
    private int AddClip(Mask mask, int outerClipIndex, ShapeMask? shapeMask)
    {
        var index = _clips.Count;
        var outerClip = outerClipIndex < 0 ? null : _clips[outerClipIndex];
        // Clips with a mask don't match, since ClearClips has disposed their masks. A replaced
        // outer clip also prevents reuse of the clips inside it.
        var canReuse = shapeMask == null && index < _previousClips.Count && _previousClips[index].Matches(mask.UIRect, outerClip);
        _clips.Add(canReuse ? _previousClips[index] : new CanvasClip(mask.UIRect, outerClip, shapeMask != null));
        return index;
    }

    private void ClearClips()
    {
        foreach (var clip in _clips)
            clip.Mask?.Dispose();
        _clips.Clear();
    }

    /// <summary>Returns the combined alpha of the canvas groups on a canvas's parents.</summary>
    private static float GetOuterAlpha(Transform transform)
    {
        var alpha = 1f;
        for (var outer = transform.Parent; outer != null; outer = outer.Parent)
        {
            var components = outer.SceneObject.Components;
            for (var i = 0; i < components.Count; i++)
            {
                // With 0.8 on the parent and 0.5 above it, the result is 0.4, or 0.8 if the
                // parent's group ignores its parents.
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
