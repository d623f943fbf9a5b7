namespace Platform;

public sealed partial class GameInput
{
    private const int ButtonCount = 3;
    private const int NoButton = -1;
    private const int NoFocus = -2;

    private readonly bool[] _buttons = new bool[ButtonCount];
    private readonly bool[] _buttonsDown = new bool[ButtonCount];
    private readonly bool[] _buttonsUp = new bool[ButtonCount];

    /// <summary>
    /// What the next frames take. A press, its release and what comes after it never fall into one frame, however long it was:
    /// all that looks at the press must still find what was pressed.
    /// </summary>
    private readonly Queue<(int Button, bool IsDown, Vector2 Position)> _later = [];
    private bool _hasClicked;
    private bool _hasMoved;

    /// <summary>In pixels from the lower left corner; in a frame with a press or a release, where that was.</summary>
    public Vector2 PointerPosition { get; private set; }

    /// <summary>Whether another window has taken the focus since the last press, whose release is no click then.</summary>
    public bool IsPressLost { get; private set; }

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public bool IsButtonHeld(int button) => _buttons[button];

    public bool IsButtonDown(int button) => _buttonsDown[button];

    public bool IsButtonUp(int button) => _buttonsUp[button];

    void IInputSink.PointerMoved(Vector2 position) => Add(NoButton, false, position);

    void IInputSink.PointerButton(int button, bool isDown)
    {
        if ((uint)button < ButtonCount)
            Add(button, isDown, default);
    }

    void IInputSink.FocusLost() => Add(NoFocus, false, default);

    private void BeginPointerFrame()
    {
        Array.Clear(_buttonsDown);
        Array.Clear(_buttonsUp);
        _hasClicked = _hasMoved = false;
        while (_later.TryPeek(out var change) && TryTake(change.Button, change.IsDown, change.Position))
            _later.Dequeue();
    }

    private void Add(int button, bool isDown, Vector2 position)
    {
        if (_later.Count > 0 || !TryTake(button, isDown, position))
            _later.Enqueue((button, isDown, position));
    }

    private bool TryTake(int button, bool isDown, Vector2 position)
    {
        if (button < 0 && _hasClicked)
            return false;

        if (button == NoFocus)
        {
            IsPressLost = true;
            return true;
        }

        if (button == NoButton)
        {
            _hasMoved |= position != PointerPosition;
            PointerPosition = position;
            return true;
        }

        if (_buttonsDown[button] || _buttonsUp[button] || (_hasMoved && !isDown))
            return false;

        _hasClicked = true;
        IsPressLost &= !isDown;
        _buttons[button] = isDown;
        (isDown ? _buttonsDown : _buttonsUp)[button] = true;
        return true;
    }
}
