namespace AppCode.Tests.resources;

public sealed class USpriteMgrTests : ResTest
{
    private const string Folder = "UI/Atlas/asset/";

    private readonly USpriteMgr _sprites = USpriteMgr.Instance;
    private readonly List<string> _calls = [];

    public USpriteMgrTests()
    {
        PackAtlas(Folder + "Icon_PreSprite", "wait");
        PackAtlas(Folder + "Icon_Item", "sword", "none");
    }

    [Fact]
    public void CommonAtlases_AreAvailable_AfterInitAtlas()
    {
        Prepare("Icon_Item", "Lost");
        Assert.Equal(["one", "one", "one", "all"], _calls);
        Assert.Null(_sprites.GetSprite("Icon_Item", "sword"));
        _sprites.PrepareAtlas([], [], null, () => _calls.Add("never"));

        _sprites.InitAtlas();
        Assert.Equal("sword", _sprites.GetSprite("Icon_Item", "sword")!.Name);
        Assert.Null(_sprites.GetSprite("Icon_Item", "Icon_Item"));
        Assert.Equal(4, _calls.Count);
    }

    [Fact]
    public void MissingSprite_IsLoggedOnce()
    {
        Prepare("Icon_Item");
        _sprites.InitAtlas();
        _game.Messages.Clear();
        foreach (var name in new[] { "Sword", "Sword", "lost", null, "sword" })
            _sprites.GetSprite("Icon_Item", name);
        _sprites.GetSprite("Icon_Itme", "sword");
        _sprites.SetImageSprite("Icon_Item", "axe", CreateImage(), null, null, null);
        _ = new UIImageAnimationFace(CreateImage(), "12");

        Assert.Equal([
            "The atlas Icon_Item has no sprite Sword.",
            "The atlas Icon_Item has no sprite lost.",
            "The atlas Icon_Itme is not loaded, so there is no sprite sword.",
            "The atlas Icon_Item has no sprite axe.",
        ], Errors().Where(static error => error.StartsWith("The atlas")));
    }

    [Fact]
    public void Image_ShowsPlaceholder_UntilAtlasIsLoaded()
    {
        Prepare();
        _sprites.InitAtlas();
        var (first, second, third, destroyed, kept) = (CreateImage(), CreateImage(), CreateImage(), CreateImage(), CreateImage());
        _sprites.SetImageSprite("Icon_Item", "sword", first, null, "wait", () => throw new InvalidOperationException("oops"));
        _sprites.SetImageSprite("Icon_Item", "lost", second, "none", "wait", () => _calls.Add("second"));
        _sprites.SetImageSprite("Icon_Item", "sword", third, null, null, () => _calls.Add("third"));
        _sprites.SetImageSprite("Icon_Item", "sword", destroyed, null, "wait", () => _calls.Add("gone"));
        _sprites.SetImageSprite("Icon_Item", "sword", kept, null, "wait", () => _calls.Add("kept"));
        _sprites.CancelSetImageSprite("Icon_Item", "sword", kept);
        destroyed.DestroyNow();
        Assert.Equal("wait", first.Sprite!.Name);
        _calls.Clear();
        Until(() => _calls.Count == 2);

        Assert.Equal(["second", "third"], _calls);
        Assert.Equal(["sword", "none", "sword", "wait"], new[] { first, second, third, kept }.Select(image => image.Sprite!.Name));
        _sprites.SetImageSprite("Icon_Item", "lost", kept, "none", "wait", () => _calls.Add("at once"));
        Assert.Equal(("at once", "none"), (_calls[^1], kept.Sprite!.Name));
        Assert.True(HasLogged("Icon_Item图集里lost(Sprite type)不存在 [控件:image]"));
    }

    [Fact]
    public void LateAtlas_DoesNotReplaceNewerSprite()
    {
        Prepare();
        _sprites.InitAtlas();
        var (image, other) = (CreateImage(), CreateImage());
        _sprites.SetImageSprite("Icon_Item", "sword", image, null, null, null);
        _sprites.SetImageSprite("Icon_Item", "sword", other, null, null, null);
        _sprites.SetImageSprite("Icon_PreSprite", "wait", image, null, null, null);
        Until(() => other.Sprite != null);

        Assert.Equal("wait", image.Sprite!.Name);
    }

    [Fact]
    public void SpriteSetByLoadCallback_IsKept()
    {
        var (first, second) = (CreateImage(), CreateImage());
        _sprites.SetImageSprite("Icon_Item", "sword", first, null, null,
            () => _sprites.SetImageSprite("Icon_Item", "none", second, null, null, null));
        _sprites.SetImageSprite("Icon_Item", "sword", second, null, null, null);
        Until(() => second.Sprite != null);

        Assert.Equal("none", second.Sprite!.Name);
    }

    [Fact]
    public void CancelAllSetImageSprite_KeepsImagesUnchanged()
    {
        var (image, later) = (CreateImage(), CreateImage());
        _sprites.SetImageSprite("Icon_Item", "sword", image, null, null, null);
        _sprites.CancelAllSetImageSprite();
        _sprites.SetImageSprite("Icon_Item", "sword", later, null, null, null);
        Until(() => later.Sprite != null);

        Assert.Null(image.Sprite);
    }

    [Fact]
    public void PreparedAtlas_SetsSpriteImmediately()
    {
        Prepare("Icon_Item");
        var image = CreateImage();
        _sprites.SetImageSprite("Icon_Item", "sword", image, null, "wait", null);
        Assert.Equal("sword", image.Sprite!.Name);

        _sprites.InitAtlas();
        Assert.Equal("sword", _sprites.GetSprite("Icon_Item", "sword")!.Name);
    }

    [Fact]
    public void AtlasInUse_StaysLoaded_AfterInitAtlas()
    {
        var image = CreateImage();
        _sprites.SetImageSprite("Icon_Item", "sword", image, null, null, null);
        Until(() => image.Sprite != null);
        Prepare("Icon_Item");
        _sprites.InitAtlas();

        Assert.True(image.Sprite != null);
        Assert.NotNull(_sprites.GetSprite("Icon_PreSprite", "wait"));
    }

    [Fact]
    public void FolderPrefix_OverridesVariantFolder()
    {
        PackAtlas("themepark/x/" + Folder + "Icon_Item", "axe");
        var image = CreateImage();
        _sprites.SetImageSprite("themepark/x/|Icon_Item", "axe", image, null, null, null);
        Until(() => image.Sprite != null);
        Assert.Equal("axe", image.Sprite!.Name);
    }

    [Fact]
    public void Destroy_DiscardsLoadingAtlas()
    {
        var image = CreateImage();
        _sprites.SetImageSprite("Icon_Item", "sword", image, null, null, null);
        _sprites.Destroy();
        Until(() => HasLogged("isInit(False), Icon_Item OnLoadUIAtlasComplete no ImageCacheInfoList, delete AssetLoadDict"));
        Assert.Null(image.Sprite);
    }

    [Fact]
    public void CommonAtlases_CanBeReloaded_AfterDestroy()
    {
        Prepare("Icon_Item");
        _sprites.InitAtlas();
        _sprites.Destroy();
        Assert.Null(_sprites.GetSprite("Icon_Item", "sword"));

        _calls.Clear();
        Prepare("Icon_Item");
        _sprites.InitAtlas();
        Assert.NotNull(_sprites.GetSprite("Icon_Item", "sword"));
    }

    [Theory]
    [InlineData(true, 50f / 256, 108f / 128, 10f / 256, 78f / 128)]
    [InlineData(false, 10f / 256, 108f / 128, 40f / 256, 68f / 128)]
    public void SpriteData_CalculatesCornerUvs(bool rotated, float left, float top, float right, float bottom)
    {
        var data = new SpriteData(new Vector2(256, 128), new Rect(10, 20, 30, 40), rotated);
        Assert.Equal((new Vector2(left, top), new Vector2(right, bottom)), (data.uvLeftTop, data.uvRightBottom));
        Assert.Equal(data.uvLeftTop + data.uvRightBottom, data.uvRightTop + data.uvLeftBottom);
    }

    [Fact]
    public void SpriteUVCaster_PassesSpriteUvsToMaterial()
    {
        new SceneObject("screen").AddComponent<Canvas>();
        var image = CreateImage();
        image.Transform.SetParent(SceneObject.Find("screen")!.Transform);
        image.Material = new Material(Shader.Find("Unlit/Transparent"));
        image.Sprite = new Sprite(new Texture2D(4, 8), new Rect(1, 2, 2, 2), default);
        image.AddComponent<SpriteUVCaster>();
        _game.RunFrames();

        Assert.Equal(new Vector4(0.25f, 0.25f, 0.75f, 0.5f), image.Material.Properties.GetVector(Shader.PropertyId("_SpriteUV")));
    }

    private static Image CreateImage() => new SceneObject("image").AddComponent<Image>();

    private void PackAtlas(string path, params string[] sprites)
    {
        var name = Path.GetFileName(path);
        var files = sprites.Select(sprite => (sprite + ".sprite", $$"""{ "texture": "{{name}}.png", "rect": [0, 0, 2, 2] }"""));
        Pack(path + ".assetbundle", [.. files, (name + ".png", new Texture2D(4, 4).EncodePng())]);
    }

    private void Prepare(params string[] names)
    {
        _sprites.PrepareAtlas(names, ["Icon_PreSprite"], () => _calls.Add("all"), () => _calls.Add("one"));
        Until(() => _calls.Contains("all"));
    }
}
