// The objects over the text are grouped by type. Unused ones are hidden and reused. Each link and underline has an object with one
// child for each line that it covers.
public sealed partial class RichText
{
    private const string LinkGroupName = "_links";
    private const string ImageGroupName = "_imgs";
    private const string UnderlineGroupName = "_lines";
    private const string BadgeGroupName = "_ccs";

    private UEventListener.VoidDelegate? _onLinkClick;
    private UIRect? _linkGroup;
    private UIRect? _imageGroup;
    private UIRect? _underlineGroup;
    private UIRect? _badgeGroup;

    /// <summary>The text's rectangle when the groups were last aligned with it.</summary>
    private Vector2 _cachedPivot;

    private Vector2 _cachedAnchorMin;
    private Vector2 _cachedAnchorMax;
    private Vector2 _cachedRectSize;

    private void PlaceLinks()
    {
        if (!ShowGroupIfNeeded(ref _linkGroup, LinkGroupName, allowLink && _links.Count > 0))
            return;

        for (var i = 0; i < _links.Count; i++)
        {
            var item = _links[i];
            var owner = GetOrAddSegmentParent(_linkGroup!, i);
            if (item.SceneObject == null)
            {
                item.SceneObject = owner.SceneObject;
                UEventListener.Get(owner.SceneObject).onClick = _onLinkClick ??= OnLinkClicked;
            }

            PlaceSegments(item, owner, i);
        }

        HideChildrenFrom(_linkGroup!, _links.Count);
    }

    private void PlaceUnderlines()
    {
        if (!ShowGroupIfNeeded(ref _underlineGroup, UnderlineGroupName, allowUnderline && _underlines.Count > 0))
            return;

        for (var i = 0; i < _underlines.Count; i++)
        {
            var item = _underlines[i];
            var owner = GetOrAddSegmentParent(_underlineGroup!, i);
            item.SceneObject = owner.SceneObject;
            PlaceSegments(item, owner, i);
        }

        HideChildrenFrom(_underlineGroup!, _underlines.Count);
    }

    private void OnLinkClicked(SceneObject go)
    {
        foreach (var item in _links)
        {
            if (item.SceneObject != go)
                continue;

            // The callback may set another text, which changes the list of links, so the loop can't continue.
            _linkCallback?.Invoke(_parser[item.MarkId].value.ToString());
            return;
        }
    }

    private UIRect GetOrAddSegmentParent(UIRect group, int index) => index < group.ChildCount
        ? (UIRect)group.GetChild(index)
        : AddRect(group, $"{index}", setAnchors: false);

    private void PlaceSegments(InlineItem item, UIRect owner, int index)
    {
        // The owner is anchored to the group's center, which need not be the group's pivot.
        PlaceAt(owner, 0, 0);
        var count = 0;
        var end = item.StartIndex < _characterCount ? Math.Min(item.EndIndex, _characterCount - 1) : item.EndIndex;
        for (var i = FindLineIndex(item.StartIndex); i < Lines.Length && Lines[i].FirstCharacter <= end; i++)
        {
            var line = Lines[i];
            if (!TryGetSegment(
                Math.Max(line.FirstCharacter, item.StartIndex), Math.Min(end, GetLineEndIndex(i)), out var left, out var right))
                continue;

            var segment = count < owner.ChildCount ? (UIRect)owner.GetChild(count) : AddSegment(owner, $"{index}_{count}", item);
            segment.SceneObject.SetActive(true);
            PlaceSegment(item, segment, line, left, right);
            count++;
        }

        item.IsVisible = count > 0;
        owner.SceneObject.SetActive(item.IsVisible);
        HideChildrenFrom(owner, count);
    }

    /// <summary>Finds the left and right ends of the visible characters in part of a line.</summary>
    private bool TryGetSegment(int startIndex, int endIndex, out float left, out float right)
    {
        var isFound = TryGetNextValidCharPos(startIndex, out var first) & TryGetPrevValidCharPos(endIndex, out var last)
            && first.Index <= last.Index;
        (left, right) = (first.Left, last.Right);
        return isFound && right > left;
    }

    private UIRect AddSegment(UIRect owner, string name, InlineItem item)
    {
        var segment = AddRect(owner, name, setAnchors: false);
        if (item is LinkItem)
        {
            segment.AddComponent<EmptyRaycast>();
            segment.AddComponent<LinkDragRelay>();
            return segment;
        }

        segment.AddComponent<Image>().RaycastTarget = false;
        if (_shadow != null)
            CopyEffect(_shadow, segment.AddComponent<Shadow>());
        if (_outline != null)
            CopyEffect(_outline, segment.AddComponent<Outline>());
        return segment;
    }

    private static void CopyEffect(Shadow from, Shadow to)
    {
        to.EffectColor = from.EffectColor;
        to.EffectDistance = from.EffectDistance;
        to.UseGraphicAlpha = from.UseGraphicAlpha;
    }

    private void PlaceSegment(InlineItem item, UIRect segment, in TextLine line, float left, float right)
    {
        var center = (left + right) / 2;
        if (item is not UnderlineItem underline)
        {
            segment.SizeDelta = new Vector2(right - left, line.Height) * UnitsPerPixel;
            PlaceAt(segment, center, line.Top - line.Height / 2);
            return;
        }

        segment.SizeDelta = new Vector2(right - left, underline.Width) * UnitsPerPixel;
        segment.GetComponent<Image>()!.Color = underline.Color;
        PlaceAt(segment, center, line.Top - line.Height - underlinePos);
    }

    /// <summary>Removes the groups that were copied together with the object.</summary>
    private void RemoveCopiedGroups()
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
        var rect = _textElement!.UIRect;
        if (rect.Pivot == _cachedPivot && rect.AnchorMin == _cachedAnchorMin && rect.AnchorMax == _cachedAnchorMax
            && rect.Rect.Size == _cachedRectSize)
        {
            return;
        }

        (_cachedPivot, _cachedAnchorMin, _cachedAnchorMax) = (rect.Pivot, rect.AnchorMin, rect.AnchorMax);
        _cachedRectSize = rect.Rect.Size;
        AnchorGroup(_linkGroup);
        AnchorGroup(_imageGroup);
        AnchorGroup(_underlineGroup);
        AnchorGroup(_badgeGroup);
    }

    private void AnchorGroup(UIRect? group)
    {
        if (group == null)
            return;

        group.Pivot = _cachedPivot;
        group.AnchorMin = _cachedAnchorMin;
        group.AnchorMax = _cachedAnchorMax;
        group.LocalPosition = Vector3.Zero;
    }

    /// <summary>Shows or hides a group, and creates it when it is first needed. Returns whether it is needed.</summary>
    private bool ShowGroupIfNeeded(ref UIRect? group, string name, bool isNeeded)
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
        rect.SetParent(parent, keepWorldPosition: false);
        rect.SizeDelta = Vector2.Zero;
        if (setAnchors)
            AnchorGroup(rect);
        return rect;
    }

    private static void HideChildrenFrom(UIRect parent, int firstIndex)
    {
        for (var i = firstIndex; i < parent.ChildCount; i++)
            parent.GetChild(i).SceneObject.SetActive(false);
    }

    /// <summary>Centers an object on a position from the text generator, in pixels.</summary>
    private void PlaceAt(UIRect rect, float x, float y)
    {
        var position = new Vector3(x, y, 0) * UnitsPerPixel;
        if (rect.LocalPosition != position)
            rect.LocalPosition = position;
    }
}

/// <summary>Forwards drags and the mouse wheel from a link to the scroll view around it, since the link would swallow them.</summary>
internal sealed class LinkDragRelay : Component, IInitializePotentialDragHandler, IDragHandler, IScrollHandler
{
    private static EventSystem Events => Engine.Current.UI.Events;

    /// <summary>The link's parent. This component is on a child of the link.</summary>
    private SceneObject LinkParent => Transform.Parent!.Parent!.SceneObject;

    /// <summary>Makes the scroll view the target of a drag that may follow.</summary>
    public void OnInitializePotentialDrag(PointerEvent eventData)
    {
        eventData.DraggedObject = EventSystem.FindHandler(UIEventKind.Drag, LinkParent);
        Events.Send(UIEventKind.InitializePotentialDrag, eventData.DraggedObject, eventData);
    }

    public void OnDrag(PointerEvent eventData)
    {
    }

    public void OnScroll(PointerEvent eventData) =>
        Events.Send(UIEventKind.Scroll, EventSystem.FindHandler(UIEventKind.Scroll, LinkParent), eventData);
}
