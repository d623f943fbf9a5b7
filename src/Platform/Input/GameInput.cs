using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Mouse, touch and keyboard input of the current frame.</summary>
public sealed class GameInput : IInputSink
{
    private const int MouseButtonCount = 3;

    // Pointer events other than button changes, stored instead of a button index.
    private const int PointerMoveEvent = -1;
    private const int FocusLossEvent = -2;

    private readonly HashSet<Key> _heldKeys = [];
    private readonly HashSet<Key> _pressedKeys = [];
    private readonly HashSet<Key> _releasedKeys = [];
    private readonly List<KeyStroke> _keyStrokes = [];
    private readonly List<Touch> _touches = [];
    private readonly bool[] _heldButtons = new bool[MouseButtonCount];
    private readonly bool[] _pressedButtons = new bool[MouseButtonCount];
    private readonly bool[] _releasedButtons = new bool[MouseButtonCount];

    /// <summary>
    /// Pointer events for the next frames. After a press, its release and all movements wait for the next frame, so code that handles the
    /// press finds the pointer where it was pressed.
    /// </summary>
    private readonly Queue<(int Button, bool IsDown, Vector2 Position)> _deferredEvents = [];

    /// <summary>
    /// The text that was being composed when composing was interrupted. Text fields keep it, so it is ignored if the input method
    /// commits it, too. Cleared when the player types again.
    /// </summary>
    private string _interruptedText = "";

    private bool _hasButtonChanged;
    private bool _hasPointerMoved;
    private bool _isPointerOutside;

    /// <summary>Mouse wheel movement in this frame, in notches.</summary>
    public Vector2 ScrollDelta { get; private set; }

    /// <summary>Text typed in this frame.</summary>
    public string TypedText { get; private set; } = "";

    /// <summary>Text that an input method is still composing.</summary>
    public string CompositionText { get; private set; } = "";

    /// <summary>Acceleration of the device in g; always zero on a desktop.</summary>
    public Vector3 Acceleration => Vector3.Zero;

    /// <summary>Whether any key was pressed in this frame.</summary>
    public bool WasAnyKeyPressed => _pressedKeys.Count > 0;

    /// <summary>The fingers on the screen, including those lifted in this frame.</summary>
    public IReadOnlyList<Touch> Touches => _touches;

    /// <summary>In pixels from the lower left corner. In a frame with a press or release, the position where it happened.</summary>
    public Vector2 PointerPosition { get; private set; }

    /// <summary>Whether the window lost focus since the last press. If so, the release doesn't count as a click.</summary>
    public bool IsPressCanceled { get; private set; }

    /// <summary>Key presses and repeats of this frame in order, for text fields and controls.</summary>
    internal ReadOnlySpan<KeyStroke> KeyStrokes => CollectionsMarshal.AsSpan(_keyStrokes);

    /// <summary>Whether the pointer is over the window. From a press until its release, it always counts as inside.</summary>
    internal bool IsPointerInside => !_isPointerOutside || _heldButtons.Contains(true) || _releasedButtons.Contains(true);

    public bool IsKeyHeld(Key key) => _heldKeys.Contains(key);

    public bool WasKeyPressed(Key key) => _pressedKeys.Contains(key);

    public bool WasKeyReleased(Key key) => _releasedKeys.Contains(key);

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public bool IsButtonHeld(int button) => _heldButtons[button];

    public bool WasButtonPressed(int button) => _pressedButtons[button];

    public bool WasButtonReleased(int button) => _releasedButtons[button];

    /// <summary>Ends composing and returns the composed text, which most input methods discard when text input is turned off.</summary>
    internal string InterruptComposing()
    {
        (_interruptedText, CompositionText) = (CompositionText, "");
        return _interruptedText;
    }

    internal void BeginFrame()
    {
        _pressedKeys.Clear();
        _releasedKeys.Clear();
        _keyStrokes.Clear();
        ScrollDelta = Vector2.Zero;
        TypedText = "";
        BeginPointerFrame();
        for (var i = _touches.Count - 1; i >= 0; i--)
        {
            if (_touches[i].Phase == TouchPhase.Ended)
                _touches.RemoveAt(i);
            else
                _touches[i] = new Touch(_touches[i].FingerId, _touches[i].EndsNextFrame ? TouchPhase.Ended : TouchPhase.Moved,
                    _touches[i].NextPosition);
        }
    }

    void IInputSink.OnWheelScrolled(Vector2 notches) => ScrollDelta += notches;

    void IInputSink.OnFingerChanged(long fingerId, TouchPhase phase, Vector2 position)
    {
        var index = FindTouchIndex(fingerId);
        if (index < 0)
            _touches.Add(new Touch(fingerId, phase, position));
        else if (_touches[index].Phase != TouchPhase.Began)
            _touches[index] = new Touch(fingerId, phase, position);
        else
            _touches[index] = _touches[index] with { NextPosition = position, EndsNextFrame = phase == TouchPhase.Ended };
    }

    void IInputSink.OnKeyChanged(Key key, bool isDown, bool isRepeat)
    {
        if (key == Key.None)
            return;

        if (isDown)
        {
            _interruptedText = "";
            _keyStrokes.Add(new KeyStroke(
                key, TypedText.Length, _heldKeys.Contains(Key.LeftShift) || _heldKeys.Contains(Key.RightShift),
                _heldKeys.Contains(Key.LeftControl) || _heldKeys.Contains(Key.RightControl), isRepeat));
        }

        if (isRepeat)
            return;

        (isDown ? _pressedKeys : _releasedKeys).Add(key);
        if (isDown)
            _heldKeys.Add(key);
        else
            _heldKeys.Remove(key);
    }

    void IInputSink.OnTextTyped(string text)
    {
        if (text != _interruptedText)
            TypedText += text;
        _interruptedText = CompositionText = "";
    }

    void IInputSink.OnTextComposed(string text, int caretIndex)
    {
        CompositionText = text;
        if (text.Length > 0)
            _interruptedText = "";
    }

    void IInputSink.OnPointerMoved(Vector2 position)
    {
        _isPointerOutside = false;
        AddPointerEvent(PointerMoveEvent, false, position);
    }

    void IInputSink.OnPointerLeft() => _isPointerOutside = true;

    void IInputSink.OnPointerButtonChanged(int button, bool isDown)
    {
        if ((uint)button < MouseButtonCount)
            AddPointerEvent(button, isDown, default);
    }

    void IInputSink.OnFocusLost()
    {
        AddPointerEvent(FocusLossEvent, false, default);

        // The window resets the input method without sending an event.
        TypedText += InterruptComposing();
    }

    /// <summary>Index of a finger that is still on the screen, or -1.</summary>
    private int FindTouchIndex(long fingerId)
    {
        for (var i = _touches.Count - 1; i >= 0; i--)
        {
            if (_touches[i].FingerId == fingerId && _touches[i] is { EndsNextFrame: false, Phase: not TouchPhase.Ended })
                return i;
        }

        return -1;
    }

    private void BeginPointerFrame()
    {
        Array.Clear(_pressedButtons);
        Array.Clear(_releasedButtons);
        _hasButtonChanged = _hasPointerMoved = false;
        while (_deferredEvents.TryPeek(out var change) && TryApplyPointerEvent(change.Button, change.IsDown, change.Position))
            _deferredEvents.Dequeue();
    }

    private void AddPointerEvent(int button, bool isDown, Vector2 position)
    {
        if (_deferredEvents.Count > 0 || !TryApplyPointerEvent(button, isDown, position))
            _deferredEvents.Enqueue((button, isDown, position));
    }

    private bool TryApplyPointerEvent(int button, bool isDown, Vector2 position)
    {
        if (button < 0 && _hasButtonChanged)
            return false;

        if (button == FocusLossEvent)
        {
            IsPressCanceled = true;
            return true;
        }

        if (button == PointerMoveEvent)
        {
            _hasPointerMoved |= position != PointerPosition;
            PointerPosition = position;
            return true;
        }

        if (_pressedButtons[button] || _releasedButtons[button] || (_hasPointerMoved && !isDown))
            return false;

        _hasButtonChanged = true;
        IsPressCanceled &= !isDown;
        _heldButtons[button] = isDown;
        (isDown ? _pressedButtons : _releasedButtons)[button] = true;
        return true;
    }
}

/// <summary>A key press or repeat, with the state of the modifier keys at that moment.</summary>
/// <param name="TextOffset">Length of the text that was typed earlier in the frame.</param>
/// <param name="IsRepeat">Whether the key was pressed before and is still held.</param>
internal readonly record struct KeyStroke(Key Key, int TextOffset, bool HasShift, bool HasControl, bool IsRepeat);
