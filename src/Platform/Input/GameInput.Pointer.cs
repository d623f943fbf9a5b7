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
    /// Pointer events deferred to the next frames. The release of a press and all later movements wait for another frame, so that code that
    /// handles the press finds the pointer where it was pressed.
    /// </summary>
    private readonly Queue<(int Button, bool IsDown, Vector2 Position)> _deferred = [];
    private bool _hasClicked;
    private bool _hasMoved;
    private bool _hasLeft;

    /// <summary>In pixels from the lower left corner. In a frame with a press or release, the position where it happened.</summary>
    public Vector2 PointerPosition { get; private set; }

    /// <summary>Whether the window lost focus since the last press, so that the release doesn't count as a click.</summary>
    public bool IsPressLost { get; private set; }

    /// <summary>Whether the pointer is over the window. Presses and drags count until the release, wherever the pointer is.</summary>
    internal bool IsPointerInside => !_hasLeft || _buttons.Contains(true) || _buttonsUp.Contains(true);

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public bool IsButtonHeld(int button) => _buttons[button];

    public bool IsButtonDown(int button) => _buttonsDown[button];

    public bool IsButtonUp(int button) => _buttonsUp[button];

    void IInputSink.PointerMoved(Vector2 position)
    {
        _hasLeft = false;
        Add(NoButton, false, position);
    }

    void IInputSink.PointerLeft() => _hasLeft = true;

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
        while (_deferred.TryPeek(out var change) && TryTake(change.Button, change.IsDown, change.Position))
            _deferred.Dequeue();
    }

    private void Add(int button, bool isDown, Vector2 position)
    {
        if (_deferred.Count > 0 || !TryTake(button, isDown, position))
            _deferred.Enqueue((button, isDown, position));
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
