using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Mouse, touch and keyboard input of the current frame.</summary>
public sealed partial class GameInput : IInputSink
{
    private readonly HashSet<Key> _held = [];
    private readonly HashSet<Key> _pressed = [];
    private readonly HashSet<Key> _released = [];
    private readonly List<KeyStroke> _strokes = [];
    private readonly List<Touch> _touches = [];

    /// <summary>Mouse wheel movement in this frame, in notches.</summary>
    public Vector2 Wheel { get; private set; }

    /// <summary>Text typed in this frame.</summary>
    public string TypedText { get; private set; } = "";

    /// <summary>Text that an input method is still composing.</summary>
    public string ComposedText { get; private set; } = "";

    /// <summary>Acceleration of the device in g; always zero on a desktop.</summary>
    public Vector3 Acceleration => Vector3.Zero;

    /// <summary>Whether any key was pressed in this frame.</summary>
    public bool AnyKeyDown => _pressed.Count > 0;

    /// <summary>The fingers on the screen, including those lifted in this frame.</summary>
    public IReadOnlyList<Touch> Touches => _touches;

    public bool IsKeyHeld(Key key) => _held.Contains(key);

    public bool IsKeyDown(Key key) => _pressed.Contains(key);

    public bool IsKeyUp(Key key) => _released.Contains(key);

    /// <summary>Key presses and repeats of this frame in order, for text fields and controls.</summary>
    internal ReadOnlySpan<KeyStroke> Strokes => CollectionsMarshal.AsSpan(_strokes);

    /// <summary>Clears <see cref="ComposedText"/>, since the input method may not do so after text input was turned off.</summary>
    internal void StopComposing() => ComposedText = "";

    internal void BeginFrame()
    {
        _pressed.Clear();
        _released.Clear();
        _strokes.Clear();
        Wheel = Vector2.Zero;
        TypedText = "";
        BeginPointerFrame();
        for (var i = _touches.Count - 1; i >= 0; i--)
        {
            if (_touches[i].Phase == TouchPhase.Ended)
                _touches.RemoveAt(i);
            else
                _touches[i] = new Touch(_touches[i].Finger, _touches[i].HasLeft ? TouchPhase.Ended : TouchPhase.Moved, _touches[i].Next);
        }
    }

    void IInputSink.WheelTurned(Vector2 amount) => Wheel += amount;

    void IInputSink.FingerChanged(long finger, TouchPhase phase, Vector2 position)
    {
        var index = FindTouch(finger);
        if (index < 0)
            _touches.Add(new Touch(finger, phase, position));
        else if (_touches[index].Phase != TouchPhase.Began)
            _touches[index] = new Touch(finger, phase, position);
        else
            _touches[index] = _touches[index] with { Next = position, HasLeft = phase == TouchPhase.Ended };
    }

    void IInputSink.KeyChanged(Key key, bool isDown, bool isRepeat)
    {
        if (key == Key.None)
            return;

        if (isDown)
        {
            _strokes.Add(new KeyStroke(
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
        TypedText += text;
        ComposedText = "";
    }

    void IInputSink.TextComposed(string text, int caret) => ComposedText = text;

    /// <summary>Index of a finger that is still on the screen, or -1.</summary>
    private int FindTouch(long finger)
    {
        for (var i = _touches.Count - 1; i >= 0; i--)
        {
            if (_touches[i].Finger == finger && _touches[i] is { HasLeft: false, Phase: not TouchPhase.Ended })
                return i;
        }

        return -1;
    }
}
