/// <summary>Base class of march lines. Their points run from the destination back to the start.</summary>
[LuaVisible]
public abstract class MarchLineBase : Component, ILateStep
{
    private protected bool _hasMaterial;

    /// <summary>Seconds of real time until the line is clipped again.</summary>
    private float _redrawTimer;

    public LineRenderer? lineRender { get; set; }

    public Color color
    {
        get;
        set
        {
            field = value;
            SetLineColor(value);
        }
    }
        = Color.White;

    public Material? lineMat
    {
        get;
        set
        {
            field = value;
            if (lineRender != null)
                lineRender.SharedMaterial = value;
        }
    }

    private protected abstract LineType Type { get; }

    /// <summary>Creates the line renderer, unless it exists already.</summary>
    public void Init()
    {
        if (lineRender != null)
            return;

        lineRender = MarchPathLineHelper.instance.CreateLineRender(SceneObject, color, (int)Type, OnMaterialLoaded);
        lineRender.Enabled = false;
    }

    public bool GetLineEnable() => lineRender != null && _hasMaterial && lineRender.Enabled;

    public void SetLineEnable(bool enabled)
    {
        if (lineRender == null || GetLineEnable() == enabled)
            return;

        lineRender.Enabled = enabled && _hasMaterial;
        if (lineRender.SceneObject.ActiveSelf != enabled)
            lineRender.SceneObject.SetActive(enabled);
    }

    /// <summary>Changes the displayed color, but not <see cref="color"/>.</summary>
    public void SetColor(float r, float g, float b, float a) => SetLineColor(new Color(r, g, b, a));

    /// <summary>Restores the default appearance, except for the color, which is set for each march.</summary>
    internal void Reset()
    {
        Enabled = true;
        if (lineRender != null)
            MarchPathLineHelper.ApplyStyle(lineRender, (int)Type);
    }

    internal void SetLineColor(Color color)
    {
        if (lineRender != null)
            lineRender.StartColor = lineRender.EndColor = color;
    }

    void ILateStep.LateStep(in FrameTime time)
    {
        if (lineRender == null || !_hasMaterial)
            return;

        lineRender.Enabled = Enabled;
        _redrawTimer -= time.UnscaledDeltaTime;
        if (_redrawTimer > 0)
            return;

        _redrawTimer = MarchPathLineHelper.GetUpdateInterval();
        Redraw();
    }

    private protected virtual void Redraw()
    {
    }

    private void OnMaterialLoaded(EngineObject? asset)
    {
        if (asset == null)
            return;

        _hasMaterial = true;
        _redrawTimer = 0;
    }
}
