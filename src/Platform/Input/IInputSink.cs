namespace Platform;

/// <summary>Receives input events from the window. Positions are in pixels from the lower left corner.</summary>
public interface IInputSink
{
    void OnPointerMoved(Vector2 position);

    /// <summary>The pointer left the window. The next movement means that it is back.</summary>
    void OnPointerLeft();

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    void OnPointerButtonChanged(int button, bool isDown);

    /// <summary>The window lost focus. The release of a held button is still reported, but isn't a click.</summary>
    void OnFocusLost();

    /// <summary>The desktop uses the touch for a gesture of its own. The release is still reported, but isn't a click.</summary>
    void OnTouchCanceled();

    /// <param name="notches">Up and right are positive.</param>
    void OnWheelScrolled(Vector2 notches);

    void OnFingerChanged(long fingerId, TouchPhase phase, Vector2 position);

    void OnKeyChanged(Key key, bool isDown, bool isRepeat);

    /// <summary>Finished text from the keyboard or an input method.</summary>
    void OnTextTyped(string text);

    /// <summary>Text that an input method is composing; empty when it ends.</summary>
    void OnTextComposed(string text);
}
