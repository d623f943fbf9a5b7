namespace Platform;

/// <summary>The state of mouse, fingers and keys, as it is for the whole frame.</summary>
public sealed class GameInput : IInputSink
{
    private const int ButtonCount = 3;

    private readonly HashSet<Key> _held = [];
    private readonly HashSet<Key> _pressed = [];
    private readonly HashSet<Key> _released = [];
    private readonly List<Key> _typedKeys = [];
    private readonly List<Touch> _touches = [];
    private readonly bool[] _buttons = new bool[ButtonCount];
    private readonly bool[] _buttonsDown = new bool[ButtonCount];
    private readonly bool[] _buttonsUp = new bool[ButtonCount];

    /// <summary>In pixels from the lower left corner.</summary>
    public Vector2 PointerPosition { get; private set; }

    /// <summary>Turns of the wheel in this frame.</summary>
    public Vector2 Wheel { get; private set; }

    /// <summary>Text typed in this frame.</summary>
    public string TypedText { get; private set; } = "";

    /// <summary>Text that an input method is still working on.</summary>
    public string ComposedText { get; private set; } = "";

    /// <summary>Whether some key went down in this frame.</summary>
    public bool AnyKeyDown => _pressed.Count > 0;

    /// <summary>The keys that text fields act on, repeats included, in order.</summary>
    public IReadOnlyList<Key> TypedKeys => _typedKeys;

    /// <summary>The fingers on the screen, those that left it in this frame included.</summary>
    public IReadOnlyList<Touch> Touches => _touches;

    public bool IsKeyHeld(Key key) => _held.Contains(key);

    public bool IsKeyDown(Key key) => _pressed.Contains(key);

    public bool IsKeyUp(Key key) => _released.Contains(key);

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public bool IsButtonHeld(int button) => _buttons[button];

    public bool IsButtonDown(int button) => _buttonsDown[button];

    public bool IsButtonUp(int button) => _buttonsUp[button];

    internal void BeginFrame()
    {
        _pressed.Clear();
        _released.Clear();
        _typedKeys.Clear();
        Array.Clear(_buttonsDown);
        Array.Clear(_buttonsUp);
        Wheel = Vector2.Zero;
        TypedText = "";
        for (var i = _touches.Count - 1; i >= 0; i--)
        {
            if (_touches[i].Phase == TouchPhase.Ended)
                _touches.RemoveAt(i);
            else
                _touches[i] = _touches[i] with { Phase = TouchPhase.Moved };
        }
    }

    void IInputSink.PointerMoved(Vector2 position) => PointerPosition = position;

    void IInputSink.PointerButton(int button, bool isDown)
    {
        if ((uint)button >= ButtonCount)
            return;

        _buttons[button] = isDown;
        (isDown ? _buttonsDown : _buttonsUp)[button] = true;
    }

    void IInputSink.WheelTurned(Vector2 amount) => Wheel += amount;

    void IInputSink.FingerChanged(long finger, TouchPhase phase, Vector2 position)
    {
        var index = _touches.FindIndex(touch => touch.Finger == finger && touch.Phase != TouchPhase.Ended);
        if (index < 0)
            _touches.Add(new Touch(finger, phase, position));
        else if (_touches[index].Phase != TouchPhase.Began || phase == TouchPhase.Ended)
            _touches[index] = new Touch(finger, phase, position);
        else
            _touches[index] = _touches[index] with { Position = position };
    }

    void IInputSink.KeyChanged(Key key, bool isDown, bool isRepeat)
    {
        if (key == Key.None)
            return;

        if (isDown)
            _typedKeys.Add(key);
        if (isRepeat)
            return;

        (isDown ? _pressed : _released).Add(key);
        if (isDown)
            _held.Add(key);
        else
            _held.Remove(key);
    }

    void IInputSink.TextTyped(string text)
    {
        TypedText += text;
        ComposedText = "";
    }

    void IInputSink.TextComposed(string text, int caret) => ComposedText = text;
}
