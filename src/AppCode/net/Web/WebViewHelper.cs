using GameEngine.ResNS;

namespace WebView;

/// <summary>Shows web pages within its UI rectangle, for the scripts.</summary>
[LuaVisible]
public sealed partial class WebViewHelper : Component
{
    private const string EmptyPage = "about:blank";

    private UIRect? _uiRect;
    private bool _isPortrait;
    private string? _url;
    private WebViewPanel? _view;

    /// <summary>Whether to show the page again when the app resumes.</summary>
    private bool _returns;

    public bool IsSupport() => true;

    /// <summary>Creates the view on the first call. Throws if the object isn't on a canvas.</summary>
    public void Init()
    {
        if (_view != null)
            return;

        _uiRect = (UIRect)Transform;
        _isPortrait = Engine.Current.Window.Width < Engine.Current.Window.Height;
        _view = WebViewPanel.Create(Guid.NewGuid().ToString(), FindInsets(_uiRect), this);
        _view.ShowsLoading = false;
    }

    /// <summary>Removes the view. The callbacks are kept for the next view.</summary>
    public void Dispose()
    {
        if (_view != null)
            _view.SceneObject.Destroy();
        (_view, _returns) = (null, false);
    }

    public void Load(string? url)
    {
        if (_view == null)
            return;

        _url = string.IsNullOrEmpty(url) ? EmptyPage : url.Trim();
        _view.Load(_url);
    }

    /// <summary>Loads a page from a text resource.</summary>
    public void LoadLocal(string path)
    {
        if (_view == null)
            return;

        ResManager.Instance.SimLoadRes(path, content =>
        {
            if (content is TextAsset page)
                LoadHTMLString(page.Text, "");
        });
    }

    public void LoadHTMLString(string text, string baseUrl)
    {
        if (_view != null)
            _view.Load(string.IsNullOrEmpty(baseUrl) ? EmptyPage : baseUrl);
    }

    public void Reload()
    {
        if (_view != null)
            _view.Reload();
    }

    public void Stop()
    {
        if (_view != null)
            _view.Stop();
    }

    public void GoBack()
    {
        if (_view != null)
            _view.GoBack();
    }

    public void GoForward()
    {
        if (_view != null)
            _view.GoForward();
    }

    /// <summary>Does nothing, since pages aren't cached.</summary>
    public void CleanCache()
    {
    }

    public bool CanGoBack() => _view != null && _view.CanGoBack;

    public bool CanGoForward() => _view != null && _view.CanGoForward;

    public string GetCurrentUrl() => _view != null ? _view.Url : "";

    public void SetBackgroundColor(Color color)
    {
        if (_view != null)
            _view.Background = color;
    }

    public void SetLoadingText(string text)
    {
        if (_view != null)
            _view.LoadingText = text;
    }

    public void SetShowLoading(bool show)
    {
        if (_view != null)
            _view.ShowsLoading = show;
    }

    public void Hide()
    {
        _returns = false;
        if (_view != null)
            _view.IsShown = false;
    }

    public void Show()
    {
        if (_view != null)
            _view.IsShown = true;
    }

    // The view has a canvas of its own, so it would otherwise stay on the screen.
    protected override void OnDestroyed() => Dispose();

    protected override void OnAppPause(bool paused)
    {
        if (paused)
        {
            var wasShown = _view != null && _view.IsShown;
            Hide();
            _returns = wasShown;
        }
        else if (_returns)
        {
            Show();
        }
    }
}
