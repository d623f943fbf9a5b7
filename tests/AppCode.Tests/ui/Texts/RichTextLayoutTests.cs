namespace AppCode.Tests.ui.Texts;

public sealed class RichTextLayoutTests : TextTest
{
    [Fact]
    public void InlineImage_CoversItsReservedSpace()
    {
        var rich = AddRichText();
        rich.text = "ab#pgold#ncd#pgold,10#n";
        var (before, after) = (EdgesOf(rich, 'b'), EdgesOf(rich, 'c'));
        var image = Find(rich, "_imgs/0")!;

        Assert.Equal(new Vector2(40, 20), image.Rect.Size);
        Assert.Equal(new Vector2(20, 10), Find(rich, "_imgs/1")!.Rect.Size);
        Assert.Equal("coin", image.GetComponent<Image>()!.Sprite!.Name);
        Assert.InRange(image.LocalPosition.X, before.Right + 19, after.Left - 19);

        rich.text = "#pgold#n";
        Assert.Equal(["_imgs", "_imgs/0"], ShownBelow(rich.Transform).Select(shown => shown.Path));
        Assert.Same(image, Find(rich, "_imgs/0"));

        rich.text = "#s60#n一#n#r#pgold#n";
        var line = rich.GetComponent<Text>()!.Generator.Lines[1];
        Assert.InRange(image.LocalPosition.Y, line.Top - line.Height, line.Top);
        rich.text = "";
        Assert.Empty(ShownBelow(rich.Transform));
    }

    [Theory]
    [InlineData(0, 0, 0, 1)]
    [InlineData(0.5f, 0.5f, 0, 0)]
    [InlineData(0, 1, 0.5f, 0.5f)]
    public void ImagesAndLinks_StayInPlace_ForAnyPivotAndAnchors(float pivotX, float pivotY, float anchor, float stretch)
    {
        var rich = AddRichText();
        var rect = rich.rectTransform;
        rect.AnchorMin = new Vector2(anchor);
        rect.AnchorMax = new Vector2(anchor + stretch * 0.5f);
        rect.Pivot = new Vector2(pivotX, pivotY);
        _game.RunFrames(5);
        rich.text = "#pgold#n#lx#nlink#n";
        AssertInPlace();

        rect.SizeDelta += new Vector2(200, 100);
        _game.RunFrames(5);
        AssertInPlace();

        void AssertInPlace()
        {
            // Text starts in the upper left corner.
            var corner = rect.TransformPoint(new Vector3(rect.Rect.x, rect.Rect.YMax, 0));
            AssertAt(Find(rich, "_imgs/0")!.Position, 20);
            AssertAt(Find(rich, "_links/0/0_0")!.Position, 60);

            void AssertAt(Vector3 center, float x)
            {
                Assert.InRange(center.X - corner.X, x - 10, x + 10);
                Assert.InRange(corner.Y - center.Y, 5, 20);
            }
        }
    }

    [Fact]
    public void Link_IsClickable_InEachOfItsLines()
    {
        var clicked = new List<string>();
        var rich = AddRichText(width: 200);
        rich.SetLinkCallback(clicked.Add);
        rich.text = "一二三 #litem:42#n" + new string('字', 25) + "#n #lother#nx#n";
        _game.RunFrames();
        Assert.Equal(["_links", "_links/0", "_links/0/0_0", "_links/0/0_1", "_links/0/0_2", "_links/1", "_links/1/1_0"],
            ShownBelow(rich.Transform).Select(shown => shown.Path));

        Click(CenterOf(Find(rich, "_links/0/0_2")!));
        Click(CenterOf(Find(rich, "_links/1/1_0")!));
        Click(CenterOf(rich.rectTransform));
        Assert.Equal(["item:42", "other"], clicked);

        rich.allowLink = false;
        rich.Repaint();
        Assert.Empty(ShownBelow(rich.Transform));
    }

    [Fact]
    public void DragAndWheelOverLink_ReachList()
    {
        var clicked = false;
        var list = Add<DragRecorder>(100, 100, 600, 400);
        var rich = AddRichText();
        rich.Transform.SetParent(list.Transform);
        rich.SetLinkCallback(_ => clicked = true);
        rich.text = "#lx#n一二三四五六#n";
        _game.RunFrames();

        var position = CenterOf(Find(rich, "_links/0/0_0")!);
        Move(position);
        _game.Window.PendingEvents.Enqueue(sink => sink.OnWheelScrolled(Vector2.UnitY));
        _game.RunFrames();
        Button(true);
        Move(position + new Vector2(0, 30));
        Move(position);
        Button(false);
        Assert.Equal(["wheel", "press", "begin", "drag", "drag", "end"], list.Events);
        Assert.False(clicked);

        void Move(Vector2 to)
        {
            _game.Window.PendingEvents.Enqueue(sink => sink.OnPointerMoved(to));
            _game.RunFrames();
        }

        void Button(bool isDown)
        {
            _game.Window.PendingEvents.Enqueue(sink => sink.OnPointerButtonChanged(0, isDown));
            _game.RunFrames();
        }
    }

    [Fact]
    public void Underline_AppliesColorWidthAndEffects()
    {
        var rich = AddRichText(width: 200);
        rich.Dispose();
        rich.AddComponent<Outline>().EffectColor = new Color(0, 0, 1);
        rich.Init();
        rich.text = "#ublue,3#n" + new string('字', 12) + "#n#u#n一#n";

        var bars = Bars();
        Assert.Equal([3, 3, 1], bars.Select(bar => bar.Rect.height));
        Assert.Equal(new Color(0, 0, 1), bars[0].GetComponent<Image>()!.Color);
        Assert.Equal(new Color(0, 0, 1), bars[0].GetComponent<Outline>()!.EffectColor);
        Assert.Equal(rich.color, bars[2].GetComponent<Image>()!.Color);
        var line = rich.GetComponent<Text>()!.Generator.Lines[0];
        Assert.Equal(line.Top - line.Height - 1, bars[0].LocalPosition.Y, 0.01);

        // Underlines keep the color that the text had when it was set.
        var color = new Color(1, 0, 0);
        rich.color = color;
        rich.text = "#u#n一#n#u#n二#n";
        rich.color = new Color(0, 1, 0);
        _game.RunFrames(5);
        Assert.Equal([(1, color), (1, color)], Bars().Select(bar => (bar.Rect.height, bar.GetComponent<Image>()!.Color)));

        UIRect[] Bars() => [.. ShownBelow(rich.Transform).Where(shown => shown.Path.Count('/') == 2).Select(shown => shown.Rect)];
    }

    /// <summary>The game notifies scripts of a new window size during the layout, before the canvas's scale is updated.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WindowResize_KeepsInlineElementsInPlace(bool isNotified)
    {
        var rich = AddRichText();
        rich.text = "一二#pgold#n#lx#n三#n";
        _game.RunFrames();
        var positions = Positions();
        _game.Window.Resize(2560, 1000, false);
        if (isNotified)
            Root.AddComponent<ScreenSizeNotifier>();
        else
            RichText.RefreshScreenSize();
        _game.RunFrames(isNotified ? 2 : 0);
        rich.Repaint();

        Assert.Equal(3, positions.Length);
        foreach (var (before, now) in positions.Zip(Positions()))
            Assert.True(Vector2.Distance(before, now) < 2, $"{before} {now}");

        Vector2[] Positions() => [.. ShownBelow(rich.Transform)
            .Where(shown => shown.Path.Contains('/')).Select(shown => new Vector2(shown.Rect.LocalPosition.X, shown.Rect.LocalPosition.Y))];
    }

    [Fact]
    public void ImagesAndLinks_StayInPlace_OnCanvasWithOtherScale()
    {
        var rich = AddRichText();
        rich.text = "一二#pgold#n#lx#n三#n";
        var positions = Positions();
        var canvas = new SceneObject("other").AddComponent<Canvas>();
        canvas.ScaleFactor = 2;
        rich.rectTransform.SetParent(canvas.Transform, keepWorldPosition: false);
        rich.text = "一二#pgold#n#lx#n三#n";

        Assert.Equal(2, positions.Length);
        foreach (var (before, now) in positions.Zip(Positions()))
            Assert.True(Vector3.Distance(before, now) < 2, $"{before} {now}");

        Vector3[] Positions() => [Find(rich, "_imgs/0")!.LocalPosition, Find(rich, "_links/0/0_0")!.LocalPosition];
    }

    [Fact]
    public void FirstText_ReservesSameSpaceAsNext_AfterWindowResize()
    {
        _game.Window.Resize(2560, 1440, false);
        _game.RunFrames();
        Assert.Equal(Write(), Write());

        // Scripts set the text before the component has started.
        string Write()
        {
            var rich = Add<Text>(100, 100, 600, 400).AddComponent<RichText>();
            rich.text = "#pgold#n";
            return rich.text;
        }
    }

    [Fact]
    public void Ellipsis_ReplacesOverflow_UntilTextFits()
    {
        var rich = AddRichText(200, 60);
        rich.autoEllipsis = true;
        var text = new string('字', 100);
        rich.text = text;
        Assert.Equal(new string('字', 19) + "…", rich.text);

        // Text with another color is removed as a whole.
        rich.text = $"一二三#cred#n{text}#n";
        Assert.Equal("一二…", rich.text);
        rich.text = $"#cred#n{text}#n";
        Assert.Equal($"<color=red>{text}</color>", rich.text);

        // The ellipsis replaces a character, not a part of a code.
        rich.text = $"#a#n#b#n#n#cred#n{text}#n";
        Assert.Equal($"<b></b><color=red>{text}</color>", rich.text);
        rich.text = "一#r二三#cred#n#r#n";
        Assert.Equal("一\n二…<color=red>", rich.text);

        rich.text = string.Concat(Enumerable.Repeat("😀", 100));
        Assert.Equal('…', rich.text[^1]);
        Assert.DoesNotContain(rich.text.EnumerateRunes(), rune => rune.Value == 0xFFFD);
        rich.text = $"#x\ude00#n#cred#n{text}#n";
        Assert.Equal("…", rich.text);

        rich.text = text;
        rich.Dispose();
        rich.Init();
        rich.Repaint();

        rich.text = text;
        rich.rectTransform.SizeDelta = new Vector2(900, 600);
        _game.RunFrames(5);
        Assert.Equal(text, rich.text);
    }

    [Fact]
    public void Faces_AreAnimated_AndBadgesShowTheirFaction()
    {
        var rich = AddRichText();
        rich.text = "#f12#n#g7#n#g7,20,Us#n#g9#n";
        var face = Find(rich, "_imgs/0")!.GetComponent<Image>()!;
        var frames = new HashSet<string>();
        for (var i = 0; i < 60; i++)
        {
            _game.RunFrames();
            frames.Add(face.Sprite!.Name);
        }

        Assert.Equal(["#120001", "#120002", "#120003"], frames.Order());
        Assert.Equal(("lion", "North"), Badge(0));
        Assert.Equal(("lion", "Us"), Badge(1));
        Assert.Equal(20, Find(rich, "_ccs/1")!.Rect.width);
        Assert.False(Find(rich, "_ccs/2")!.GetComponent<Image>()!.Enabled);

        // An image that replaces a face doesn't keep its material.
        Assert.Equal("Global_Face_mat", face.Material!.Name);
        rich.text = "#pgold#n";
        Assert.Equal(("coin", null), (face.Sprite!.Name, face.Material));

        // A faction without an icon doesn't keep the previous icon, either.
        rich.text = "#g9#n";
        Assert.Equal((false, ""), (Find(rich, "_ccs/0")!.GetComponent<Image>()!.Enabled, Badge(0).Item2));

        // The previous icon must not reappear when it is loaded later.
        USpriteMgr.Instance.Destroy();
        rich.text = "#g7#n";
        rich.text = "#g9#n";
        Until(static () => USpriteMgr.Instance.GetSprite("Icon_Faction", "lion") != null);
        Assert.False(Find(rich, "_ccs/0")!.GetComponent<Image>()!.Enabled);

        (string, string) Badge(int index) => (
            Find(rich, $"_ccs/{index}")!.GetComponent<Image>()!.Sprite!.Name, Find(rich, $"_ccs/{index}/Text")!.GetComponent<Text>()!.Content);
    }

    [Fact]
    public void LayoutChange_RepaintsOnce_AfterDelay()
    {
        var rich = AddRichText();
        rich.text = "一二三#pgold#n";
        _game.RunFrames();
        var image = Find(rich, "_imgs/0")!;
        var position = image.LocalPosition;
        rich.alignment = TextAlignment.UpperRight;
        rich.repaintDelayFrame = 3;
        _game.RunFrames(3);
        Assert.Equal(position, image.LocalPosition);
        _game.RunFrames();
        Assert.NotEqual(position, image.LocalPosition);
    }

    [Fact]
    public void CopiedRichText_CreatesItsOwnObjects()
    {
        var rich = AddRichText();
        rich.text = "#pgold#n";
        var copy = rich.SceneObject.Instantiate(parent: Root).GetComponent<RichText>()!;
        copy.text = "#pgold#n#pgold#n";
        Assert.Equal(["_imgs", "_imgs/0", "_imgs/1"], ShownBelow(copy.Transform).Select(shown => shown.Path));
    }

    private static Vector2 CenterOf(UIRect rect)
    {
        var center = rect.TransformPoint(new Vector3(rect.Rect.Position + rect.Rect.Size / 2, 0));
        return new Vector2(center.X, center.Y);
    }

    private static (float Left, float Right) EdgesOf(RichText rich, char character)
    {
        var generator = rich.GetComponent<Text>()!.Generator;
        var info = generator.Characters[rich.text.LastIndexOf(character)];
        return (info.CursorPosition.X, info.CursorPosition.X + info.Width);
    }

    private sealed class ScreenSizeNotifier : UIComponent
    {
        protected override void OnRectChanged()
        {
            var scaler = GetComponent<CanvasScaler>()!;
            if (scaler.HeightWeight == 0)
                RichText.RefreshScreenSize();
            scaler.HeightWeight = 1;
        }
    }

    private sealed class DragRecorder
        : Component, IInitializePotentialDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IScrollHandler
    {
        public List<string> Events { get; } = [];

        public void OnInitializePotentialDrag(PointerEvent eventData) => Events.Add("press");

        public void OnBeginDrag(PointerEvent eventData) => Events.Add("begin");

        public void OnDrag(PointerEvent eventData) => Events.Add("drag");

        public void OnEndDrag(PointerEvent eventData) => Events.Add("end");

        public void OnScroll(PointerEvent eventData) => Events.Add("wheel");
    }
}
