// Links and underlines: each has an object with one child per line that it covers.
public sealed partial class RichText
{
    private UEventListener.VoidDelegate? _onLinkClick;

    private void PlaceLinks()
    {
        if (!ShowGroup(ref _linkGroup, LinkGroupName, allowLink && _links.Count > 0))
            return;

        for (var i = 0; i < _links.Count; i++)
        {
            var item = _links[i];
            var owner = GetOwner(_linkGroup!, i);
            if (item.SceneObject == null)
            {
                item.SceneObject = owner.SceneObject;
                UEventListener.Get(owner.SceneObject).onClick = _onLinkClick ??= OnLinkClicked;
            }

            ResetSegments(item, owner, i);
        }

        HideFrom(_linkGroup!, _links.Count);
    }

    private void PlaceUnderlines()
    {
        if (!ShowGroup(ref _underlineGroup, UnderlineGroupName, allowUnderline && _underlines.Count > 0))
            return;

        for (var i = 0; i < _underlines.Count; i++)
        {
            var item = _underlines[i];
            var owner = GetOwner(_underlineGroup!, i);
            item.SceneObject = owner.SceneObject;
            ResetSegments(item, owner, i);
        }

        HideFrom(_underlineGroup!, _underlines.Count);
    }

    private void OnLinkClicked(SceneObject go)
    {
        foreach (var item in _links)
        {
            if (item.SceneObject != go)
                continue;

            // The callback may set another text, which changes the list of links.
            _linkCallback?.Invoke(_marks[item.MarkId].value.ToString());
            return;
        }
    }

    private UIRect GetOwner(UIRect group, int index) => index < group.ChildCount
        ? (UIRect)group.GetChild(index)
        : AddRect(group, $"{index}", setAnchors: false);

    private void ResetSegments(InlineItem item, UIRect owner, int index)
    {
        // The owner is anchored to the group's center, which need not be the group's pivot.
        Place(owner, 0, 0);
        var count = 0;
        var end = item.StartIndex < _characterCount ? Math.Min(item.EndIndex, _characterCount - 1) : item.EndIndex;
        for (var i = FindLine(item.StartIndex); i < Lines.Length && Lines[i].FirstCharacter <= end; i++)
        {
            var line = Lines[i];
            if (!TryGetSegment(Math.Max(line.FirstCharacter, item.StartIndex), Math.Min(end, GetLineEnd(i)), out var left, out var right))
                continue;

            var segment = count < owner.ChildCount ? (UIRect)owner.GetChild(count) : AddSegment(owner, $"{index}_{count}", item);
            segment.SceneObject.SetActive(true);
            PlaceSegment(item, segment, line, left, right);
            count++;
        }

        item.IsSeen = count > 0;
        owner.SceneObject.SetActive(item.IsSeen);
        HideFrom(owner, count);
    }

    /// <summary>Finds the left and right ends of the visible characters in part of a line.</summary>
    private bool TryGetSegment(int start, int end, out float left, out float right)
    {
        var isFound = TryGetNextValidCharPos(start, out var first) & TryGetPrevValidCharPos(end, out var last)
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
        var middle = (left + right) / 2;
        if (item is not UnderlineItem underline)
        {
            segment.SizeDelta = new Vector2(right - left, line.Height) * UnitsPerPixel;
            Place(segment, middle, line.Top - line.Height / 2);
            return;
        }

        segment.SizeDelta = new Vector2(right - left, underline.Width) * UnitsPerPixel;
        segment.GetComponent<Image>()!.Color = underline.Color ?? Element.Color;
        Place(segment, middle, line.Top - line.Height - underlinePos);
    }
}
