namespace WebView;

// Callbacks of the web view.
public sealed partial class WebViewHelper
{
    private Action<string>? _onLoadBegin;
    private Action<bool, string?>? _onLoadComplete;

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
}
