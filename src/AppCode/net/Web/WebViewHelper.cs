using GameEngine.ResNS;

namespace WebView;

/// <summary>Shows web pages within its UI rectangle, for the scripts.</summary>
[LuaVisible]
public sealed class WebViewHelper : Component
{
    private const string EmptyPageUrl = "about:blank";

    private UIRect? _uiRect;
    private bool _isPortrait;
    private string? _url;
    private WebViewPanel? _view;

    /// <summary>Whether to show the page again when the app resumes.</summary>
    private bool _reappearsOnResume;

    private Action<string>? _onLoadBegin;
    private Action<bool, string?>? _onLoadComplete;

    public bool IsSupport() => true;

    /// <summary>Creates the view on the first call. Throws if the object isn't on a canvas.</summary>
    public void Init()
    {
        if (_view != null)
            return;

        _uiRect = (UIRect)Transform;
        _isPortrait = Engine.Current.Window.Width < Engine.Current.Window.Height;
        _view = WebViewPanel.Create(Guid.NewGuid().ToString(), ComputeInsets(_uiRect), this);
        _view.ShowsLoadingText = false;
    }

    /// <summary>Removes the view. The callbacks are kept for the next view.</summary>
    public void Dispose()
    {
        if (_view != null)
        {
            _view.Stop();       // it still exists until the end of the frame, and would report to the next view
            _view.SceneObject.Destroy();
        }

        (_view, _reappearsOnResume) = (null, false);
    }

    public void Load(string? url)
    {
        if (_view == null)
            return;

        _url = string.IsNullOrEmpty(url) ? EmptyPageUrl : url.Trim();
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
            _view.Load(string.IsNullOrEmpty(baseUrl) ? EmptyPageUrl : baseUrl);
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
            _view.BackgroundColor = color;
    }

    public void SetLoadingText(string text)
    {
        if (_view != null)
            _view.LoadingText = text;
    }

    public void SetShowLoading(bool show)
    {
        if (_view != null)
            _view.ShowsLoadingText = show;
    }

    public void Hide()
    {
        _reappearsOnResume = false;
        if (_view != null)
            _view.IsVisible = false;
    }

    public void Show()
    {
        if (_view != null)
            _view.IsVisible = true;
    }

    /// <summary>Sets the view's distances from the window's edges, in pixels.</summary>
    public void SetInsets(int top, int left, int bottom, int right)
    {
        if (_view != null)
            _view.Insets = new Insets(top, left, bottom, right);
    }

    /// <summary>Updates the view's position after the screen was rotated.</summary>
    public void SetOrientation(bool portrait)
    {
        if (_view == null || _isPortrait == portrait)
            return;

        _isPortrait = portrait;
        _view.Insets = ComputeInsets(_uiRect!);
        Hide();
        Show();
    }

    /// <param name="action">Called with the page's URL.</param>
    public void SetOnLoadBegin(Action<string>? action) => _onLoadBegin = action;

    /// <param name="action">Called with true when the page has loaded, or with false and the error.</param>
    public void SetOnLoadComplete(Action<bool, string?>? action) => _onLoadComplete = action;

    public void LoadBegin(string url) => _onLoadBegin?.Invoke(url);

    /// <param name="message">The error; empty if the page has loaded.</param>
    public void LoadComplete(string message)
    {
        if (string.IsNullOrEmpty(message))
        {
            Show();     // first, since the callback may hide it
            _onLoadComplete?.Invoke(true, null);
            return;
        }

        GameConsole.Warn($"Web page load failed: {Name}; url: {_url}; error:{message}");
        _onLoadComplete?.Invoke(false, message);
    }

    /// <summary>Called when the player closes the view.</summary>
    public void WebViewDone(string message)
    {
        Hide();
        Destroy();
    }

    // The following callbacks have no effect.
    public void ReceivedMessage(string rawMessage)
    {
    }

    public void EvalJavaScriptFinished(string result)
    {
    }

    public void WebViewKeyDown(string message)
    {
    }

    public void AnimationFinished(string identifier)
    {
    }

    public void ShowTransitionFinished(string message)
    {
    }

    public void HideTransitionFinished(string message)
    {
    }

    // The view has a canvas of its own, so it would otherwise stay on the screen.
    protected override void OnDestroyed() => Dispose();

    protected override void OnAppPause(bool paused)
    {
        if (paused)
        {
            var wasVisible = _view != null && _view.IsVisible;
            Hide();
            _reappearsOnResume = wasVisible;
        }
        else if (_reappearsOnResume)
        {
            Show();
        }
    }

    private Insets ComputeInsets(UIRect rect)
    {
        var canvas = SceneObject.GetInParents<Canvas>();
        if (canvas == null)
            throw new InvalidOperationException($"{Name} is not on a canvas.");

        var outer = canvas.UIRect.Rect;
        var inner = rect.GetBoundsIn(canvas.UIRect);
        var scale = GetPixelsPerUnit(outer);
        return new Insets(
            DeterministicMath.Truncate((outer.YMax - inner.YMax) * scale),
            DeterministicMath.Truncate((inner.x - outer.x) * scale),
            DeterministicMath.Truncate((inner.y - outer.y) * scale),
            DeterministicMath.Truncate((outer.XMax - inner.XMax) * scale));
    }

    private float GetPixelsPerUnit(Rect canvasRect)
    {
        var scaler = SceneObject.GetInParents<CanvasScaler>();
        if (scaler == null)
            return 1;

        var window = Engine.Current.Window;
        return scaler.HeightWeight == 0 ? window.Width / canvasRect.width : window.Height / canvasRect.height;
    }
}

/// <summary>Distances from the window's edges, in pixels.</summary>
internal readonly record struct Insets(int Top, int Left, int Bottom, int Right);
