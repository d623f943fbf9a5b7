using GameEngine.Utils;

/// <summary>A strip of pictures that moves to its end and back by itself; a touch holds it.</summary>
[LuaVisible]
public sealed class UPhotoShow : UIComponent, IBeginDragHandler, IDragHandler, IEndDragHandler, IStep
{
    /// <summary>Real seconds from one end to the other.</summary>
    private const float MoveOnceTime = 10;

    /// <summary>Real seconds at each end.</summary>
    private const float WaitMoveTime = 3;

    /// <summary>Real seconds back to where the strip was touched.</summary>
    private const float PressedWaitTime = 0.3f;

    public Camera? uiCamera;
    public bool vertical = true;

    private UIRect? content;
    private ScrollView? scrollRect;
    private bool pressed;
    private bool pressedFree;
    private bool movingDirection;
    private bool moveWait;
    private bool pause;
    private Vector3 startDragInitPos;
    private Vector3 startDragInit2Pos;
    private Vector3 endDragPos;
    private Vector2 startDragPos;
    private float moveLength;
    private float lastTime;
    private float totalTimeMoving;
    private float totalTimePressedFree;
    private float totalTimeMoveWait;

    private int Axis => vertical ? 1 : 0;

    /// <summary>Takes the strip at "ViewPoint/Content" and shows its start.</summary>
    public void Init()
    {
        scrollRect = GetComponent<ScrollView>();
        content = Transform.Find("ViewPoint/Content") as UIRect;
        if (content == null || content.ChildCount == 0)
            return;

        (content.AnchorMin, content.AnchorMax, content.Pivot) = (new Vector2(0, 1), new Vector2(1, 1), new Vector2(0, 1));
        var length = Layout.GetMinSize((UIRect)content.GetChild(0), Axis) - UIRect.SizeDelta[Axis];
        // Content moves up or left to show what lies further on.
        moveLength = vertical ? length : -length;
        content.LocalPosition = Vector3.Zero;
    }

    public void SetPos(float x, float y, float z)
    {
        if (content != null)
            content.LocalPosition = new Vector3(x, y, z);
    }

    public Vector3 GetPos() => content == null ? Vector3.Zero : content.LocalPosition;

    /// <summary>Stops the strip, or lets it go on.</summary>
    public void Pause(bool active)
    {
        pause = active;
        if (!active)
            lastTime = Engine.Current.Clock.UnscaledTime;
    }

    public void SetCamera(Camera? camera) => uiCamera = camera;

    public void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || content == null)
            return;

        if (scrollRect != null)
            scrollRect.Enabled = false;
        pressed = true;
        startDragPos = GetPointer(eventData);
        startDragInitPos = content.LocalPosition;
        if (!pressedFree)
            startDragInit2Pos = startDragInitPos;
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || !pressed || content == null)
            return;

        var position = startDragInitPos;
        position[Axis] += MathF.Truncate((GetPointer(eventData) - startDragPos)[Axis]);
        content.LocalPosition = position;
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button == 0 && pressed)
            LetGo();
    }

    void IStep.Step(in FrameTime time)
    {
        if (pause || content == null)
            return;

        var delta = time.UnscaledTime - lastTime;
        lastTime = time.UnscaledTime;
        if (pressed)
            return;

        if (pressedFree)
            GlideBack(delta);
        else if (moveWait)
            Wait(delta);
        else
            Sweep(delta);
    }

    protected override void OnStart() => Init();

    protected override void OnDisabled()
    {
        if (pressed)
            LetGo();
    }

    private void LetGo()
    {
        (pressed, pressedFree, totalTimePressedFree) = (false, true, 0);
        endDragPos = GetPos();
    }

    /// <summary>Goes on from where the strip was touched: the time of the sweep stands still until then.</summary>
    private void GlideBack(float delta)
    {
        totalTimePressedFree += delta;
        var part = Math.Min(1, totalTimePressedFree / PressedWaitTime);
        var position = part < 1 ? endDragPos : startDragInit2Pos;
        position[Axis] = float.Lerp(endDragPos[Axis], startDragInit2Pos[Axis], part);
        content!.LocalPosition = position;
        pressedFree = part < 1;
    }

    private void Sweep(float delta)
    {
        totalTimeMoving += delta;
        var part = Math.Min(1, totalTimeMoving / MoveOnceTime);
        if (!movingDirection)
            part = 1 - part;

        var position = content!.LocalPosition;
        position[Axis] = moveLength * part;
        content.LocalPosition = position;
        if (part is > 0 and < 1)
            return;

        (moveWait, totalTimeMoveWait) = (true, 0);
        movingDirection = !movingDirection;
    }

    private void Wait(float delta)
    {
        totalTimeMoveWait += delta;
        if (totalTimeMoveWait >= WaitMoveTime)
            (moveWait, totalTimeMoving) = (false, 0);
    }

    private Vector2 GetPointer(PointerEvent eventData)
    {
        var camera = uiCamera;
        if (camera == null)
        {
            camera = UiSystem.FindCanvas(Transform) is Canvas canvas ? canvas.Root.WorldCamera : null;
            GameLogger.Assert(camera == null, "not set uiCamera!");
        }

        return ScreenSpace.TryGetLocalPoint(UIRect, eventData.Position, camera, out var point) ? point : Vector2.Zero;
    }
}
