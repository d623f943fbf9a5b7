using static RichTextMarkupParser;

// Places images, faces and badges over the space that the text reserves for them.
public sealed partial class RichText
{
    private void PlaceImages()
    {
        if (!ShowGroupIfNeeded(ref _imageGroup, ImageGroupName, _images.Count > 0))
            return;

        for (var i = 0; i < _images.Count; i++)
        {
            var item = _images[i];
            var image = GetImage(_imageGroup!, i);
            item.SceneObject = image.SceneObject;
            RefreshImage(item, image);
            image.UIRect.SizeDelta = new Vector2(item.Width, item.Height);
            PlaceInReservedSpace(item, image.UIRect, item.Width);
        }

        HideChildrenFrom(_imageGroup!, _images.Count);
    }

    private void PlaceBadges()
    {
        if (!ShowGroupIfNeeded(ref _badgeGroup, BadgeGroupName, _badges.Count > 0))
            return;

        for (var i = 0; i < _badges.Count; i++)
        {
            var item = _badges[i];
            var image = GetImage(_badgeGroup!, i);
            item.SceneObject = image.SceneObject;
            var badge = image.GetComponent<UICountryCode>();
            if (badge == null)
            {
                badge = image.AddComponent<UICountryCode>();
                badge.Init();
            }

            // A faction without an icon wouldn't replace the badge that the previous text has shown here, so clear it.
            badge.Clear();
            badge.font = _textElement!.Font;
            badge.size = item.Size;
            badge.cid = item.FactionId;
            badge.customCid = item.CustomName;
            PlaceInReservedSpace(item, image.UIRect, item.Size);
        }

        HideChildrenFrom(_badgeGroup!, _badges.Count);
    }

    private Image GetImage(UIRect group, int index)
    {
        if (index < group.ChildCount)
            return group.GetChild(index).GetComponent<Image>()!;

        var image = AddRect(group, $"{index}", setAnchors: false).AddComponent<Image>();
        image.RaycastTarget = false;
        return image;
    }

    private void RefreshImage(ImageItem item, Image image)
    {
        // An animated face sets its own sprite.
        if (item.Animation != null)
            return;

        var mark = _parser[item.MarkId];
        var code = GetArgument(mark.value.Span, 0);
        image.Enabled = true;
        image.Material = null;          // the previous text may have shown a face here
        image.Sprite = GetSprite(mark.markType, code);
        if (mark.markType == MARK_FACE)
            item.Animation = new UIImageAnimationFace(image, code.ToString());
    }

    /// <summary>Centers an image on its reserved space, and hides it if that space has been truncated.</summary>
    private void PlaceInReservedSpace(InlineItem item, UIRect rect, float width)
    {
        item.IsVisible = TryGetNextValidCharPos(item.StartIndex, out var first)
            & TryGetPrevValidCharPos(item.EndIndex, out var last)
            && last.Index >= first.Index;
        rect.SceneObject.SetActive(item.IsVisible);
        if (!item.IsVisible)
            return;

        // If the reserved space continues in the next line, place the image where the space starts.
        var x = first.Top == last.Top
            ? (first.Left + last.Right) / 2
            : first.Left + (width / 2 + _placeholderWidth) / UnitsPerPixel;
        PlaceAt(rect, x, (first.Top + first.Bottom) / 2);
    }
}
