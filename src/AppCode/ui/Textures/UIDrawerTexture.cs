/// <summary>A sheet to paint on with the finger. Size and strength of the brush follow the stroke's age and speed.</summary>
[LuaVisible]
public sealed partial class UIDrawerTexture : UIComponent, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    public ListenerList onBeginDrag = new();
    public ListenerList onEndDrag = new();

    [LuaVisible(false)]
    public bool allowPaint;

    public Shader? m_BrushShader;
    public Texture? m_BrushTexture;
    public Texture? m_BrushTexture2;
    public Color m_BrushColor = Color.White;
    public Shader? m_ClearShader;
    public Color m_ClearColor = Color.Clear;

    private Material? m_BrushMaterial;
    private Material? m_ClearMaterial;
    private RenderTexture? m_RenderTexture;
    private Camera? m_UICamera;

    /// <summary>The effects that were named before there was a painting.</summary>
    private readonly List<SceneObject> _waiting = [];

    /// <summary>The sheet's size in units of the screen, which are the picture's pixels.</summary>
    private Vector2 m_CanvasSize;

    [LuaVisible(false)]
    public void InitBrushParams()
    {
        if (m_BrushMaterial == null)
            m_BrushMaterial = new Material(m_BrushShader);
        m_BrushMaterial.SetTexture("_BrushTex", m_BrushTexture);
        m_BrushMaterial.SetTexture("_BrushTex2", m_BrushTexture2);
        m_BrushMaterial.SetColor("_Color", m_BrushColor);
        if (m_ClearMaterial != null)
            return;

        m_ClearMaterial = new Material(m_ClearShader);
        m_ClearMaterial.SetColor("_Color", m_ClearColor);
    }

    public void CleanCanvas()
    {
        if (m_RenderTexture != null)
            Engine.Current.Graphics.Copy(null, m_RenderTexture, m_ClearMaterial);
    }

    /// <summary>Shows the painting on the first mesh in an effect.</summary>
    public void SetTextureToEffect(SceneObject go)
    {
        if (m_RenderTexture == null)
            _waiting.Add(go);
        var renderer = go.GetInChildren<MeshRenderer>(includeInactive: true);
        if (renderer != null && renderer.Material is Material material)
            material.MainTexture = m_RenderTexture;
    }

    void IBeginDragHandler.OnBeginDrag(PointerEvent eventData)
    {
        BeginStroke();
        onBeginDrag.Invoke();
    }

    void IDragHandler.OnDrag(PointerEvent eventData)
    {
        RefreshSize(Engine.Current.Clock.Time - m_BrushStartTime);
        // A press is a drag only after some way, which belongs to the stroke.
        if (!m_Painting)
            PaintTo(eventData.PressPosition);
        PaintTo(eventData.Position);
    }

    void IEndDragHandler.OnEndDrag(PointerEvent eventData)
    {
        m_Painting = false;
        onEndDrag.Invoke();
    }

    protected override void OnStart()
    {
        m_UICamera = UICamera.Find();
        m_CanvasSize = UIRect.Rect.Size;
        m_RenderTexture = RenderTexture.Take((int)m_CanvasSize.X, (int)m_CanvasSize.Y);
        if (GetComponent<RawImage>() is RawImage canvas)
            canvas.Texture = m_RenderTexture;
        InitBrushParams();
        CleanCanvas();
        foreach (var effect in _waiting)
        {
            if (effect != null)
                SetTextureToEffect(effect);
        }

        _waiting.Clear();
    }

    protected override void OnDestroyed()
    {
        if (m_RenderTexture != null)
            m_RenderTexture.GiveBack();
        m_RenderTexture = null;
        if (m_BrushMaterial != null)
            m_BrushMaterial.Destroy();
        if (m_ClearMaterial != null)
            m_ClearMaterial.Destroy();
    }
}
