namespace AppCode.Tests.ui.FlyTexts;

public sealed class FlyTextTests : IDisposable
{
    private readonly Screen _screen = new();
    private readonly FlyTextMgr _manager;

    public FlyTextTests()
    {
        _screen.Root.SetParent(new SceneObject("UIRoot").Transform);
        var root = _screen.Add<Image>("FLY", _screen.Root).UIRect;
        var track = _screen.Add<FlyTweenAlpha>("gain", root);
        track.AddComponent<FlyTweenPosition>().positionOffset = new Vector3(0, 64, 0);
        track.AddComponent<FlyTweenScale>().scaleEndValue = 2;
        _screen.Add<Image>("frame", (UIRect)track.Transform);
        track.SceneObject.SetActive(false);
        _manager = FlyTextMgr.Instance;
        _manager.InitRoot();
    }

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void Play_FadesAndRises_AndReusedTextIsVisible()
    {
        var text = _manager.Fly("+5", null, "gain", 0, false);
        text.SetColor(new Color(0, 1, 0), Color.Black);
        text.Play();
        _screen.Game.RunFrames(12);
        Assert.Equal(new Color(0, 1, 0), Shown().Color);
        _screen.Game.RunFrames(30);
        Assert.True(text.IsPlayEnd());
        Assert.Equal(0, Shown().Color.a);
        Assert.Equal((new Vector3(0, 64, 0), 2), (text.GetUIPos(), Shown().Transform.Parent!.LocalScale.X));

        var used = Shown();
        text.Dispose();
        _manager.Fly("+6", null, "gain", 0, false).Play();
        _screen.Game.RunFrames();
        Assert.Same(used, Shown());
        Assert.Equal((1, "+6"), (Shown().Color.a, Shown().Content));
        Assert.Equal(1, Shown().Transform.Parent!.Find("frame")!.GetComponent<Image>()!.Color.a);
        Assert.Equal(1, Shown().GetComponent<Outline>()!.EffectColor.a);

        Text Shown() => SceneObject.Find("UIRoot/Canvas/FLY")!.GetInChildren<Text>()!;
    }

    [Fact]
    public void TextStyle_IsApplied_AndFadesTogether()
    {
        var text = _manager.Fly("+5", "gem", "gain", 0, false);
        text.AddPrefix("won", 30, new Color(0, 1, 0), Color.Black, Color.White, new Color(0, 0, 1));
        text.SetFontSize(40);
        text.SetScale(2, 3);
        text.SetAlpha(0.5f);
        text.SetGradientColor(new Color(1, 0, 0), new Color(0, 0, 1));

        var node = text.GetEffectNode()!;
        Assert.Same(node, text.GetEffectNode());
        var root = node.Transform.Parent!;
        Assert.Equal(new Vector3(2, 3, 1), root.LocalScale);
        var children = Enumerable.Range(0, root.ChildCount).Select(i => root.GetChild(i).SceneObject).ToArray();
        Text[] texts = [.. children.Select(static child => child.GetComponent<Text>()).OfType<Text>()];
        Assert.Equal([("won", 30), ("+5", 40)], texts.Select(static text => (text.Content, text.FontSize)));
        Assert.Equal((0.5f, 0.5f), (texts[1].Color.a, children.Single(static child => child.Name == "Image").GetComponent<Image>()!.Color.a));
        var gradient = texts[1].GetComponent<TextGradient>()!;
        Assert.Equal((new Color32(255, 0, 0, 128), true), (gradient.topColor, gradient.Enabled));
    }

    [Theory]
    [InlineData(1.1f, 255)]
    [InlineData(0.5f, 127)]
    [InlineData(-0.1f, 0)]
    public void SetAlpha_AppliesToGradient(float alpha, byte expected)
    {
        var gradient = _screen.Add<Text>("text", _screen.Root).AddComponent<TextGradient>();
        var tween = gradient.AddComponent<FlyTweenAlpha>();
        tween.Init();
        tween.SetAlpha(alpha);
        Assert.Equal((expected, expected), (gradient.topColor.a, gradient.bottomColor.a));
    }

    [Fact]
    public void Dispose_DuringAnimation_DoesNotAffectNextText()
    {
        var text = _manager.Fly("+5", null, "gain", 0, false);
        text.Play();
        _screen.Game.RunFrames(15);
        text.Dispose();

        var next = new FlyText(_screen.Root, "gain", 0, false).GetText("+6");
        _screen.Game.RunFrames(30);
        Assert.Equal(1, _screen.Root.SceneObject.GetInChildren<Text>()!.Color.a);
        Assert.Equal(Vector3.Zero, next.GetUIPos());
    }

    [Fact]
    public void GetFlyTextObj_ReservesLastObjects_ForHighPriority()
    {
        var texts = Enumerable.Range(0, 140).Select(_ => _manager.GetFlyTextObj("gain", 0)!).ToArray();
        foreach (var text in texts.Take(5))
            _manager.RecycleFlyTextObj(text, "gain");
        Assert.Null(_manager.GetFlyTextObj("gain", 0));
        for (var i = 0; i < 5; i++)
            Assert.Contains(_manager.GetFlyTextObj("gain", 1), texts);

        for (var i = 0; i < 11; i++)
            Assert.NotNull(_manager.GetFlyTextObj("gain", 0));
        Assert.Null(_manager.GetFlyTextObj("gain", 1));
        _manager.Fly("late", null, "gain", 1, false).SetAlpha(0.5f);

        // After the game returns to its first screen, all objects are available again.
        _manager.Destroy();
        Assert.NotNull(_manager.GetFlyTextObj("gain", 0));
    }

    [Theory]
    [InlineData(false, 910, 410)]
    [InlineData(true, 150, 72.5f)]
    public void UpdatePos_FollowsWorldPosition_OnScreenAndInRenderTexture(bool isInRenderTexture, float x, float y)
    {
        var camera = new SceneObject("camera").AddComponent<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize) = (true, 360);
        _manager.worldCamera = camera;
        var image = _screen.Add<RawImage>("image", _screen.Root, 0, 0, 200, 100);
        image.UIRect.Pivot = Vector2.Zero;
        _manager.SetRTCamera(camera, image.SceneObject);

        var text = _manager.Fly("+5", null, "gain", 0, isInRenderTexture);
        text.SetWorldPos(new Vector3(320, 90, 5));
        text.SetUIPos(new Vector3(0, 10, 0));
        text.UpdatePos();
        var position = _screen.Root.SceneObject.GetInChildren<Text>()!.Transform.Parent!.LocalPosition;
        Assert.Equal(new Vector3(x, y, 0), Vector3.Round(position * 10) / 10);
    }
}
