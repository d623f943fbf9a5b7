namespace Platform;

/// <summary>Receives input events from the window. Positions are in pixels from the lower left corner.</summary>
public interface IInputSink
{
    void PointerMoved(Vector2 position);

    /// <summary>The pointer left the window. The next movement means that it is back.</summary>
    void PointerLeft();

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    void PointerButtonChanged(int button, bool isDown);

    /// <summary>The window lost focus. The release of a held button is still reported, but isn't a click.</summary>
    void FocusLost();

    /// <summary>Mouse wheel movement in notches; up and right are positive.</summary>
    void WheelTurned(Vector2 amount);

    void FingerChanged(long finger, TouchPhase phase, Vector2 position);

    void KeyChanged(Key key, bool isDown, bool isRepeat);

    /// <summary>Finished text from the keyboard or an input method.</summary>
    void TextTyped(string text);

    /// <summary>Text that an input method is composing; empty when it ends.</summary>
    void TextComposed(string text, int caret);
}
