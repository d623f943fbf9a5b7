using System.Globalization;

namespace Plugins.Common;

/// <summary>Shows how far the boot is. The progress may come before the view.</summary>
public sealed class DriverLoadView
{
    private SceneObject? _view;
    private Text? _progInfo;

    public static DriverLoadView Instance { get; } = new();

    /// <summary>Per cent.</summary>
    public float progress { get; private set; }

    /// <summary>Takes a view in place of the present one.</summary>
    public void Init(SceneObject? viewGO)
    {
        Destroy();
        if (viewGO == null)
            return;

        _view = viewGO;
        _progInfo = viewGO.Transform.Find("ProgInfo") is Transform child ? child.GetComponent<Text>() : null;
        SetProgress(progress);
    }

    public void SetParent(Transform p)
    {
        if (_view != null)
            _view.Transform.SetParent(p, keepWorldPlace: false);
    }

    public void SetProgress(float progress)
    {
        this.progress = progress;
        if (_progInfo != null)
            _progInfo.Content = string.Create(CultureInfo.InvariantCulture, $"{progress:F2}%");
    }

    public void Destroy()
    {
        if (_view != null)
            _view.Destroy();
        (_view, _progInfo) = (null, null);
    }
}
