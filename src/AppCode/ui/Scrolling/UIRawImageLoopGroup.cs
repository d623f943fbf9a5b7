/// <summary>Parallax layers: repeating images that scroll at different speeds. Only one group of layers moves at a time.</summary>
[LuaVisible]
public sealed class UIRawImageLoopGroup : UIComponent
{
    private const int SpeedsPerGroup = 3;

    // Size of the images. Only the aspect ratio matters.
    public float m_ImageWidth;

    public float m_ImageHeight;

    /// <summary>Number of images in each group.</summary>
    [LuaVisible(false)]
    public int m_GroupLength;

    [Saved]
    private List<RawImage> m_RawImages = [];

    /// <summary>Speed factor of each image.</summary>
    [Saved]
    private List<float>? m_SpeedRate = [];

    private float _uvPerPixel;
    private float _pixelPos;
    private int _activeGroupId;

    /// <summary>Scrolls the active group to a position in UI units.</summary>
    public void SetPixelPos(float pos)
    {
        _pixelPos = pos;
        UpdatePixelPos();
    }

    public void ChangePixelPos(float change) => SetPixelPos(_pixelPos + change);

    public void UpdatePixelPos() => SetPixelPosWithGroup(_activeGroupId, _pixelPos);

    public void SetPixelPosWithGroup(int groupId, float pos)
    {
        var first = groupId * m_GroupLength;
        for (var i = Math.Max(first, 0); i < first + m_GroupLength && i < m_RawImages.Count; i++)
        {
            var rate = m_SpeedRate != null && i < m_SpeedRate.Count ? m_SpeedRate[i] : 0;
            GameObjectHelper.SetRawImageUVPos(m_RawImages[i], _uvPerPixel * pos * rate, 0);
        }
    }

    /// <summary>Selects the group to scroll, and resets the position to 0. The group's images don't move until a position is set.</summary>
    public void SetActiveGroup(int id) => (_activeGroupId, _pixelPos) = (id, 0);

    public void SetSpeedRate(int groupId, float speed0, float speed1, float speed2)
    {
        var first = groupId * SpeedsPerGroup;
        if (groupId < 0 || m_SpeedRate == null || first + SpeedsPerGroup > m_SpeedRate.Count)
            return;

        (m_SpeedRate[first], m_SpeedRate[first + 1], m_SpeedRate[first + 2]) = (speed0, speed1, speed2);
    }

    protected override void OnStart()
    {
        // A layout group may not have set the size yet.
        Engine.Current.UI.UpdateLayout(UIRect);
        var size = UIRect.Rect.Size;
        var repeats = size.X / size.Y / (m_ImageWidth / m_ImageHeight);
        foreach (var image in m_RawImages)
            GameObjectHelper.SetRawImageUVSize(image, repeats, 1);
        _uvPerPixel = repeats / size.X;

        // A script may have set a position before the size was known.
        if (_pixelPos != 0)
            UpdatePixelPos();
    }
}
