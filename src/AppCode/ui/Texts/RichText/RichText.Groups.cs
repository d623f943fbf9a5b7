// The objects over the text, in one group per type. Unused ones are hidden and reused.
public sealed partial class RichText
{
    private const string LinkGroupName = "_links";
    private const string ImageGroupName = "_imgs";
    private const string UnderlineGroupName = "_lines";
    private const string BadgeGroupName = "_ccs";

    private UIRect? _linkGroup;
    private UIRect? _imageGroup;
    private UIRect? _underlineGroup;
    private UIRect? _badgeGroup;

    /// <summary>The text's rectangle when the groups were last aligned with it.</summary>
    private Vector2 _cachedPivot;
    private Vector2 _cachedAnchorMin;
    private Vector2 _cachedAnchorMax;
    private Vector2 _cachedRectSize;

    /// <summary>Removes the groups that were copied together with the object.</summary>
    private void RemoveGroups()
    {
        for (var i = UIRect.ChildCount - 1; i >= 0; i--)
        {
            var child = UIRect.GetChild(i).SceneObject;
            if (child.Name is ImageGroupName or LinkGroupName or UnderlineGroupName or BadgeGroupName)
                child.DestroyNow();
        }

        _linkGroup = _imageGroup = _underlineGroup = _badgeGroup = null;
    }

    /// <summary>
    /// Aligns the groups with the text generator's origin. Must be called before placing objects, because they move with their group.
    /// </summary>
    private void AnchorGroups()
    {
        var rect = _element!.UIRect;
        if (rect.Pivot == _cachedPivot && rect.AnchorMin == _cachedAnchorMin && rect.AnchorMax == _cachedAnchorMax
            && rect.Rect.Size == _cachedRectSize)
        {
            return;
        }

        (_cachedPivot, _cachedAnchorMin, _cachedAnchorMax) = (rect.Pivot, rect.AnchorMin, rect.AnchorMax);
        _cachedRectSize = rect.Rect.Size;
        Anchor(_linkGroup);
        Anchor(_imageGroup);
        Anchor(_underlineGroup);
        Anchor(_badgeGroup);
    }

    private void Anchor(UIRect? group)
    {
        if (group == null)
            return;

        group.Pivot = _cachedPivot;
        group.AnchorMin = _cachedAnchorMin;
        group.AnchorMax = _cachedAnchorMax;
        group.LocalPosition = Vector3.Zero;
    }

    /// <summary>Shows or hides a group, and creates it when it is first needed.</summary>
    private bool ShowGroup(ref UIRect? group, string name, bool isNeeded)
    {
        if (group == null && isNeeded)
            group = AddRect(UIRect, name, setAnchors: true);
        if (group != null)
            group.SceneObject.SetActive(isNeeded);
        return isNeeded;
    }

    private UIRect AddRect(UIRect parent, string name, bool setAnchors)
    {
        var rect = new SceneObject(name) { Layer = SceneObject.Layer }.AddComponent<UIRect>();
        rect.SetParent(parent, keepWorldPlace: false);
        rect.SizeDelta = Vector2.Zero;
        if (setAnchors)
            Anchor(rect);
        return rect;
    }

    private static void HideFrom(UIRect parent, int first)
    {
        for (var i = first; i < parent.ChildCount; i++)
            parent.GetChild(i).SceneObject.SetActive(false);
    }

    /// <summary>Centers an object on a position from the text generator, in pixels.</summary>
    private void Place(UIRect rect, float x, float y)
    {
        var position = new Vector3(x, y, 0) * UnitsPerPixel;
        if (rect.LocalPosition != position)
            rect.LocalPosition = position;
    }
}
