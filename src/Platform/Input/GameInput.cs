using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Mouse, touch and keyboard input of the current frame.</summary>
public sealed class GameInput : IInputSink
{
    private const int ButtonCount = 3;

    // Pointer events other than button changes, stored instead of a button index.
    private const int PointerMove = -1;
    private const int FocusLoss = -2;

    private readonly HashSet<Key> _held = [];
    private readonly HashSet<Key> _pressed = [];
    private readonly HashSet<Key> _released = [];
    private readonly List<KeyStroke> _keyStrokes = [];
    private readonly List<Touch> _touches = [];
    private readonly bool[] _buttons = new bool[ButtonCount];
    private readonly bool[] _buttonsDown = new bool[ButtonCount];
    private readonly bool[] _buttonsUp = new bool[ButtonCount];

    /// <summary>
    /// Pointer events for the next frames. After a press, its release and all movements wait for the next frame, so code that handles the
    /// press finds the pointer where it was pressed.
    /// </summary>
    private readonly Queue<(int Button, bool IsDown, Vector2 Position)> _deferredEvents = [];

    /// <summary>
    /// The text that was being composed when composing was interrupted. Text fields keep it, so it is ignored if the input method commits it,
    /// too. Cleared when the player types again.
    /// </summary>
    private string _interruptedText = "";

    private bool _hasButtonChanged;
    private bool _hasMoved;
    private bool _isPointerOutside;

    /// <summary>Mouse wheel movement in this frame, in notches.</summary>
    public Vector2 ScrollDelta { get; private set; }

    /// <summary>Text typed in this frame.</summary>
    public string TypedText { get; private set; } = "";

    /// <summary>Text that an input method is still composing.</summary>
    public string ComposedText { get; private set; } = "";

    /// <summary>Acceleration of the device in g; always zero on a desktop.</summary>
    public Vector3 Acceleration => Vector3.Zero;

    /// <summary>Whether any key was pressed in this frame.</summary>
    public bool WasAnyKeyPressed => _pressed.Count > 0;

    /// <summary>The fingers on the screen, including those lifted in this frame.</summary>
    public IReadOnlyList<Touch> Touches => _touches;

    /// <summary>In pixels from the lower left corner. In a frame with a press or release, the position where it happened.</summary>
    public Vector2 PointerPosition { get; private set; }

    /// <summary>Whether the window lost focus since the last press. If so, the release doesn't count as a click.</summary>
    public bool IsPressCanceled { get; private set; }

    /// <summary>Key presses and repeats of this frame in order, for text fields and controls.</summary>
    internal ReadOnlySpan<KeyStroke> KeyStrokes => CollectionsMarshal.AsSpan(_keyStrokes);

    /// <summary>Whether the pointer is over the window. Presses and drags count until the release, wherever the pointer is.</summary>
    internal bool IsPointerInside => !_isPointerOutside || _buttons.Contains(true) || _buttonsUp.Contains(true);

    public bool IsKeyHeld(Key key) => _held.Contains(key);

    public bool WasKeyPressed(Key key) => _pressed.Contains(key);

    public bool WasKeyReleased(Key key) => _released.Contains(key);

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public bool IsButtonHeld(int button) => _buttons[button];

    public bool WasButtonPressed(int button) => _buttonsDown[button];

    public bool WasButtonReleased(int button) => _buttonsUp[button];

    /// <summary>Ends composing and returns the composed text, which most input methods discard when text input is turned off.</summary>
    internal string InterruptComposing()
    {
        (_interruptedText, ComposedText) = (ComposedText, "");
        return _interruptedText;
    }

    internal void BeginFrame()
    {
        _pressed.Clear();
        _released.Clear();
        _keyStrokes.Clear();
        ScrollDelta = Vector2.Zero;
        TypedText = "";
        BeginPointerFrame();
        for (var i = _touches.Count - 1; i >= 0; i--)
        {
            if (_touches[i].Phase == TouchPhase.Ended)
                _touches.RemoveAt(i);
            else
                _touches[i] = new Touch(_touches[i].FingerId, _touches[i].WasLifted ? TouchPhase.Ended : TouchPhase.Moved,
                    _touches[i].NextPosition);
        }
    }

    void IInputSink.WheelTurned(Vector2 amount) => ScrollDelta += amount;

    void IInputSink.FingerChanged(long finger, TouchPhase phase, Vector2 position)
    {
        var index = FindTouch(finger);
        if (index < 0)
            _touches.Add(new Touch(finger, phase, position));
        else if (_touches[index].Phase != TouchPhase.Began)
            _touches[index] = new Touch(finger, phase, position);
        else
            _touches[index] = _touches[index] with { NextPosition = position, WasLifted = phase == TouchPhase.Ended };
    }

    void IInputSink.KeyChanged(Key key, bool isDown, bool isRepeat)
    {
        if (key == Key.None)
            return;

        if (isDown)
        {
            _interruptedText = "";
            _keyStrokes.Add(new KeyStroke(
                key, TypedText.Length, _held.Contains(Key.LeftShift) || _held.Contains(Key.RightShift),
                _held.Contains(Key.LeftControl) || _held.Contains(Key.RightControl), isRepeat));
        }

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
        if (text != _interruptedText)
            TypedText += text;
        _interruptedText = ComposedText = "";
    }

    void IInputSink.TextComposed(string text, int caret)
    {
        ComposedText = text;
        if (text.Length > 0)
            _interruptedText = "";
    }

    void IInputSink.PointerMoved(Vector2 position)
    {
        _isPointerOutside = false;
        Add(PointerMove, false, position);
    }

    void IInputSink.PointerLeft() => _isPointerOutside = true;

    void IInputSink.PointerButtonChanged(int button, bool isDown)
    {
        if ((uint)button < ButtonCount)
            Add(button, isDown, default);
    }

    void IInputSink.FocusLost()
    {
        Add(FocusLoss, false, default);

        // The window resets the input method without sending an event.
        TypedText += InterruptComposing();
    }

    /// <summary>Index of a finger that is still on the screen, or -1.</summary>
    private int FindTouch(long finger)
    {
        for (var i = _touches.Count - 1; i >= 0; i--)
        {
            if (_touches[i].FingerId == finger && _touches[i] is { WasLifted: false, Phase: not TouchPhase.Ended })
                return i;
        }

        return -1;
    }

    private void BeginPointerFrame()
    {
        Array.Clear(_buttonsDown);
        Array.Clear(_buttonsUp);
        _hasButtonChanged = _hasMoved = false;
        while (_deferredEvents.TryPeek(out var change) && TryApply(change.Button, change.IsDown, change.Position))
            _deferredEvents.Dequeue();
    }

    private void Add(int button, bool isDown, Vector2 position)
    {
        if (_deferredEvents.Count > 0 || !TryApply(button, isDown, position))
            _deferredEvents.Enqueue((button, isDown, position));
    }

    private bool TryApply(int button, bool isDown, Vector2 position)
    {
        if (button < 0 && _hasButtonChanged)
            return false;

        if (button == FocusLoss)
        {
            IsPressCanceled = true;
            return true;
        }

        if (button == PointerMove)
        {
            _hasMoved |= position != PointerPosition;
            PointerPosition = position;
            return true;
        }

        if (_buttonsDown[button] || _buttonsUp[button] || (_hasMoved && !isDown))
            return false;

        _hasButtonChanged = true;
        IsPressCanceled &= !isDown;
        _buttons[button] = isDown;
        (isDown ? _buttonsDown : _buttonsUp)[button] = true;
        return true;
    }
}

/// <summary>A key press or repeat, with the state of the modifier keys at that moment.</summary>
/// <param name="TextOffset">Length of the text that was typed earlier in the frame.</param>
/// <param name="IsRepeat">Whether the key was pressed before and is still held.</param>
internal readonly record struct KeyStroke(Key Key, int TextOffset, bool HasShift, bool HasControl, bool IsRepeat);
