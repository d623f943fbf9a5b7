using static HashMarks;

// Pictures, faces and badges over the room that the text keeps for them.
public sealed partial class RichText
{
    private void PlaceImages()
    {
        if (!ShowGroup(ref _imageGroup, ImageGroupName, _images.Count > 0))
            return;

        for (var i = 0; i < _images.Count; i++)
        {
            var item = _images[i];
            var image = GetImage(_imageGroup!, i);
            item.SceneObject = image.SceneObject;
            RefreshPicture(item, image);
            image.UIRect.SizeDelta = new Vector2(item.Width, item.Height);
            PlacePicture(item, image.UIRect, item.Width);
        }

        HideFrom(_imageGroup!, _images.Count);
    }

    private void PlaceBadges()
    {
        if (!ShowGroup(ref _badgeGroup, BadgeGroupName, _badges.Count > 0))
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

            // A faction without an icon changes nothing, and the last text may have shown another one here.
            badge.Clear();
            badge.font = _element!.Font;
            badge.size = item.Size;
            badge.cid = item.Faction;
            badge.customCid = item.CustomName;
            PlacePicture(item, image.UIRect, item.Size);
        }

        HideFrom(_badgeGroup!, _badges.Count);
    }

    private Image GetImage(UIRect group, int index)
    {
        if (index < group.ChildCount)
            return group.GetChild(index).GetComponent<Image>()!;

        var image = AddRect(group, $"{index}", setAnchors: false).AddComponent<Image>();
        image.RaycastTarget = false;
        return image;
    }

    private void RefreshPicture(ImageItem item, Image image)
    {
        // A face that plays chooses its frame itself.
        if (item.Animation != null)
            return;

        var mark = _marks[item.MarkId];
        var code = Part(mark.value.Span, 0);
        image.Enabled = true;
        image.Material = null;          // the last text may have shown a face here
        image.Sprite = GetSprite(mark.markType, code);
        if (mark.markType == MARK_FACE)
            item.Animation = new UIImageAnimationFace(image, code.ToString());
    }

    /// <summary>Puts a picture between the first and the last letter of its room, and hides it when that was cut off.</summary>
    private void PlacePicture(InlineItem item, UIRect rect, float width)
    {
        item.IsSeen = TryGetNextValidCharPos(item.StartIndex, out var first)
            & TryGetPrevValidCharPos(item.EndIndex, out var last)
            && last.Index >= first.Index;
        rect.SceneObject.SetActive(item.IsSeen);
        if (!item.IsSeen)
            return;

        // Room that goes on in the next line counts where it begins.
        var x = first.Top == last.Top
            ? (first.Left + last.Right) / 2
            : first.Left + (width / 2 + _placeholderWidth) / UnitsPerPixel;
        Place(rect, x, (first.Top + first.Bottom) / 2);
    }
}
