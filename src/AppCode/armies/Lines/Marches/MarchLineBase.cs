/// <summary>One march's line. Its points run from the destination back to the start. It is cut anew a few times a second.</summary>
[LuaVisible]
public abstract class MarchLineBase : Component, ILateStep
{
    private protected bool _hasMaterial;

    /// <summary>Real seconds until the line is cut anew.</summary>
    private float _redrawTimer;

    public LineRenderer? lineRender { get; set; }

    public Color color
    {
        get;
        set
        {
            field = value;
            SetRibbonColor(value);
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

    private protected abstract LineType Kind { get; }

    /// <summary>Makes the ribbon, once.</summary>
    public void Init()
    {
        if (lineRender != null)
            return;

        lineRender = MarchPathLineHelper.instance.CreateLineRender(SceneObject, color, (int)Kind, OnMaterialLoaded);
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

    /// <summary>Colours the ribbon alone; <see cref="color"/> stays.</summary>
    public void SetColor(float r, float g, float b, float a) => SetRibbonColor(new Color(r, g, b, a));

    internal void SetRibbonColor(Color color)
    {
        if (lineRender != null)
            lineRender.StartColor = lineRender.EndColor = color;
    }

    void ILateStep.LateStep(in FrameTime time)
    {
        if (lineRender == null || !_hasMaterial)
            return;

        lineRender.Enabled = Enabled;
        _redrawTimer -= time.UnscaledDelta;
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
