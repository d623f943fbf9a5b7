/// <summary>Links and underlines: an object for each, with a part for every line that it runs over.</summary>
public sealed partial class RichText
{
    private UEventListener.VoidDelegate? _onLinkClick;

    private void ResetLinkGameObjects()
    {
        if (!ShowGroup(ref m_LinkGo, LINK_GO_NAME, allowLink && m_LinkItemList.Count > 0))
            return;

        for (var i = 0; i < m_LinkItemList.Count; i++)
        {
            var item = m_LinkItemList[i];
            var owner = GetOwner(m_LinkGo!, i);
            if (item.gameObject == null)
            {
                item.gameObject = owner.SceneObject;
                UEventListener.Get(owner.SceneObject).onClick = _onLinkClick ??= LinkImage_OnClick;
            }

            ResetSegments(item, owner, i);
        }

        HideFrom(m_LinkGo!, m_LinkItemList.Count);
    }

    private void ResetUnderlineGameObjects()
    {
        if (!ShowGroup(ref m_UnderlineGo, UNDERLINE_GO_NAME, allowUnderline && m_UnderlineItemList.Count > 0))
            return;

        for (var i = 0; i < m_UnderlineItemList.Count; i++)
        {
            var item = m_UnderlineItemList[i];
            var owner = GetOwner(m_UnderlineGo!, i);
            item.gameObject = owner.SceneObject;
            ResetSegments(item, owner, i);
        }

        HideFrom(m_UnderlineGo!, m_UnderlineItemList.Count);
    }

    private void LinkImage_OnClick(SceneObject go)
    {
        foreach (var item in m_LinkItemList)
        {
            if (item.gameObject != go)
                continue;

            // The answer may be another text, which has other links.
            onClickLink?.Invoke(m_Marks[item.markId].value.ToString());
            return;
        }
    }

    private UIRect GetOwner(UIRect group, int index) => index < group.ChildCount
        ? (UIRect)group.GetChild(index)
        : CreateUIGameObject(group, $"{index}", setAnchors: false);

    private void ResetSegments(InlineItem item, UIRect owner, int index)
    {
        var count = 0;
        var end = item.startIndex < m_CurrentCharactersCount ? Math.Min(item.endIndex, m_CurrentCharactersCount - 1) : item.endIndex;
        for (var i = FindLine(item.startIndex); i < Lines.Length && Lines[i].FirstCharacter <= end; i++)
        {
            var line = Lines[i];
            if (!TryGetSegment(Math.Max(line.FirstCharacter, item.startIndex), Math.Min(end, GetLineEnd(i)), out var left, out var right))
                continue;

            var segment = count < owner.ChildCount ? (UIRect)owner.GetChild(count) : AddSegment(owner, $"{index}_{count}", item);
            segment.SceneObject.SetActive(true);
            PlaceSegment(item, segment, line, left, right);
            count++;
        }

        item.active = count > 0;
        owner.SceneObject.SetActive(item.active);
        HideFrom(owner, count);
    }

    /// <summary>Finds the ends of what is seen between two characters of a line.</summary>
    private bool TryGetSegment(int start, int end, out float left, out float right)
    {
        var isFound = TryGetNextValidCharPos(start, out var first) & TryGetPrevValidCharPos(end, out var last)
            && first.Index <= last.Index;
        (left, right) = (first.Left, last.Right);
        return isFound && right > left;
    }

    private UIRect AddSegment(UIRect owner, string name, InlineItem item)
    {
        var segment = CreateUIGameObject(owner, name, setAnchors: false);
        if (item is LinkItem)
        {
            segment.AddComponent<EmptyRaycast>();
            segment.AddComponent<LinkDragRelay>();
            return segment;
        }

        segment.AddComponent<Image>().RaycastTarget = false;
        if (m_Shadow != null)
            CopyEffect(m_Shadow, segment.AddComponent<Shadow>());
        if (m_Outline != null)
            CopyEffect(m_Outline, segment.AddComponent<Outline>());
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
            segment.SizeDelta = new Vector2(right - left, line.Height) * s_CanvasScaleRate;
            Place(segment, middle, line.Top - line.Height / 2);
            return;
        }

        segment.SizeDelta = new Vector2(right - left, underline.width) * s_CanvasScaleRate;
        segment.GetComponent<Image>()!.Color = underline.color;
        Place(segment, middle, line.Top - line.Height - underlinePos);
    }
}
