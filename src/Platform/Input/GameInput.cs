using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Mouse, touch and keyboard input of the current frame.</summary>
public sealed class GameInput : IInputSink
{
    private const int MouseButtonCount = 3;

    private readonly HashSet<Key> _heldKeys = [];
    private readonly HashSet<Key> _pressedKeys = [];
    private readonly HashSet<Key> _releasedKeys = [];
    private readonly List<KeyStroke> _keyStrokes = [];
    private readonly List<Touch> _touches = [];
    private readonly bool[] _heldButtons = new bool[MouseButtonCount];
    private readonly bool[] _pressedButtons = new bool[MouseButtonCount];
    private readonly bool[] _releasedButtons = new bool[MouseButtonCount];

    /// <summary>
    /// Events for the next frames. After a press or release, pointer movements and keys wait, so code that handles it finds the pointer
    /// where it happened. A press also waits if something was typed before it, so the text reaches the field that still has the focus.
    /// </summary>
    private readonly Queue<InputEvent> _deferredEvents = [];

    /// <summary>
    /// The text that was being composed when composing was interrupted. Text fields keep it, so it is ignored if the input method
    /// commits it, too. Cleared when the player types again.
    /// </summary>
    private string _interruptedText = "";

    private bool _hasButtonChanged;
    private bool _hasPointerMoved;
    private bool _hasTyped;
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

    /// <summary>Whether another window or the desktop interrupted the last press. If so, the release doesn't count as a click.</summary>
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
        for (var i = _touches.Count - 1; i >= 0; i--)
        {
            if (_touches[i].Phase == TouchPhase.Ended)
                _touches.RemoveAt(i);
            else
                _touches[i] = _touches[i] with { Phase = TouchPhase.Moved };
        }

        ApplyDeferredEvents();
    }

    void IInputSink.OnWheelScrolled(Vector2 notches) => ScrollDelta += notches;

    void IInputSink.OnFingerChanged(long fingerId, TouchPhase phase, Vector2 position) =>
        Add(new InputEvent(InputEventKind.Finger, Touch: new Touch(fingerId, phase, position)));

    void IInputSink.OnKeyChanged(Key key, bool isDown, bool isRepeat)
    {
        if (key != Key.None)
            Add(new InputEvent(InputEventKind.Key, Key: key, IsDown: isDown, IsRepeat: isRepeat));
    }

    void IInputSink.OnTextTyped(string text) => Add(new InputEvent(InputEventKind.Text, Text: text));

    void IInputSink.OnTextComposed(string text) => Add(new InputEvent(InputEventKind.Composition, Text: text));

    void IInputSink.OnPointerMoved(Vector2 position)
    {
        _isPointerOutside = false;
        Add(new InputEvent(InputEventKind.PointerMove, Position: position));
    }

    void IInputSink.OnPointerLeft() => _isPointerOutside = true;

    void IInputSink.OnPointerButtonChanged(int button, bool isDown)
    {
        if ((uint)button < MouseButtonCount)
            Add(new InputEvent(InputEventKind.Button, button, IsDown: isDown));
    }

    void IInputSink.OnFocusLost() => Add(new InputEvent(InputEventKind.FocusLoss));

    void IInputSink.OnTouchCanceled() => Add(new InputEvent(InputEventKind.TouchCancellation));

    private void ApplyDeferredEvents()
    {
        Array.Clear(_pressedButtons);
        Array.Clear(_releasedButtons);
        _hasButtonChanged = _hasPointerMoved = _hasTyped = false;
        while (_deferredEvents.TryPeek(out var input) && TryApply(input))
            _deferredEvents.Dequeue();
    }

    private void Add(in InputEvent input)
    {
        if (_deferredEvents.Count > 0 || !TryApply(input))
            _deferredEvents.Enqueue(input);
    }

    /// <summary>Returns false if the event must wait for the next frame.</summary>
    private bool TryApply(in InputEvent input)
    {
        if (_hasButtonChanged && input.Kind is not (InputEventKind.Button or InputEventKind.Finger))
            return false;

        switch (input.Kind)
        {
            case InputEventKind.Button:
                return TryChangeButton(input.Button, input.IsDown);
            case InputEventKind.Finger:
                return TryChangeTouch(input.Touch);
            case InputEventKind.PointerMove:
                _hasPointerMoved |= input.Position != PointerPosition;
                PointerPosition = input.Position;
                return true;
            case InputEventKind.Key:
                ChangeKey(input.Key, input.IsDown, input.IsRepeat);

                // Otherwise, clicks would lag behind while a key is held.
                if (input.IsRepeat)
                    return true;
                break;
            case InputEventKind.Text:
                if (input.Text != _interruptedText)
                    TypedText += input.Text;
                _interruptedText = CompositionText = "";
                break;
            case InputEventKind.Composition:
                CompositionText = input.Text;
                if (input.Text.Length > 0)
                    _interruptedText = "";
                break;
            case InputEventKind.TouchCancellation:
                IsPressCanceled = true;
                return true;
            case InputEventKind.FocusLoss:
                IsPressCanceled = true;

                // The window resets the input method without sending an event.
                TypedText += InterruptComposing();
                break;
        }

        _hasTyped = true;
        return true;
    }

    private bool TryChangeButton(int button, bool isDown)
    {
        if (_pressedButtons[button] || _releasedButtons[button] || _hasTyped || (_hasPointerMoved && !isDown))
            return false;

        _hasButtonChanged = true;
        IsPressCanceled &= !isDown;
        _heldButtons[button] = isDown;
        (isDown ? _pressedButtons : _releasedButtons)[button] = true;
        return true;
    }

    private bool TryChangeTouch(in Touch touch)
    {
        // In its first frame, a touch stays where the finger landed.
        var index = FindTouchIndex(touch.FingerId);
        var hasJustBegun = index >= 0 && _touches[index].Phase == TouchPhase.Began;
        if (hasJustBegun || (_hasTyped && touch.Phase != TouchPhase.Moved))
            return false;

        _hasButtonChanged |= touch.Phase != TouchPhase.Moved;
        if (index < 0)
            _touches.Add(touch);
        else
            _touches[index] = touch;
        return true;
    }

    /// <summary>Index of a finger that is still on the screen, or -1.</summary>
    private int FindTouchIndex(long fingerId)
    {
        for (var i = _touches.Count - 1; i >= 0; i--)
        {
            if (_touches[i].FingerId == fingerId && _touches[i].Phase != TouchPhase.Ended)
                return i;
        }

        return -1;
    }

    private void ChangeKey(Key key, bool isDown, bool isRepeat)
    {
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

    private enum InputEventKind
    {
        Button,
        Finger,
        PointerMove,
        Key,
        Text,
        Composition,
        FocusLoss,
        TouchCancellation,
    }

    private readonly record struct InputEvent(
        InputEventKind Kind, int Button = 0, Key Key = Key.None, bool IsDown = false, bool IsRepeat = false, Vector2 Position = default,
        string Text = "", Touch Touch = default);
}

/// <summary>A key press or repeat, with the state of the modifier keys at that moment.</summary>
/// <param name="TextOffset">Length of the text that was typed earlier in the frame.</param>
/// <param name="IsRepeat">Whether the key was pressed before and is still held.</param>
internal readonly record struct KeyStroke(Key Key, int TextOffset, bool HasShift, bool HasControl, bool IsRepeat);
