using GameEngine.Utils;

/// <summary>Scrolls a strip of images to its end and back automatically. The player can hold and drag it.</summary>
[LuaVisible]
public sealed class UPhotoShow : UIComponent, IBeginDragHandler, IDragHandler, IEndDragHandler, IStep
{
    /// <summary>Duration of a sweep from one end to the other, in unscaled seconds.</summary>
    private const float SweepDuration = 10;

    /// <summary>Pause at each end, in unscaled seconds.</summary>
    private const float WaitDuration = 3;

    /// <summary>Duration of the return to the position before a drag, in unscaled seconds.</summary>
    private const float GlideDuration = 0.3f;

    public Camera? uiCamera;
    public bool vertical = true;

    private UIRect? _content;
    private ScrollView? _scrollView;
    private bool _isDragging;
    private bool _isGlidingBack;
    private bool _movesForward;
    private bool _isWaiting;
    private bool _isPaused;
    private Vector3 _contentStartPosition;
    private Vector3 _returnPosition;
    private Vector3 _releasePosition;
    private Vector2 _pointerStartPosition;
    private float _lastStepTime;
    private float _sweepTime;
    private float _glideTime;
    private float _waitTime;

    private int Axis => vertical ? 1 : 0;

    /// <summary>The content's position that shows the strip's end. Changes with the view's size.</summary>
    private float EndPosition
    {
        get
        {
            if (_content!.ChildCount == 0)
                return 0;

            // Scrolling forward moves the content up or to the left.
            var length = Layout.GetMinSize((UIRect)_content.GetChild(0), Axis) - UIRect.Rect.Size[Axis];
            return vertical ? length : -length;
        }
    }

    /// <summary>Finds the strip at "ViewPoint/Content" and shows its start.</summary>
    public void Init()
    {
        _scrollView = GetComponent<ScrollView>();
        _content = Transform.Find("ViewPoint/Content") as UIRect;
        if (_content == null)
            return;

        (_content.AnchorMin, _content.AnchorMax, _content.Pivot) = (new Vector2(0, 1), new Vector2(1, 1), new Vector2(0, 1));
        _content.LocalPosition = Vector3.Zero;
    }

    public void SetPos(float x, float y, float z)
    {
        if (_content != null)
            _content.LocalPosition = new Vector3(x, y, z);
    }

    public Vector3 GetPos() => _content == null ? Vector3.Zero : _content.LocalPosition;

    /// <param name="active">True pauses the movement, false resumes it.</param>
    public void Pause(bool active)
    {
        _isPaused = active;
        if (!active)
            _lastStepTime = Engine.Current.Clock.UnscaledTime;
    }

    public void SetCamera(Camera? camera) => uiCamera = camera;

    public void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || _content == null)
            return;

        if (_scrollView != null)
            _scrollView.Enabled = false;
        _isDragging = true;
        _pointerStartPosition = GetPointerPosition(eventData);
        _contentStartPosition = _content.LocalPosition;
        if (!_isGlidingBack)
            _returnPosition = _contentStartPosition;
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || !_isDragging || _content == null)
            return;

        var position = _contentStartPosition;
        position[Axis] += MathF.Truncate((GetPointerPosition(eventData) - _pointerStartPosition)[Axis]);
        _content.LocalPosition = position;
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button == 0 && _isDragging)
            Release();
    }

    void IStep.Step(in FrameTime time)
    {
        if (_isPaused || _content == null)
            return;

        var delta = time.UnscaledTime - _lastStepTime;
        _lastStepTime = time.UnscaledTime;
        if (_isDragging)
            return;

        if (_isGlidingBack)
            GlideBack(delta);
        else if (_isWaiting)
            Wait(delta);
        else
            Sweep(delta);
    }

    protected override void OnStart() => Init();

    protected override void OnDisabled()
    {
        if (_isDragging)
            Release();
    }

    private void Release()
    {
        (_isDragging, _isGlidingBack, _glideTime) = (false, true, 0);
        _releasePosition = GetPos();
    }

    /// <summary>Returns to where the drag began. The sweep continues from there, because its time has not advanced.</summary>
    private void GlideBack(float deltaTime)
    {
        _glideTime += deltaTime;
        var progress = Math.Min(1, _glideTime / GlideDuration);
        var position = progress < 1 ? _releasePosition : _returnPosition;
        position[Axis] = float.Lerp(_releasePosition[Axis], _returnPosition[Axis], progress);
        _content!.LocalPosition = position;
        _isGlidingBack = progress < 1;
    }

    private void Sweep(float deltaTime)
    {
        _sweepTime += deltaTime;
        var progress = Math.Min(1, _sweepTime / SweepDuration);
        if (!_movesForward)
            progress = 1 - progress;

        var position = _content!.LocalPosition;
        position[Axis] = EndPosition * progress;
        _content.LocalPosition = position;
        if (_sweepTime < SweepDuration)
            return;

        (_isWaiting, _waitTime) = (true, 0);
        _movesForward = !_movesForward;
    }

    private void Wait(float deltaTime)
    {
        _waitTime += deltaTime;
        if (_waitTime >= WaitDuration)
            (_isWaiting, _sweepTime) = (false, 0);
    }

    private Vector2 GetPointerPosition(PointerEvent eventData)
    {
        var camera = uiCamera;
        if (camera == null)
        {
            camera = UISystem.FindCanvas(Transform) is Canvas canvas ? canvas.Root.WorldCamera : null;

            // The canvas's camera works, too, but the scripts are expected to set one.
            GameLogger.Assert(camera == null, "not set uiCamera!");
        }

        return ScreenSpace.TryGetLocalPoint(UIRect, eventData.Position, camera, out var point) ? point : Vector2.Zero;
    }
}
