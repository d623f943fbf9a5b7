/*
 * Keeps a page panel on a canvas of its own, and a history list whose index marks the current URL.
 * Load, Reload, GoBack and GoForward go through Navigate, which stops the running load, moves the
 * index and starts SimulateLoad. That coroutine reports to the owner over the following frames.
 * Create must add the page before it sets Insets and IsVisible, since both act on it.
 */
using System.Collections;

namespace WebView;

/// <summary>Placeholder for a web page: a panel over the game that shows only the page's URL. Loading always succeeds.</summary>
internal sealed class WebViewPanel : Component
{
    private readonly List<string> _history = [];
    /// <summary>
    /// -1 until the first Load, and a valid position in the history from then on.
    /// </summary>
    private int _index = -1;
    private WebViewHelper? _owner;
    private SceneObject _page = null!;
    private Text _urlText = null!;
    private Coroutine? _loading;

    public Insets Insets
    {
        get;
        set
        {
            // The right and top offsets are negated because positive ones would push the page
            // beyond the canvas.
            field = value;
            ((UIRect)_page.Transform).Stretch(
                Vector2.Zero, Vector2.One, new Vector2(value.Left, value.Bottom), new Vector2(-value.Right, -value.Top));
        }
    }

    public bool IsVisible
    {
        get => _page.ActiveSelf;
        set => _page.SetActive(value);
    }

    public Color BackgroundColor
    {
        set => _page.GetComponent<Image>()!.Color = value;
    }

    /// <summary>Shown on the page while it loads.</summary>
    public string LoadingText { get; set; } = "";

    public bool ShowsLoadingText { get; set; } = true;

    public bool CanGoBack => _index > 0;

    public bool CanGoForward => _index < _history.Count - 1;

    public string Url => _index < 0 ? "" : _history[_index];

    /// <summary>Creates a hidden panel that reports to its owner.</summary>
    public static WebViewPanel Create(string name, Insets insets, WebViewHelper owner)
    {
        var canvas = new SceneObject(name).AddComponent<Canvas>();

        // Leave the highest sorting order to error dialogs, which must stay on top.
        canvas.SortingOrder = short.MaxValue - 1;
        canvas.AddComponent<CanvasRaycaster>();
        var panel = canvas.AddComponent<WebViewPanel>();
        panel._owner = owner;
        panel._page = AddChild<Image>(canvas.Transform, "Page").SceneObject;
        panel._urlText = AddChild<Text>(panel._page.Transform, "Address");
        panel._urlText.Color = Color.Black;
        panel._urlText.Alignment = TextAlignment.MiddleCenter;
        panel.Insets = insets;
        panel.IsVisible = false;
        return panel;
    }

    public void Load(string url)
    {
        // Drops the entries ahead of the current one: with A, B, C and index 0, loading D leaves
        // A, D, and Navigate moves the index to 1.
        _history.RemoveRange(_index + 1, _history.Count - _index - 1);
        _history.Add(url);
        Navigate(1);
    }

    public void Reload() => Navigate(0);

    public void GoBack()
    {
        if (CanGoBack)
            Navigate(-1);
    }

    public void GoForward()
    {
        if (CanGoForward)
            Navigate(1);
    }

    public void Stop() => StopCoroutine(_loading);

    private static T AddChild<T>(Transform parent, string name) where T : Graphic, new()
    {
        var graphic = new SceneObject(name).AddComponent<T>();
        graphic.UIRect.SetParent(parent, false);
        graphic.UIRect.Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
        return graphic;
    }

    private void Navigate(int steps)
    {
        Stop();
        _index += steps;
        // A Reload before the first Load keeps the index at -1, where there is no URL to load.
        if (_index >= 0)
            _loading = StartCoroutine(SimulateLoad());
    }

    private IEnumerator SimulateLoad()
    {
        _urlText.Content = ShowsLoadingText ? LoadingText : "";
        yield return null;
        if (_owner != null)
            _owner.LoadBegin(Url);

        // A Stop during this wait means that the owner gets LoadBegin without LoadComplete.
        yield return null;
        _urlText.Content = Url;
        if (_owner != null)
            _owner.LoadComplete("");
    }
}
