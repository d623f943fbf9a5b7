namespace AppCode.Tests.ui.Tools;

public sealed class UGUIToolsTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void GetChildByName_PrefersMatchBelowFirstChild()
    {
        var root = new SceneObject("same");
        var first = UGUITools.AddChild(root);
        var inner = UGUITools.AddChild(first);
        var second = UGUITools.AddChild(root);
        (inner.Name, second.Name) = ("same", "same");

        Assert.Equal(inner, UGUITools.GetChildByName("same", root));
        Assert.Null(UGUITools.GetChildByName("other", root));
        Assert.Null(UGUITools.GetChildByName("other", null));
    }

    [Fact]
    public void AddChild_PlacesCopyInParent_AndMoveToMousePointMovesIt()
    {
        var panel = _screen.Add<Image>("panel", _screen.Root, 300, 200).SceneObject;
        var template = _screen.Add<Image>("entry", _screen.Root, 50, 60).SceneObject;
        var copy = UGUITools.AddChild(panel, template);
        Assert.Equal(Vector3.Zero, copy.Transform.LocalPosition);
        Assert.Equal(copy, UGUITools.FindChild(_screen.Root.SceneObject, $"panel/{copy.Name}"));

        _screen.MoveTo(330, 240);
        Assert.Equal(new Vector2(-20, -10), UGUITools.MoveToMousePoint(copy, panel, null));
        Assert.Equal(new Vector3(-20, -10, 0), copy.Transform.LocalPosition);
    }

    [Theory]
    [InlineData("UITipMask", typeof(UITipMask))]
    [InlineData("Image", typeof(Image))]
    [InlineData("Platform.Camera", typeof(Camera))]
    [InlineData("Nothing", null)]
    [InlineData("", null)]
    public void GetTypeFromAssembly_FindsComponentTypeByName(string name, Type? type)
    {
        Assert.Equal(type, UGUITools.GetTypeFromAssembly(name));
        var go = new SceneObject();
        if (type == null)
        {
            Assert.Null(UGUITools.AddMissingComponent(go, name));
            Assert.Throws<ArgumentException>(() => UGUITools.AddComponent(go, name));
            return;
        }

        var component = UGUITools.AddMissingComponent(go, name);
        Assert.IsType(type, component);
        Assert.Same(component, UGUITools.AddMissingComponent(go, name));
        Assert.Equal([component], UGUITools.FindComponentsInChild(name, go));
    }

    [Theory]
    [InlineData(nameof(UGUITools))]
    [InlineData(null)]
    public void AddMissingComponent_ReturnsNull_ForOtherTypes(string? name) =>
        Assert.Null(UGUITools.AddMissingComponent(new SceneObject(), name!));

    [Fact]
    public void GetTypeName_OmitsPrefixes()
    {
        Assert.Equal("TipMask", UGUITools.GetTypeName(new SceneObject().AddComponent<UITipMask>()));
        Assert.Equal("SceneObject", UGUITools.GetTypeName(new SceneObject()));
        Assert.Equal("Null", UGUITools.GetTypeName(null));
        Assert.Equal("Platform.SceneObject/Find", UGUITools.GetFuncName(new SceneObject(), "Find"));
    }

    [Fact]
    public void SetLayerWithIgnore_StillChangesChildrenOfIgnoredObject()
    {
        var top = new SceneObject();
        var ignored = UGUITools.AddChild(top);
        var inner = UGUITools.AddChild(ignored);
        ignored.Layer = 8;
        UGUITools.SetLayerWithIgnore(top, 5, 8);
        Assert.Equal((5, 8, 5), (top.Layer, ignored.Layer, inner.Layer));
    }

    [Fact]
    public void ClonedEffect_AppliesLayerOrderAndPlayback_ToAllChildren()
    {
        var window = _screen.Add<Image>("window", _screen.Root).SceneObject;
        var template = UGUITools.AddChild(window);
        UGUITools.AddChild(template).AddComponent<ParticleSystem>();
        var effect = UGUITools.SimpleClone(template);
        Assert.Equal((window.Transform, Vector3.Zero), (effect.Transform.Parent, effect.Transform.LocalPosition));

        var sparks = effect.GetInChildren<ParticleSystem>()!;
        sparks.Stop();
        UGUITools.PlayParticleSystems(effect);
        UGUITools.RefreshLayerAndOrder(effect, "Default", 7);
        UGUITools.SetLayer(effect, 5);
        Assert.Equal((true, 7, 5, 5), (sparks.IsPlaying, sparks.SortingOrder, effect.Layer, sparks.SceneObject.Layer));
    }

    [Fact]
    public void SetToggleValue_NotifiesOnce()
    {
        var toggle = _screen.Add<Toggle>("toggle", _screen.Root);
        var values = new List<bool>();
        toggle.OnValueChanged.AddListener(values.Add);
        UGUITools.SetToggleValue(null, true);
        UGUITools.SetToggleValue(toggle, !toggle.IsOn);
        Assert.Equal((true, toggle.IsOn), (toggle.Enabled, Assert.Single(values)));
    }

    [Fact]
    public void Destroy_DetachesChildImmediately()
    {
        var top = new SceneObject();
        var child = UGUITools.AddChild(top);
        UGUITools.Destroy(child);
        Assert.Equal(0, top.Transform.ChildCount);
        Assert.False(UGUITools.IsNil(child));
        _screen.Game.RunFrames();
        Assert.True(UGUITools.IsNil(child));
    }

    [Fact]
    public void UpdateVerticalLayeroutGroup_SumsHeightsOfLayoutElements()
    {
        var column = _screen.Add<VerticalLayoutGroup>("column", _screen.Root);
        var image = _screen.Add<Image>("picture", column.UIRect);
        image.Sprite = new Sprite(new Texture2D(8, 8), new Rect(0, 0, 8, 8), Vector2.Zero);
        image.AddComponent<LayoutElement>().preferredHeight = 70;
        image.SceneObject.SetActive(false);
        _screen.Add<LayoutElement>("space", column.UIRect).preferredHeight = 40;
        UGUITools.UpdateVerticalLayeroutGroup(column.SceneObject);
        Assert.Equal(110, column.UIRect.Rect.height);
    }

    [Fact]
    public void IsContainUI_IncludesTouchingEdges()
    {
        var outer = _screen.Add<Image>("outer", _screen.Root, 100, 100, 200, 200).UIRect;
        var inner = _screen.Add<Image>("inner", _screen.Root, 100, 200, 100, 100).UIRect;
        Assert.True(UGUITools.IsContainUI(outer, inner));
        inner.AnchoredPosition -= Vector2.UnitX;
        Assert.False(UGUITools.IsContainUI(outer, inner));
        Assert.False(UGUITools.IsContainUI(outer, null));
    }

    /// <summary>In a scaled window, the elements' positions are rounded.</summary>
    [Fact]
    public void IsContainUI_IncludesElementOfSameSize_InScaledWindow()
    {
        _screen.Canvas.AddComponent<CanvasScaler>().ReferenceResolution = new Vector2(1334, 750);
        var outer = _screen.Add<Image>("outer", _screen.Root, 100, 100, 101, 101).UIRect;
        var inner = _screen.Add<Image>("inner", outer, 0, 0, 101, 101).UIRect;
        _screen.Game.RunFrames();
        Assert.True(UGUITools.IsContainUI(outer, inner));
    }

    [Theory]
    [InlineData(1, 1, true)]
    [InlineData(5, 1, false)]
    [InlineData(2, 3, false)]
    public void IsLocalPositionInPolygon2D_HandlesConcavePolygon(float x, float y, bool isInside)
    {
        var shape = new SceneObject().AddComponent<PolygonShape>();
        shape.Points = [new(0, 0), new(4, 0), new(4, 4), new(2, 2), new(0, 4)];
        Assert.Equal(isInside, UGUITools.IsLocalPositionInPolygon2D(x, y, shape));
    }

    [Fact]
    public void StopScreenShot_PreventsCallback()
    {
        var shots = new List<Texture2D>();
        UGUITools.ScreenShot(new Rect(0, 0, 20.7f, 10), shots.Add);
        UGUITools.StopScreenShot(UGUITools.ScreenShot(new Rect(0, 0, 4, 4), shots.Add));
        _screen.Game.RunFrames(2);
        var shot = Assert.Single(shots);
        Assert.Equal((20, 10, false), (shot.Width, shot.Height, shot.HasAlpha));
    }

    [Theory]
    [InlineData(13, 0, 0, 1, 0, 10, 5, -20, 45)]
    [InlineData(79, 0, 1, 1, 1, 10, -45, -20, -5)]
    [InlineData(28, 0.5, 0, 0.5, 1, -20, 10, 20, -20)]
    [InlineData(55, 0, 0, 1, 1, 0, 0, 0, 0)]
    public void SetSingleStrench_SetsAnchorsAndOffsets(
        int side, float left, float bottom, float right, float top, float minX, float minY, float maxX, float maxY)
    {
        var rect = _screen.Add<Image>("element", _screen.Root).UIRect;
        RectTransformHelper.SetSingleStrench(rect, side, 10, 20, 5, 40);
        Assert.Equal((new Vector2(left, bottom), new Vector2(right, top)), (rect.AnchorMin, rect.AnchorMax));
        Assert.Equal((new Vector2(minX, minY), new Vector2(maxX, maxY)), (rect.OffsetMin, rect.OffsetMax));
    }

    [Fact]
    public void RectTransformHelpers_SetInsetsSizeAndPosition()
    {
        var rect = _screen.Add<Image>("element", _screen.Root).UIRect;
        RectTransformHelper.SetFullStrench(rect, 1, 2, 3, 4);
        Assert.Equal((new Vector2(1, 3), new Vector2(-2, -4)), (rect.OffsetMin, rect.OffsetMax));
        GameObjectHelper.rectTransformSize(rect.SceneObject, 30, 20);
        GameObjectHelper.anchoredPosition3D(rect.SceneObject, 5, 6, 7);
        Assert.Equal((new Vector2(30, 20), new Vector3(5, 6, 7)), (rect.SizeDelta, rect.AnchoredPosition3D));

        UGUITools.SetRectTransformAnchor(rect.SceneObject, Vector2.Zero, new Vector2(0.5f, 1));
        UGUITools.SetRectTransformOffset(rect.SceneObject, new Vector2(10, 20), new Vector2(-30, -40));
        Assert.Equal(new Rect(10 - 640, 20 - 360, 600, 660), rect.GetBoundsIn(_screen.Root));
        UGUITools.SetRectTransSize(rect.SceneObject, 50, 60);
        Assert.Equal(new Vector2(50, 60), rect.Rect.Size);
        GameObjectHelper.pivot(rect.SceneObject, 0, 1);
        Assert.Equal(Vector2.UnitY, rect.Pivot);
    }

    [Fact]
    public void SetSingleAnchorAndOffset_ChangeOnlyOneEdge()
    {
        var rect = _screen.Add<Image>("element", _screen.Root).UIRect;
        RectTransformHelper.SetAxisPivot(rect, 1, 1);
        RectTransformHelper.SetAnchor(rect, 0.1f, 0.9f, 0.2f, 0.8f);
        RectTransformHelper.SetOffset(rect, 1, 2, 3, 4);
        Check(0.1f, 0.2f, 0.9f, 0.8f, 1, 3, 2, 4);

        for (var edge = 0; edge < 5; edge++)
        {
            RectTransformHelper.SetSingleAnchor(rect, edge, edge / 4f);
            RectTransformHelper.SetSingleOffset(rect, edge, 10 + edge);
        }

        Check(0, 0.75f, 0.25f, 0.5f, 10, 13, 11, 12);
        for (var axis = 0; axis < 3; axis++)
        {
            RectTransformHelper.SetAxisAnchor(rect, axis, axis / 4f, 1);
            RectTransformHelper.SetAxisOffset(rect, axis, axis, 20 + axis);
        }

        Check(0, 0.25f, 1, 1, 0, 1, 20, 21);

        void Check(float left, float bottom, float right, float top, float minX, float minY, float maxX, float maxY)
        {
            Assert.Equal((new Vector2(left, bottom), new Vector2(right, top)), (rect.AnchorMin, rect.AnchorMax));
            Assert.Equal((new Vector2(minX, minY), new Vector2(maxX, maxY)), (rect.OffsetMin, rect.OffsetMax));
            Assert.Equal(new Vector2(0.5f, 1), rect.Pivot);
        }
    }

    [Fact]
    public void ConvertLocalRectToCanvas_ReturnsWindowPixels()
    {
        _screen.Root.Position = Vector3.Zero;
        _screen.Add<Image>("MiddleLayer", _screen.Root, 0, 0, 1280, 720);
        var element = _screen.Add<Image>("element", _screen.Root, 320, 180, 100, 50).UIRect;
        _screen.Game.Window.Resize(2560, 1440, false);
        Assert.Equal(new Rect(640, 360, 200, 100), UGUITools.ConvertLocalRectToCanvas(element));
    }

    [Fact]
    public void SetCornerAll_Throws_ForInvalidCorner()
    {
        var rect = _screen.Add<Image>("element", _screen.Root).UIRect;
        RectTransformHelper.SetCornerAndPos(rect, 6, 3, 4);
        Assert.Equal((new Vector2(1, 0.5f), new Vector3(3, 4, 0)), (rect.AnchorMin, rect.LocalPosition));
        Assert.Throws<ArgumentOutOfRangeException>(() => RectTransformHelper.SetCornerAll(rect, 10, 0, 0, 0, 0));
        Assert.Equal(new Vector2(0.5f), rect.Pivot);
    }
}
