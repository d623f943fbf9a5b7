using WebView;

namespace AppCode.Tests.net;

public sealed class WebViewTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly WebViewHelper _web;
    private readonly List<string> _reports = [];

    public WebViewTests()
    {
        var canvas = new SceneObject("Canvas").AddComponent<Canvas>();
        var scaler = canvas.AddComponent<CanvasScaler>();
        scaler.ReferenceResolution = new Vector2(640, 360);
        _web = new SceneObject("Page").AddComponent<WebViewHelper>();
        var rect = _web.AddComponent<UIRect>();
        rect.SetParent(canvas.UIRect, false);
        rect.Stretch(Vector2.Zero, Vector2.One, new Vector2(10, 20), new Vector2(-30, -40));
        _game.RunFrames();
        _web.SetOnLoadBegin(url => _reports.Add("begin " + url));
        _web.SetOnLoadComplete((isGood, error) => _reports.Add($"complete {isGood} {error}"));
    }

    private WebViewPanel? Panel => Engine.Current.World.Scenes[0].RootObjects
        .Select(root => root.GetComponent<WebViewPanel>()).FirstOrDefault(panel => panel != null);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Load_ReportsProgress_ThenShowsPage()
    {
        _web.Load("too early");
        _web.Init();
        _web.Init();
        Assert.Equal(new Insets(Top: 80, Left: 20, Bottom: 40, Right: 60), Panel!.Insets);
        Assert.False(Panel.IsVisible);

        _web.Load(" http://example.org/a ");
        _game.RunFrames(3);
        Assert.Equal(["begin http://example.org/a", "complete True "], _reports);
        Assert.True(Panel.IsVisible);

        _web.Load(null);
        _game.RunFrames(3);
        Assert.Equal("about:blank", _web.GetCurrentUrl());
        _web.GoBack();
        _game.RunFrames(3);
        Assert.Equal(("http://example.org/a", false, true), (_web.GetCurrentUrl(), _web.CanGoBack(), _web.CanGoForward()));
        _web.Load("http://example.org/b");
        Assert.Equal((true, false), (_web.CanGoBack(), _web.CanGoForward()));
    }

    [Fact]
    public void WebView_NavigatesHistory_AndAppliesSettings()
    {
        _web.Init();
        _web.SetInsets(top: 1, left: 2, bottom: 3, right: 4);
        _web.SetBackgroundColor(Color.Black);
        _web.SetLoadingText("Wait");
        _web.SetShowLoading(true);
        _web.Show();
        _web.Load("a");
        Assert.Equal((new Insets(1, 2, 3, 4), "Wait"), (Panel!.Insets, Panel.SceneObject.GetInChildren<Text>()!.Content));
        Assert.Equal(Color.Black, Panel.SceneObject.GetInChildren<Image>()!.Color);

        _web.LoadHTMLString("<p>", "b");
        _web.GoBack();
        _web.GoForward();
        _game.RunFrames(3);
        _web.Reload();
        _game.RunFrames(3);
        _web.Load("c");
        _web.Stop();
        _game.RunFrames(3);
        Assert.Equal(["begin b", "complete True ", "begin b", "complete True "], _reports);

        _web.SetOnLoadComplete((_, _) => _web.Hide());
        _web.Reload();
        _game.RunFrames(3);
        Assert.False(Panel.IsVisible);

        _web.WebViewDone("");
        _game.RunFrames();
        Assert.Null(Panel);
    }

    [Fact]
    public void SetOrientation_UpdatesPageInsets()
    {
        _web.Init();
        _game.Window.Resize(720, 1280, false);
        _game.RunFrames();
        _web.SetOrientation(portrait: true);
        Assert.Equal(new Insets(Top: 45, Left: 11, Bottom: 22, Right: 33), Panel!.Insets);
    }

    [Fact]
    public void WebPage_BlocksClicksBehindIt_UntilDestroyed()
    {
        var clicks = 0;
        var behind = new SceneObject("Button").AddComponent<Button>();
        behind.AddComponent<Image>().UIRect.SetParent(SceneObject.Find("Canvas")!.Transform, false);
        behind.OnClick.AddListener(() => clicks++);
        SceneObject.Find("Canvas")!.AddComponent<CanvasRaycaster>();
        _web.Init();
        _game.RunFrames();
        Click();
        Assert.Equal(1, clicks);

        _web.Show();
        _game.RunFrames();
        Click();
        Assert.Equal(1, clicks);

        _web.Destroy();
        _game.RunFrames();
        Click();
        Assert.Equal(2, clicks);
    }

    [Fact]
    public void WebView_IsHiddenWhilePaused_AndRemovedOnDispose()
    {
        _web.Init();
        foreach (var isShown in new[] { false, true })
        {
            _game.Window.IsMinimized = true;
            _game.RunFrames();
            Assert.False(Panel!.IsVisible);
            _game.Window.IsMinimized = false;
            _game.RunFrames();
            Assert.Equal(isShown, Panel.IsVisible);
            _web.Show();
        }

        // The game keeps running while it is minimized, so it can hide the view.
        _game.Window.IsMinimized = true;
        _game.RunFrames();
        _web.Hide();
        _game.Window.IsMinimized = false;
        _game.RunFrames();
        Assert.False(Panel!.IsVisible);

        _web.Dispose();
        _web.Dispose();
        _game.RunFrames();
        Assert.Null(Panel);
        Assert.Equal("", _web.GetCurrentUrl());
    }

    [Fact]
    public void Dispose_CancelsLoading()
    {
        _web.Init();
        _web.Load("a");
        _game.RunFrames();
        _web.Dispose();
        _web.Init();
        _game.RunFrames(3);
        Assert.Equal(["begin a"], _reports);
        Assert.False(Panel!.IsVisible);
    }

    [Fact]
    public void Init_Throws_OutsideCanvas()
    {
        var lost = new SceneObject("Lost").AddComponent<WebViewHelper>();
        lost.AddComponent<UIRect>();
        Assert.Throws<InvalidOperationException>(lost.Init);
    }

    private void Click()
    {
        _game.Window.PendingEvents.Enqueue(sink => sink.OnPointerMoved(new Vector2(_game.Window.Width, _game.Window.Height) / 2));
        foreach (var isDown in new[] { true, false })
        {
            _game.Window.PendingEvents.Enqueue(sink => sink.OnPointerButtonChanged(0, isDown));
            _game.RunFrames();
        }
    }
}
