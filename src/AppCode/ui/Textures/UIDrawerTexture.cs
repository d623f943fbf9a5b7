/// <summary>An area to draw on. The brush's size and opacity depend on the stroke's age and speed.</summary>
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
    private RenderTexture? _texture;
    private Camera? _uiCamera;

    /// <summary>Effects that were set before the texture was created.</summary>
    private readonly List<SceneObject> _waitingEffects = [];

    /// <summary>Size of the area in UI units, which is also the texture's size in pixels.</summary>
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
        if (_texture != null)
            Engine.Current.Graphics.Copy(null, _texture, _clearMaterial);
    }

    /// <summary>Shows the drawing on the first mesh of an effect.</summary>
    public void SetTextureToEffect(SceneObject go)
    {
        if (_texture == null)
            _waitingEffects.Add(go);
        var renderer = go.GetInChildren<MeshRenderer>(includeInactive: true);
        if (renderer != null && renderer.Material is Material material)
            material.MainTexture = _texture;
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
        // A drag only starts after a certain distance, so begin the stroke at the press.
        if (!_hasFirstPoint)
            PaintTo(eventData.PressPosition);
        PaintTo(eventData.Position);
    }

    void IEndDragHandler.OnEndDrag(PointerEvent eventData) => EndStroke();

    protected override void OnStart()
    {
        _uiCamera = UICamera.Find();
        _canvasSize = UIRect.Rect.Size;
        _texture = RenderTexture.Take((int)_canvasSize.X, (int)_canvasSize.Y);
        if (GetComponent<RawImage>() is RawImage canvas)
            canvas.Texture = _texture;
        InitBrushParams();
        CleanCanvas();
        foreach (var effect in _waitingEffects)
        {
            if (effect != null)
                SetTextureToEffect(effect);
        }

        _waitingEffects.Clear();
    }

    /// <summary>Ends the stroke, because disabled components don't receive the end of a drag.</summary>
    protected override void OnDisabled() => EndStroke();

    protected override void OnDestroyed()
    {
        if (_texture != null)
            _texture.GiveBack();
        _texture = null;
        if (_brushMaterial != null)
            _brushMaterial.Destroy();
        if (_clearMaterial != null)
            _clearMaterial.Destroy();
    }
}
