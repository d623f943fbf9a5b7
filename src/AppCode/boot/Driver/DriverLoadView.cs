using System.Globalization;

namespace Plugins.Common;

/// <summary>The boot screen. Its progress can be set before the view exists.</summary>
public sealed class DriverLoadView
{
    private SceneObject? _view;
    private Text? _progressText;

    public static DriverLoadView Instance { get; } = new();

    /// <summary>Progress in percent.</summary>
    public float progress { get; private set; }

    /// <summary>Replaces the current view. Null only destroys it.</summary>
    public void Init(SceneObject? viewGO)
    {
        Destroy();
        if (viewGO == null)
            return;

        _view = viewGO;
        _progressText = viewGO.Transform.Find("ProgInfo") is Transform child ? child.GetComponent<Text>() : null;
        SetProgress(progress);
    }

    public void SetParent(Transform p)
    {
        if (_view != null)
            _view.Transform.SetParent(p, keepWorldPosition: false);
    }

    public void SetProgress(float progress)
    {
        this.progress = progress;
        if (_progressText != null)
            _progressText.Content = string.Create(CultureInfo.InvariantCulture, $"{progress:F2}%");
    }

    public void Destroy()
    {
        if (_view != null)
            _view.Destroy();
        (_view, _progressText) = (null, null);
    }
}
