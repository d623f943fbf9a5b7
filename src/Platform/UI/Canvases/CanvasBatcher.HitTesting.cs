/*
 * Finds the graphics under a pixel from the entries, hit areas and clips that the last mesh update
 * left behind. Cheap tests on this stored data come first, and only the remaining graphics are
 * checked against their exact rectangle and the components on their parents. Nothing is hit after
 * Clear, because the entry list is then empty.
 */
namespace Platform;

internal sealed partial class CanvasBatcher
{
    /// <summary>Adds all graphics at a window pixel to the hits, front to back.</summary>
    public void AddHits(Canvas canvas, Vector2 pixel, List<GraphicHit> hits)
    {
        var camera = canvas.Root.WorldCamera;
        // Entries are stored back to front, so walking backwards yields the frontmost graphic
        // first.
        for (var i = _shapeEntryCount - 1; i >= 0; i--)
        {
            ref var entry = ref _shapeEntries[i];
            // The hit area is only a bounding box, larger than a rotated element. Entries that
            // define a mask are skipped, as the same graphic has another entry for hits.
            if (!entry.HitArea.Contains(pixel) || entry.DefinedMask != null
                || entry.Item is not Graphic { RaycastTarget: true, IsRunning: true } graphic)
            {
                continue;
            }

            if (entry.HitClipIndex >= 0 && !_clips[entry.HitClipIndex].IsVisible(pixel))
                continue;

            if (ScreenSpace.Contains(graphic.UIRect, pixel, camera) && CanBeHit(graphic, pixel, camera))
                hits.Add(new GraphicHit(graphic.SceneObject, graphic.Canvas, camera));
        }
    }

    /// <summary>
    /// Whether the graphic's canvas accepts pointer events, and no canvas group or hit filter rejects the hit. Hit filters above that
    /// canvas are ignored.
    /// </summary>
    private static bool CanBeHit(Graphic graphic, Vector2 pixel, Camera? camera)
    {
        var appliesGroups = true;
        Canvas? canvas = null;
        // The walk continues past the nearest canvas, because groups further up can still block
        // the hit.
        for (Transform? transform = graphic.Transform; transform != null; transform = transform.Parent)
        {
            var components = transform.SceneObject.Components;
            for (var i = 0; i < components.Count; i++)
            {
                if (!components[i].IsRunning)
                    continue;

                switch (components[i])
                {
                    // Only the nearest canvas needs a running raycaster; outer canvases aren't
                    // asked.
                    case Canvas nearest when canvas == null:
                        canvas = nearest;
                        if (nearest.GetComponent<CanvasRaycaster>() is not { IsRunning: true })
                            return false;
                        break;
                    case CanvasGroup group when appliesGroups:
                        if (!group.BlocksRaycasts)
                            return false;
                        // Once a group ignores its parents, no group found later in the walk can
                        // reject the hit.
                        appliesGroups = !group.IgnoreParentGroups;
                        break;
                    case IHitFilter filter when canvas == null && !AcceptsHit(filter, pixel, camera):
                        return false;
                }
            }
        }

        return true;
    }

    /// <summary>If the filter throws, the hit is rejected.</summary>
    private static bool AcceptsHit(IHitFilter filter, Vector2 pixel, Camera? camera)
    {
        try
        {
            return filter.AcceptsHit(pixel, camera);
        }
        catch (Exception exception)
        {
            // Logging instead of rethrowing lets the search go on with the graphics behind this
            // one.
            GameConsole.LogException(exception);
            return false;
        }
    }
}
