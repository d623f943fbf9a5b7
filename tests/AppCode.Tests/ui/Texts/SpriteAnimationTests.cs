namespace AppCode.Tests.ui.Texts;

public sealed class SpriteAnimationTests : TextTest
{
    private static readonly string[] s_names = ["#120001", "#120002", "#120003"];

    [Fact]
    public void UIImageAnimation_CyclesThroughSprites()
    {
        var (single, looping) = (AddAnimation(), AddAnimation());
        var image = single.GetComponent<Image>()!;
        Assert.False(image.Enabled);

        // The last interval applies to all animations.
        single.SetSpritesInfo("Global_Face", s_names, 9, false);
        looping.SetSpritesInfo("Global_Face", s_names, 0.1f, true);
        Assert.Equal([1, 2, 0, 1], ReadFrames(looping.GetComponent<Image>()!));
        Assert.Equal("#120003", image.Sprite!.Name);

        looping.Pause();
        var last = looping.GetComponent<Image>()!.Sprite;
        _game.RunFrames(10);
        Assert.Equal(last, looping.GetComponent<Image>()!.Sprite);

        IEnumerable<int> ReadFrames(Image image)
        {
            var last = image.Sprite;
            for (var frames = new List<int>(); ; last = image.Sprite)
            {
                _game.RunFrames();
                if (image.Sprite == last)
                    continue;

                frames.Add(Array.IndexOf(s_names, image.Sprite!.Name));
                if (frames.Count == 4)
                    return frames;
            }
        }
    }

    [Fact]
    public void Face_WithoutFrames_ShowsNothing()
    {
        var image = Add<Image>(0, 0, 10, 10);
        var face = new UIImageAnimationFace(image, "lost");
        face.Play();
        face.Update();
        Assert.False(image.Enabled);
    }

    [Fact]
    public void NonLoopingFace_EndsWithFirstFrame()
    {
        var image = Add<Image>(0, 0, 10, 10);
        var face = new UIImageAnimationFace(image, "12") { loop = false };
        var shown = new List<string> { image.Sprite!.Name };
        for (var i = 0; i < 100; i++)
        {
            _game.RunFrames();
            face.Update();
            if (shown[^1] != image.Sprite!.Name)
                shown.Add(image.Sprite.Name);
        }

        Assert.Equal([.. s_names, "#120001"], shown);
    }

    [Theory]
    [InlineData(36, 30)]
    [InlineData(20, 16)]
    public void BadgeWidth_IsDerivedFromSize(float size, int width) => Assert.Equal(width, new UICountryCode { size = size }.width);

    [Fact]
    public void Badge_KeepsIcon_WhenNextFactionHasNone()
    {
        USpriteMgr.Instance.Destroy();
        var badge = Add<Image>(0, 0, 10, 10).AddComponent<UICountryCode>();
        badge.Init();
        badge.cid = 7;
        badge.cid = 9;
        Until(static () => USpriteMgr.Instance.GetSprite("Icon_Faction", "lion") != null);
        Assert.Equal(("lion", true), (badge.GetComponent<Image>()!.Sprite!.Name, badge.GetComponent<Image>()!.Enabled));
    }

    private UIImageAnimation AddAnimation() => Add<UIImageAnimation>(0, 0, 10, 10);
}
