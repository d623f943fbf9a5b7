/// <summary>An area to draw on. Strokes are rows of brush stamps: their size depends on the stroke's age, their opacity on its speed.</summary>
[LuaVisible]
public sealed class UIDrawerTexture : UIComponent, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    private static readonly int s_uvId = Shader.PropertyId("_UV");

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

    // The distance between two stamps depends on the distance between two drag events.
    public Curve m_BrushLerpCurve = Curve.Linear;
    public float m_MinLerpSize = 1;
    public float m_MaxLerpSize = 4;
    public float m_MinLerpSpeed;
    public float m_MaxLerpSpeed = 50;

    // The size of both brushes depends on the stroke's age in seconds.
    public Curve m_BrushSizeCurve = Curve.Linear;
    public float m_StartSizeTime;
    public float m_EndSizeTime = 1;
    public float m_StartBrushSize;
    public float m_EndBrushSize;
    public float m_StartBrushSize2;
    public float m_EndBrushSize2;

    // The opacity depends on the distance between two drag events.
    public Curve m_BrushAlphaCurve = Curve.Linear;
    public float m_MinAlpha = 1;
    public float m_MaxAlpha = 1;
    public float m_MinAlphaSpeed;
    public float m_MaxAlphaSpeed = 50;

    /// <summary>Number of previous opacities that are averaged with the current one.</summary>
    public float m_BrushAlphaCapacity = 5;

    /// <summary>Maximum change of the opacity between two drag events.</summary>
    public float m_BrushAlphaStepLimit = 1;

    private Material? _brushMaterial;
    private Material? _clearMaterial;
    private RenderTexture? _texture;
    private Camera? _uiCamera;

    /// <summary>Effects that get the texture once it is created.</summary>
    private readonly List<SceneObject> _pendingEffects = [];

    /// <summary>Size of the area in UI units, which is also the texture's size in pixels.</summary>
    private Vector2 _canvasSize;

    /// <summary>Oldest first.</summary>
    private readonly List<float> _recentAlphas = [];

    private float _strokeStartTime;
    private float _brushSize;
    private float _brushSize2;
    private float _brushAlpha = float.NaN;
    private Vector2 _lastPoint;
    private bool _isDrawingStroke;
    private bool _hasFirstPoint;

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
            _pendingEffects.Add(go);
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
        if (!_isDrawingStroke)
            return;

        RefreshBrushSize(Engine.Current.Clock.Time - _strokeStartTime);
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
        _texture = RenderTexture.Rent((int)_canvasSize.X, (int)_canvasSize.Y);
        if (GetComponent<RawImage>() is RawImage canvas)
            canvas.Texture = _texture;
        InitBrushParams();
        CleanCanvas();
        foreach (var effect in _pendingEffects)
        {
            if (effect != null)
                SetTextureToEffect(effect);
        }

        _pendingEffects.Clear();
    }

    /// <summary>Ends the stroke, because disabled components don't receive the end of a drag.</summary>
    protected override void OnDisabled() => EndStroke();

    protected override void OnDestroyed()
    {
        if (_texture != null)
            _texture.Return();
        _texture = null;
        if (_brushMaterial != null)
            _brushMaterial.Destroy();
        if (_clearMaterial != null)
            _clearMaterial.Destroy();
    }

    private void BeginStroke()
    {
        _strokeStartTime = Engine.Current.Clock.Time;
        (_isDrawingStroke, _hasFirstPoint) = (true, false);
        (_brushSize, _brushSize2) = (m_StartBrushSize, m_StartBrushSize2);
        _recentAlphas.Clear();
        if (_brushMaterial == null)
            return;

        _brushMaterial.SetFloat("_Size", _brushSize);
        _brushMaterial.SetFloat("_Size2", _brushSize2);
    }

    private void EndStroke()
    {
        if (!_isDrawingStroke)
            return;

        _isDrawingStroke = false;
        onEndDrag.Invoke();
    }

    private void RefreshBrushSize(float strokeAge)
    {
        var fraction = EvaluateBetween(strokeAge, m_StartSizeTime, m_EndSizeTime, m_BrushSizeCurve);
        SetBrushFloat("_Size", ref _brushSize, m_StartBrushSize + fraction * (m_EndBrushSize - m_StartBrushSize));
        SetBrushFloat("_Size2", ref _brushSize2, m_StartBrushSize2 + fraction * (m_EndBrushSize2 - m_StartBrushSize2));
    }

    private void PaintTo(Vector2 screenPosition)
    {
        if (ScreenSpace.TryGetLocalPoint(UIRect, screenPosition, _uiCamera, out var point))
            LerpPaint((point - UIRect.Rect.Position) / UIRect.Rect.Size * _canvasSize);
    }

    /// <summary>Paints a line of stamps from the previous point. The first point of a stroke is only stored.</summary>
    private void LerpPaint(Vector2 point)
    {
        if (!allowPaint)
            return;

        if (!_hasFirstPoint)
        {
            (_lastPoint, _hasFirstPoint) = (point, true);
            return;
        }

        var distance = Vector2.Distance(_lastPoint, point);
        var step = GetLerpSize(distance);
        RefreshAlpha(distance);
        if (distance > step && step > 0)
        {
            var direction = (point - _lastPoint) / distance;
            for (var i = 1; i <= (int)(distance / step); i++)
                Paint(_lastPoint + direction * step * i);
        }

        _lastPoint = point;
    }

    /// <summary>Returns the distance between two stamps.</summary>
    /// <param name="distance">Distance between the last two drag events.</param>
    private float GetLerpSize(float distance) =>
        m_MinLerpSize + EvaluateBetween(distance, m_MinLerpSpeed, m_MaxLerpSpeed, m_BrushLerpCurve) * (m_MaxLerpSize - m_MinLerpSize);

    private void RefreshAlpha(float distance)
    {
        var alpha = m_MinAlpha + EvaluateBetween(distance, m_MinAlphaSpeed, m_MaxAlphaSpeed, m_BrushAlphaCurve) * (m_MaxAlpha - m_MinAlpha);
        if (_recentAlphas.Count > 0)
            alpha = Math.Clamp(alpha, _recentAlphas[^1] - m_BrushAlphaStepLimit, _recentAlphas[^1] + m_BrushAlphaStepLimit);
        if (_recentAlphas.Count > m_BrushAlphaCapacity)
            _recentAlphas.RemoveAt(0);
        _recentAlphas.Add(alpha);

        var sum = 0f;
        foreach (var recentAlpha in _recentAlphas)
            sum += recentAlpha;
        SetBrushFloat("_Alpha", ref _brushAlpha, sum / _recentAlphas.Count);
    }

    private void Paint(Vector2 point)
    {
        if (_texture == null || _brushMaterial == null
            || point.X < 0 || point.Y < 0 || point.X > _canvasSize.X || point.Y > _canvasSize.Y)
        {
            return;
        }

        _brushMaterial.SetVector(s_uvId, new Vector4(point / _canvasSize, 0, 0));
        Engine.Current.Graphics.Copy(_texture, _texture, _brushMaterial);
    }

    private void SetBrushFloat(string property, ref float current, float value)
    {
        if (current == value || _brushMaterial == null)
            return;

        current = value;
        _brushMaterial.SetFloat(property, value);
    }

    /// <summary>Evaluates the curve between two limits. Returns 0 below the first one and 1 above the last one.</summary>
    private static float EvaluateBetween(float value, float first, float last, Curve curve) =>
        value >= last ? 1 : value <= first ? 0 : curve.Evaluate((value - first) / (last - first));
}
