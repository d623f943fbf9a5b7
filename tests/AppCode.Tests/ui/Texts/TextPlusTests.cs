using GameEngine.ResNS;

namespace AppCode.Tests.ui.Texts;

public sealed class TextPlusTests : TextTest
{
    [Theory]
    [InlineData("", 0)]
    [InlineData("a > b < c", 9, "the number of angle brackets is even, but there is no such tag")]
    [InlineData("a > b", 5)]
    [InlineData("<b>ab</b>", 2)]
    [InlineData("<b>ab", 5)]
    [InlineData("<b>ab</i>", 9)]
    [InlineData("ab</b>", 6)]
    [InlineData("<image>ab</i><big>c</b><underline>d</u>", 4, "only the start of a tag's name matters")]
    [InlineData("< b>ab</b>", 10)]
    [InlineData("<sprite name=coin/>a", 1)]
    [InlineData("<sprite name=lost/>a", 1)]
    [InlineData("<face=99/><texture name=x/>a", 1)]
    public void InvalidMarkup_IsShownAsPlainText(string text, int quads, string reason = "")
    {
        var element = AddTextPlus(out var mesh);
        element.text = "before";
        _game.RunFrames();
        element.text = text;
        _game.RunFrames();
        Assert.True(quads == mesh.Quads.Length, reason);
    }

    [Fact]
    public void Tags_SetColorAndSize()
    {
        TextPlus.InitColorCodeDict(new FakeLuaTable { ["warn"] = "#ff0000" });
        var element = AddTextPlus(out var mesh);
        element.text = "<color=warn>a</color><color=#0000ffff>a</color><color=red>a</color><color>a</color><size=40>a</size><size>a</size>";
        _game.RunFrames();

        Color32 white = Color.White;
        Assert.Equal([new Color32(255, 0, 0), new Color32(0, 0, 255), white, white, white, white], mesh.Quads.Select(quad => quad[0].color));
        Assert.InRange(Width(4) / Width(5), 1.6f, 2.4f);
        Assert.Equal(Color.White, TextPlus.GetColorFromCode("#nothing"));

        float Width(int index) => mesh.Quads[index][1].position.X - mesh.Quads[index][0].position.X;
    }

    [Fact]
    public void InlineImages_ArePlacedInLine_AndReused()
    {
        var element = AddTextPlus(out _);
        element.text = "一<sprite name=coin/><sprite atlas=\"Icon_Faction\" name=lion width=30 height=10/><face=12/><sprite name=lost/>二";
        _game.RunFrames();
        Assert.Equal(["sprite", "sprite/0", "sprite/1", "face", "face/0"], ShownBelow(element.Transform).Select(shown => shown.Path));
        Assert.Equal([new Vector2(40, 20), new Vector2(30, 10), new Vector2(20, 20)],
            new[] { "sprite/0", "sprite/1", "face/0" }.Select(path => Find(element, path)!.Rect.Size));
        Assert.Equal(Find(element, "sprite/0")!.LocalPosition.X + 35, Find(element, "sprite/1")!.LocalPosition.X, 1.5);

        var face = Find(element, "face/0")!.GetComponent<Image>()!;
        var frame = face.Sprite;
        _game.RunFrames(20);
        Assert.NotEqual(frame, face.Sprite);

        var first = Find(element, "sprite/0")!.SceneObject;
        element.text = "<sprite name=coin/>";
        _game.RunFrames();
        Assert.Equal(["sprite", "sprite/0"], ShownBelow(element.Transform).Select(shown => shown.Path));
        Assert.Same(first, Find(element, "sprite/0")!.SceneObject);

        // A truncated sprite is hidden.
        element.verticalOverflow = VerticalOverflow.Truncate;
        element.text = new string('字', 2000) + "<sprite name=coin/>";
        _game.RunFrames();
        Assert.Equal(["sprite"], ShownBelow(element.Transform).Select(shown => shown.Path));
    }

    /// <summary>The next text reuses the objects of the previous one.</summary>
    [Fact]
    public void TagsWithoutValues_UseDefaults_NotPreviousValues()
    {
        const string Bare = "<color>一</color><size>二</size><u>三</u><sprite name=coin/>";
        var element = AddTextPlus(out var mesh);
        element.text = Bare;
        _game.RunFrames();
        var fresh = Describe();
        element.text = "<color=#ff0000>一</color><size=40>二</size><u color=#00ff00>三</u><sprite atlas=Icon_Faction name=lion width=7 height=9/>";
        _game.RunFrames();
        Assert.NotEqual(fresh, Describe());
        element.text = Bare;
        _game.RunFrames();
        Assert.Equal(fresh, Describe());

        string Describe()
        {
            var image = Find(element, "sprite/0")!;
            var vertices = mesh.Quads.SelectMany(static quad => quad).Select(static vertex => $"{vertex.position} {(Color)vertex.color}");
            return $"{image.Rect.Size} {image.GetComponent<Image>()!.Sprite!.Name} {string.Join(' ', vertices)}";
        }
    }

    [Fact]
    public void InlineImages_StayInPlace_WhenElementGrows()
    {
        var element = AddTextPlus(out _);
        element.UIRect.Pivot = new Vector2(0, 1);
        element.text = "<sprite name=coin/>";
        _game.RunFrames();
        element.UIRect.SizeDelta += new Vector2(300, 100);
        _game.RunFrames();
        var position = element.UIRect.InverseTransformPoint(Find(element, "sprite/0")!.Position);
        Assert.Equal(20, position.X, 1.0);
        Assert.InRange(position.Y, -20, -5);
    }

    [Fact]
    public void InlineTexture_IsReferencedOnce_AndReleased()
    {
        Pack("Pictures/map.assetbundle", ("map.png", new Texture2D(4, 4).EncodePng()));
        var element = AddTextPlus(out _);
        element.text = "<texture name=\"Pictures/map.assetbundle\" width=30 height=20/>";
        _game.RunFrames();
        var image = Find(element, "texture/0")!.GetComponent<RawImage>()!;
        Assert.False(image.Enabled);
        Until(() => image.Texture != null);

        // Scripts may destroy the object that shows the texture.
        image.SceneObject.DestroyNow();
        element.UIRect.SizeDelta += new Vector2(50, 0);
        _game.RunFrames(3);
        image = Find(element, "texture/0")!.GetComponent<RawImage>()!;
        Assert.Equal((4, 1), (image.Texture!.Width, CountReferences()));

        // In another language, the path refers to a different file.
        LanguageDefine.instance.SetLanguageFunc(static _ => true);
        element.text = "";
        LanguageDefine.instance.SetLanguageFunc(null);
        Assert.Equal(0, CountReferences());

        // In this case, a pending request can't be canceled, so the texture arrives while another one is shown.
        Pack("Pictures/late.assetbundle", ("late.png", new Texture2D(8, 8).EncodePng()));
        element.text = "<texture name=\"Pictures/late.assetbundle\" width=30 height=20/>";
        _game.RunFrames();
        LanguageDefine.instance.SetLanguageFunc(static _ => true);
        element.text = "";
        LanguageDefine.instance.SetLanguageFunc(null);
        element.text = "<texture name=\"Pictures/map.assetbundle\" width=30 height=20/>";
        _game.RunFrames();
        Assert.Equal(1, CountReferences());
        ResItem? late = null;
        Manager.LoadRes("Pictures/late.assetbundle", result => late = result.item);
        Until(() => late != null);
        Assert.Equal((1, 4), (late!.refCount, image.Texture!.Width));

        // If the text is destroyed before its texture arrives, nothing remains.
        element.text = "<texture name=Late.assetbundle width=30 height=20/>";
        _game.RunFrames();
        element.SceneObject.DestroyNow();
        _game.RunFrames(5);
        Assert.DoesNotContain(_game.Messages, message => message.Kind == MessageKind.Error);

        // Loading the texture adds a reference, which is released again before counting.
        static int CountReferences()
        {
            ResItem? item = null;
            Manager.LoadRes("Pictures/map.assetbundle", result => item = result.item);
            Manager.ReleaseResRef("Pictures/map.assetbundle");
            return item!.refCount;
        }
    }

    [Fact]
    public void Link_IsClickable_InEachLine()
    {
        var clicked = new List<string?>();
        var element = AddTextPlus(out var mesh, width: 200);
        element.RaycastTarget = true;
        element.SetClickHandler(clicked.Add);
        element.text = $"一二<link=shop><link=inner>{new string('字', 12)}</link></link>三";
        _game.RunFrames();

        foreach (var index in new[] { 0, 3, 13, 14 })
        {
            var center = element.UIRect.TransformPoint((mesh.Quads[index][0].position + mesh.Quads[index][2].position) / 2);
            Click(new Vector2(center.X, center.Y));
        }

        Assert.Equal(["shop", "shop"], clicked);
    }

    [Fact]
    public void Underlines_UseTheirColor_AndAreBelowEachLine()
    {
        var element = AddTextPlus(out var mesh, width: 200);
        element.underlineWidth = 2;
        element.text = $"<u color=#ff0000><u color=#00ff00>{new string('字', 12)}</u></u><u>一</u>";
        _game.RunFrames();

        Assert.Equal(15, mesh.Quads.Length);
        var line = mesh.Quads[13];
        Assert.Equal(new Color32(255, 0, 0), line[0].color);
        Assert.Equal(2, Math.Abs(line[0].position.Y - line[2].position.Y), 0.01);
        Assert.True(line.Max(vertex => vertex.position.Y) < mesh.Quads[0][2].position.Y);
        Assert.Equal(mesh.Quads[9][2].position.X, line.Max(vertex => vertex.position.X));

        element.underlineWidth = 3;
        _game.RunFrames();
        Assert.Equal(3, Math.Abs(mesh.Quads[13][0].position.Y - mesh.Quads[13][2].position.Y), 0.01);
    }

    [Fact]
    public void Characters_AreDrawnCorrectly_AfterFontTextureGrows()
    {
        var element = AddTextPlus(out var mesh);
        element.text = "q";
        element.SceneObject.SetActive(false);
        element.SceneObject.SetActive(true);
        _game.RunFrames();
        for (var size = 20; size < 80; size++)
            Font.Default.RequestCharacters("ABCDEFGHIJKLMNOPQRSTUVWXYZ", size);
        _game.RunFrames();
        Assert.True(Font.Default.TryGetCharacter('q', out var glyph, 20));
        Assert.Equal(new Vector4(glyph.UvTopLeft, 0, 0), mesh.Quads[0][0].uv0);

        // A larger window needs larger glyphs.
        _game.Window.Resize(2560, 1440, false);
        _game.RunFrames(2);
        Assert.True(Font.Default.TryGetCharacter('q', out glyph, 40));
        Assert.Equal(new Vector4(glyph.UvTopLeft, 0, 0), mesh.Quads[0][0].uv0);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(2560, 1440)]
    public void TruncatedText_EndsWithEllipsis(int width, int height)
    {
        _game.Window.Resize(width, height, false);
        var element = AddTextPlus(out var mesh, 200, 60);
        element.verticalOverflow = VerticalOverflow.Truncate;
        element.text = new string('字', 100);
        _game.RunFrames();
        Assert.Equal(20, mesh.Quads.Length);

        element.autoEllipsis = true;
        _game.RunFrames();
        Assert.Equal(21, mesh.Quads.Length);
        var (last, dot) = (mesh.Quads[17], mesh.Quads[18]);
        Assert.InRange((dot[0].position.Y + dot[2].position.Y) / 2, last[2].position.Y, last[0].position.Y);
        Assert.InRange(dot[0].position.X, last[2].position.X, last[2].position.X + 5);
    }

    [Fact]
    public void PreferredSize_RespectsTags()
    {
        var element = AddTextPlus(out _);
        element.text = "<size=40>字</size>";
        Assert.Equal(new Vector2(element.preferredWidth, element.preferredHeight), element.CalcTextSize(element.text));
        Assert.Equal([40, 20], element.CalcTextSizeArray([element.text, "字"]).Select(size => size.X));
        Assert.Equal([new Vector2(0, 1), new Vector2(1, 0.5f), default],
            new[] { TextAlignment.UpperLeft, TextAlignment.MiddleRight, (TextAlignment)9 }.Select(TextPlus.GetTextAnchorPivot));
    }

    [Theory]
    [InlineData("<")]
    [InlineData("<b>")]
    [InlineData("<b></b>")]
    [InlineData("<color=a=\"")]
    [InlineData("<aaaaaaaaaaaa>")]
    public void LongText_WithInvalidTags_IsProcessedQuickly(string part)
    {
        var element = AddTextPlus(out _);
        var text = string.Concat(Enumerable.Repeat(part, 2000));
        element.text = text;
        element.text = text + string.Concat(Enumerable.Repeat("</b>", 2000));
        _game.RunFrames();
        Assert.DoesNotContain(_game.Messages, message => message.Kind == MessageKind.Error);
    }

    private TextPlus AddTextPlus(out MeshReader mesh, float width = 600, float height = 400)
    {
        var element = Add<TextPlus>(100, 100, width, height);
        element.AssignDefaultFont();
        element.fontSize = 20;
        element.supportRichText = true;
        element.verticalOverflow = VerticalOverflow.Overflow;
        mesh = element.AddComponent<MeshReader>();
        return element;
    }
}
