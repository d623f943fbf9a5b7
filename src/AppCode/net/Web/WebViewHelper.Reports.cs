namespace WebView;

// What the view reports.
public sealed partial class WebViewHelper
{
    private Action<string>? _onLoadBegin;
    private Action<bool, string?>? _onLoadComplete;

    /// <param name="action">Receives the page's address.</param>
    public void SetOnLoadBegin(Action<string>? action) => _onLoadBegin = action;

    /// <param name="action">Receives whether the page is there, and otherwise the error.</param>
    public void SetOnLoadComplete(Action<bool, string?>? action) => _onLoadComplete = action;

    public void LoadBegin(string url) => _onLoadBegin?.Invoke(url);

    /// <param name="message">The error; empty when the page is there.</param>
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

    /// <summary>The player has closed the view.</summary>
    public void WebViewDone(string message)
    {
        Hide();
        Destroy();
    }

    /// <summary>This and the following reports are sent too, but have no effect.</summary>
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
