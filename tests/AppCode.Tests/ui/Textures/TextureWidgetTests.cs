namespace AppCode.Tests.ui.Textures;

public sealed class TextureWidgetTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void Erase_ClearsPatch_AndResetSetsTextureSize()
    {
        var image = _screen.Add<Image>("cover", _screen.Root);
        image.Material = new Material(Shader.Find("UI/Default"));
        var cover = image.AddComponent<UIEraserTexture>();
        cover.Reset(40, 50, 1);
        Assert.Equal(64 * 64, cover.GetTexturePixels().Length);
        cover.Erase(0.5f, 0.5f, 100, 100, 16, 16);
        Assert.Equal((0, 1), (At(32, 32), At(0, 0)));
        var shown = (Texture2D)image.Material.Properties.GetTexture(Shader.PropertyId("_RendTex"))!;
        Assert.Equal((0, 1), (shown.GetPixel(32, 32).r, shown.GetPixel(0, 0).r));

        // The corners of the patch are cut.
        Assert.Equal((1, 0), (At(24, 39), At(24, 32)));
        cover.Erase(0, 0, 100, 100, 16, 16);
        Assert.Equal(0, At(0, 4));

        cover.Reset(51, 10, 1);
        Assert.Equal(128 * 128, cover.GetTexturePixels().Length);
        Assert.Throws<ArgumentException>(() => cover.SetTexturePixels(new Color[9], 10, 10));

        float At(int x, int y) => cover.GetTexturePixels()[x + y * 64].r;
    }

    [Fact]
    public void UIMask_AddsDarkImage_WhenMissing()
    {
        var image = _screen.Add<UIMask>("mask", _screen.Root).GetComponent<Image>()!;
        Assert.Equal((Color.Black, ImageType.Sliced), (image.Color, image.Type));
    }

    [Fact]
    public void Minimap_ColorsRegions_AndLeavesUnknownOnesTransparent()
    {
        UIMinimapHelper.SetColorMap(new FakeLuaTable { [1d] = Color.White, ["2"] = new Color(1, 0, 0) });
        var image = _screen.Add<RawImage>("map", _screen.Root);
        image.Material = new Material(Shader.Find("UI/Default"));
        var map = image.AddComponent<UIMinimapHelper>();
        map.RefreshData([1]);
        map.Init();
        map.DrawPoint(200, Color.White);
        map.RefreshData([2, 1, 2]);
        var row = (Texture2D)image.Material.Properties.GetTexture(Shader.PropertyId("_MaskTex"))!;
        Check();

        Assert.Throws<KeyNotFoundException>(() => map.RefreshData([1, 3]));
        Assert.Throws<IndexOutOfRangeException>(() => map.RefreshData(new int[257].Select(_ => 1).ToArray()));
        Check();

        map.DrawPoint(200, Color.White);
        Assert.Equal(Color.White, row.GetPixel(200, 0));
        map.CleanTexture();
        Assert.Equal([Color.Clear, Color.Clear], new[] { 0, 200 }.Select(region => row.GetPixel(region, 0)));

        void Check() => Assert.Equal(
            [new Color(1, 0, 0), Color.White, new Color(1, 0, 0), Color.Clear, Color.Clear],
            new[] { 0, 1, 2, 3, 200 }.Select(region => row.GetPixel(region, 0)));
    }

    /// <summary>Scripts can change the copies before they are first shown.</summary>
    [Fact]
    public void CopiesOfTemplate_HaveTheirOwnTextures()
    {
        CheckCopies<Image, UIEraserTexture>("_RendTex", static cover => cover.Reset(40, 50, 1));
        CheckCopies<RawImage, UIMinimapHelper>("_MaskTex", static map => map.Init());
    }

    [Fact]
    public void Drawer_AppliesItsTextureToEffects_EvenIfRequestedEarly()
    {
        var image = _screen.Add<RawImage>("sheet", _screen.Root);
        var sheet = image.AddComponent<UIDrawerTexture>();
        var flags = new[] { AddFlag(), AddFlag(), AddFlag() };
        sheet.SetTextureToEffect(flags[0].SceneObject);
        sheet.SetTextureToEffect(flags[1].SceneObject);
        _screen.Game.RunFrames();
        sheet.SetTextureToEffect(flags[2].SceneObject);
        Assert.NotNull(image.Texture);
        Assert.All(flags, flag => Assert.Equal(image.Texture, flag.Material!.MainTexture));

        static MeshRenderer AddFlag()
        {
            var flag = new SceneObject("flag").AddComponent<MeshRenderer>();
            flag.SharedMaterial = new Material(Shader.Find("Unlit"));
            return flag;
        }
    }

    [Fact]
    public void Drawer_HandlesStroke_WithoutExceptions()
    {
        var sheet = _screen.Add<RawImage>("sheet", _screen.Root, 0, 0, 200, 200).AddComponent<UIDrawerTexture>();
        var ends = 0;
        sheet.onEndDrag.AddListener(() => ends++);
        sheet.allowPaint = true;
        _screen.Game.RunFrames();
        _screen.Press(50, 50);
        _screen.MoveTo(150, 50);
        _screen.MoveTo(60, 50);
        _screen.Release();
        Assert.Equal(1, ends);
        Assert.DoesNotContain(_screen.Game.Messages, message => message.Kind == MessageKind.Exception);
    }

    private void CheckCopies<TImage, T>(string texture, Action<T> show) where TImage : Graphic, new() where T : Component, new()
    {
        var image = _screen.Add<TImage>("template", _screen.Root);
        image.Material = new Material(Shader.Find("UI/Default"));
        image.SceneObject.SetActive(false);
        image.AddComponent<T>();
        var shown = new HashSet<Texture?> { null };
        for (var i = 0; i < 2; i++)
        {
            var copy = image.SceneObject.Instantiate(parent: _screen.Root);
            show(copy.GetComponent<T>()!);
            Assert.True(shown.Add(TextureOf(copy)));
        }

        Assert.Null(TextureOf(image.SceneObject));

        Texture? TextureOf(SceneObject copy) =>
            copy.GetComponent<TImage>()!.Material!.Properties.GetTexture(Shader.PropertyId(texture));
    }
}
