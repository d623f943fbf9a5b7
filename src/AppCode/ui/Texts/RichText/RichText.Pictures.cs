using static HashMarks;

/// <summary>Pictures, faces and badges over the room that the text keeps for them.</summary>
public sealed partial class RichText
{
    private void ResetImageGameObjects()
    {
        if (!ShowGroup(ref m_ImageGo, IMAGE_GO_NAME, m_ImageItemList.Count > 0))
            return;

        for (var i = 0; i < m_ImageItemList.Count; i++)
        {
            var item = m_ImageItemList[i];
            var image = GetImage(m_ImageGo!, i);
            item.gameObject = image.SceneObject;
            RefreshPicture(item, image);
            image.UIRect.SizeDelta = new Vector2(item.width, item.height);
            PlacePicture(item, image.UIRect, item.width);
        }

        HideFrom(m_ImageGo!, m_ImageItemList.Count);
    }

    private void ResetCountryCodeGameObjects()
    {
        if (!ShowGroup(ref m_CountryCodeGo, COUNTRYCODE_GO_NAME, m_CountryCodeItemList.Count > 0))
            return;

        for (var i = 0; i < m_CountryCodeItemList.Count; i++)
        {
            var item = m_CountryCodeItemList[i];
            var image = GetImage(m_CountryCodeGo!, i);
            item.gameObject = image.SceneObject;
            var badge = image.GetComponent<UICountryCode>();
            if (badge == null)
            {
                badge = image.AddComponent<UICountryCode>();
                badge.Init();
            }

            badge.font = m_Text!.Font;
            badge.size = item.size;
            badge.cid = item.cid;
            badge.customCid = item.customCid;
            PlacePicture(item, image.UIRect, item.size);
        }

        HideFrom(m_CountryCodeGo!, m_CountryCodeItemList.Count);
    }

    private Image GetImage(UIRect group, int index)
    {
        if (index < group.ChildCount)
            return group.GetChild(index).GetComponent<Image>()!;

        var image = CreateUIGameObject(group, $"{index}", setAnchors: false).AddComponent<Image>();
        image.RaycastTarget = false;
        return image;
    }

    private void RefreshPicture(ImageItem item, Image image)
    {
        // A face that plays chooses its frame itself.
        if (item.animation != null)
            return;

        var mark = m_Marks[item.markId];
        var code = Part(mark.value.Span, 0);
        image.Enabled = true;
        image.Material = null;          // the last text may have shown a face here
        image.Sprite = GetSprite(mark.markType, code);
        if (mark.markType == MARK_FACE)
            item.animation = new UIImageAnimationFace(image, code.ToString());
    }

    /// <summary>Puts a picture between the first and the last letter of its room, and hides it when that was cut off.</summary>
    private void PlacePicture(InlineItem item, UIRect rect, float width)
    {
        item.active = TryGetNextValidCharPos(item.startIndex, out var first)
            & TryGetPrevValidCharPos(item.endIndex, out var last)
            && last.Index >= first.Index;
        rect.SceneObject.SetActive(item.active);
        if (!item.active)
            return;

        // Room that goes on in the next line counts where it begins.
        var x = first.Top == last.Top
            ? (first.Left + last.Right) / 2
            : first.Left + (width / 2 + m_PlaceholderPixelWidth) / s_CanvasScaleRate;
        Place(rect, x, (first.Top + first.Bottom) / 2);
    }
}
