using GameEngine;

namespace AppCode.Tests.resources;

public sealed class AvatarTests : ResTest
{
    private const string Id = "0123456789/abcdefghij/xy";

    private readonly ContentServer _server = new();
    private readonly byte[] _image = new Texture2D(3, 5).EncodePng();
    private readonly List<string> _calls = [];

    public AvatarTests()
    {
        LoadHeadMgr.UPLOAD_IMAGE_URL_HEAD = _server.Address + "/~";
        LoadHeadMgr.InitResFile();
    }

    public override void Dispose()
    {
        for (var i = 0; i < 40; i++)
            LoadHeadMgr.Instance.ClearCache();
        _server.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData("~118x118.jpg", "0123456789abcdefghijxy.jpg")]
    [InlineData("", "0123456789abcdefghijxy_origin.png")]
    public void GetLocalPath_DerivesFileNameFromUrl(string suffix, string expected) =>
        Assert.Equal(expected, LoadHeadMgr.GetLocalPath(LoadHeadMgr.UPLOAD_IMAGE_URL_HEAD + Id + suffix));

    [Fact]
    public void Widgets_ShareDownloadedImage_WhichIsSavedLocally()
    {
        var url = Upload(Id, _image);
        var (first, second) = (Show(url), Show(url));
        WaitForImages(first, second);

        Assert.Single(_server.Requests);
        Assert.Same(first.GetComponent<RawImage>()!.Texture, second.GetComponent<RawImage>()!.Texture);
        Assert.Equal(5, first.GetComponent<RawImage>()!.Texture!.Height);

        first.SetHead(url, false);
        first.DestroyNow();
        second.Dispose();
        LoadHeadMgr.Instance.ClearCache();
        Assert.True(Show(url).GetComponent<RawImage>()!.Enabled);
        Assert.Single(_server.Requests);
    }

    [Fact]
    public void PreviousImage_StaysVisible_WhileNextOneLoads()
    {
        var widget = Show(Upload(Id, _image));
        WaitForImages(widget);
        var next = Upload(Id.Replace('0', '1'), _image);
        widget.SetHead(next, addMask: false);
        widget.SetHead(next, addMask: false);
        Assert.True(widget.GetComponent<RawImage>()!.Enabled);
    }

    [Fact]
    public void InvalidImage_IsNotCached()
    {
        var url = Upload(Id, "sorry"u8.ToArray());
        var widget = Show(url);
        WaitForImages(widget);
        Assert.Null(widget.GetComponent<RawImage>()!.Texture);
        widget.Dispose();
        LoadHeadMgr.Instance.ClearCache();

        // A damaged local file is replaced as well.
        File.WriteAllText(LoadHeadMgr.LOCAL_IMAGE_DIR + LoadHeadMgr.GetLocalPath(url), "half");
        Upload(Id, _image);
        widget = Show(url);
        WaitForImages(widget);
        Assert.NotNull(widget.GetComponent<RawImage>()!.Texture);
    }

    [Fact]
    public void Image_IsRequestedAgain_AfterWidgetWasDisposed()
    {
        var url = Upload(Id, _image);
        Show(url).Dispose();
        var widget = Show(url);
        WaitForImages(widget);
        Assert.NotNull(widget.GetComponent<RawImage>()!.Texture);

        var foreign = Show("https://elsewhere/picture");
        Assert.Null(foreign.GetComponent<RawImage>()!.Texture);
    }

    [Fact]
    public void Image_IsDownloadedAgain_AfterRestart()
    {
        var url = Upload(Id, _image);
        Show(url);
        LoadHeadMgr.Update();
        SessionSingleton.EndAll(isRestart: true);
        Manager.EndSession();

        var widget = Show(url);
        WaitForImages(widget);
        Assert.NotNull(widget.GetComponent<RawImage>()!.Texture);
    }

    [Fact]
    public void FullCache_RemovesOneImageAtATime()
    {
        var items = Enumerable.Range(0, 16).Select(i => LoadHeadMgr.Instance.GetHeadTexture($"x{i}", Record)).ToArray();
        LoadHeadMgr.Instance.ReleaseHeadTexture(items[3], Record);
        LoadHeadMgr.Instance.ReleaseHeadTexture(items[5], Record);

        Assert.Equal([false, true], new[] { items[3], items[5] }.Select(item => item.HasLoaded()));
        foreach (var item in items.Where((_, index) => index is not (3 or 5)))
            LoadHeadMgr.Instance.ReleaseHeadTexture(item, Record);
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("Head_f_2", true)]
    [InlineData("https://elsewhere/picture", false)]
    public void SetHead_ShowsBuiltInOrCustomImage(string name, bool isBuiltIn)
    {
        var head = new SceneObject("head").AddComponent<HeadTexture>();
        head.Init(new SceneObject("icon").AddComponent<Image>(), new SceneObject("custom").AddComponent<RawImage>());
        head.SetHead(name);
        Assert.Equal((isBuiltIn, !isBuiltIn), (head.icon!.SceneObject.ActiveSelf, head.customHead!.SceneObject.ActiveSelf));
    }

    private void Record(LoadHeadTextureItem item) => _calls.Add(item.key);

    private string Upload(string id, byte[] content)
    {
        _server.Files["~" + id] = content;
        return LoadHeadMgr.UPLOAD_IMAGE_URL_HEAD + id;
    }

    private static CustomHeadTexture Show(string url)
    {
        var widget = new SceneObject("picture").AddComponent<CustomHeadTexture>();
        widget.SetHead(url, addMask: false);
        return widget;
    }

    private void WaitForImages(params CustomHeadTexture[] widgets) => Until(() =>
    {
        LoadHeadMgr.Update();
        return widgets.All(widget => widget.GetComponent<RawImage>()!.Enabled);
    });
}
