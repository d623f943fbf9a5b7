/// <summary>A line that is updated every frame.</summary>
[LuaVisible]
public abstract class LineBase : Component, ILateStep
{
    private protected bool _hasMaterial;

    public LineRenderer? lineRender { get; set; }

    public Color color
    {
        get;
        set
        {
            field = value;
            if (lineRender != null)
                lineRender.StartColor = lineRender.EndColor = value;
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

    public void SetEnable(bool flag)
    {
        Enabled = flag;
        SetLineVisible(true);
    }

    void ILateStep.LateStep(in FrameTime time)
    {
        if (lineRender != null && _hasMaterial)
            Redraw();
    }

    protected override void OnCreated()
    {
        lineRender = CreateLineRenderer();
        lineRender.Enabled = false;
    }

    private protected virtual LineRenderer CreateLineRenderer() => LineRenderHelper.CreateLineRender2(SceneObject, color, OnMaterialLoaded);

    private protected abstract void Redraw();

    private protected void SetLineVisible(bool visible)
    {
        if (lineRender != null)
            lineRender.Enabled = visible && _hasMaterial && Enabled;
    }

    private protected void OnMaterialLoaded(EngineObject? asset) => _hasMaterial |= asset != null;
}
