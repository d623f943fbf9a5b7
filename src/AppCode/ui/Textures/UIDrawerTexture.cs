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

    private Material? _brushMaterial;
    private Material? _clearMaterial;
    private RenderTexture? _picture;
    private Camera? _uiCamera;

    /// <summary>Named before there was a painting.</summary>
    private readonly List<SceneObject> _waitingEffects = [];

    /// <summary>The sheet's size in units of the screen, which are the picture's pixels.</summary>
    private Vector2 _canvasSize;

    [LuaVisible(false)]
    public void InitBrushParams()
    {
        if (_brushMaterial == null)
            _brushMaterial = new Material(m_BrushShader);
        _brushMaterial.SetTexture("_BrushTex", m_BrushTexture);
        _brushMaterial.SetTexture("_BrushTex2", m_BrushTexture2);
        _brushMaterial.SetColor("_Color", m_BrushColor);
        if (_clearMaterial != null)
            return;

        _clearMaterial = new Material(m_ClearShader);
        _clearMaterial.SetColor("_Color", m_ClearColor);
    }

    public void CleanCanvas()
    {
        if (_picture != null)
            Engine.Current.Graphics.Copy(null, _picture, _clearMaterial);
    }

    /// <summary>Shows the painting on the first mesh in an effect.</summary>
    public void SetTextureToEffect(SceneObject go)
    {
        if (_picture == null)
            _waitingEffects.Add(go);
        var renderer = go.GetInChildren<MeshRenderer>(includeInactive: true);
        if (renderer != null && renderer.Material is Material material)
            material.MainTexture = _picture;
    }

    void IBeginDragHandler.OnBeginDrag(PointerEvent eventData)
    {
        BeginStroke();
        onBeginDrag.Invoke();
    }

    void IDragHandler.OnDrag(PointerEvent eventData)
    {
        if (!_isStroke)
            return;

        RefreshSize(Engine.Current.Clock.Time - _strokeStartTime);
        // A press is a drag only after some way, which belongs to the stroke.
        if (!_hasFirstPoint)
            PaintTo(eventData.PressPosition);
        PaintTo(eventData.Position);
    }

    void IEndDragHandler.OnEndDrag(PointerEvent eventData) => EndStroke();

    protected override void OnStart()
    {
        _uiCamera = UICamera.Find();
        _canvasSize = UIRect.Rect.Size;
        _picture = RenderTexture.Take((int)_canvasSize.X, (int)_canvasSize.Y);
        if (GetComponent<RawImage>() is RawImage canvas)
            canvas.Texture = _picture;
        InitBrushParams();
        CleanCanvas();
        foreach (var effect in _waitingEffects)
        {
            if (effect != null)
                SetTextureToEffect(effect);
        }

        _waitingEffects.Clear();
    }

    /// <summary>Who is hidden hears no more of the pointer.</summary>
    protected override void OnDisabled() => EndStroke();

    protected override void OnDestroyed()
    {
        if (_picture != null)
            _picture.GiveBack();
        _picture = null;
        if (_brushMaterial != null)
            _brushMaterial.Destroy();
        if (_clearMaterial != null)
            _clearMaterial.Destroy();
    }
}
