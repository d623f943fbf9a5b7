using SDL;
using static SDL.SDL3;

namespace Platform;

internal sealed unsafe partial class SdlWindow
{
    public void Pump(IInputSink sink)
    {
        SDL_Event happened;
        while (SDL_PollEvent(&happened))
            Take(happened, sink);
    }

    private void Take(in SDL_Event happened, IInputSink sink)
    {
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                IsCloseRequested = true;
                break;

            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                ReadSize();
                FindPointer(sink);
                break;

            case SDL_EventType.SDL_EVENT_WINDOW_MOVED:
                FindPointer(sink);
                break;

            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                sink.FocusLost();
                X11Mouse.ReleaseButtons(_window);
                break;

            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                sink.PointerMoved(ToPixels(happened.motion.x, happened.motion.y));
                break;

            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                TakeButton(happened.button, sink);
                break;

            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                var sign = happened.wheel.direction == SDL_MouseWheelDirection.SDL_MOUSEWHEEL_FLIPPED ? -1 : 1;
                sink.WheelTurned(new Vector2(happened.wheel.x, happened.wheel.y) * sign);
                break;

            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                TakeFinger(happened.tfinger, TouchPhase.Began, sink);
                break;

            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                TakeFinger(happened.tfinger, TouchPhase.Moved, sink);
                break;

            case SDL_EventType.SDL_EVENT_FINGER_UP:
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                TakeFinger(happened.tfinger, TouchPhase.Ended, sink);
                break;

            case SDL_EventType.SDL_EVENT_KEY_DOWN:
            case SDL_EventType.SDL_EVENT_KEY_UP:
                sink.KeyChanged(SdlKeys.ToKey(happened.key.key), happened.key.down, happened.key.repeat);
                break;

            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                sink.TextTyped(happened.text.GetText() ?? "");
                break;

            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                sink.TextComposed(happened.edit.GetText() ?? "", Math.Max(happened.edit.start, 0));
                break;
        }
    }

    /// <summary>Updates the pointer's position after the window has moved or changed its size: a resting pointer sends no event.</summary>
    private void FindPointer(IInputSink sink)
    {
        if (SDL_GetMouseFocus() != _window)
            return;

        float x, y;
        int left, top;
        SDL_GetGlobalMouseState(&x, &y);
        SDL_GetWindowPosition(_window, &left, &top);
        sink.PointerMoved(ToPixels(x - left, y - top));
    }

    private void TakeButton(in SDL_MouseButtonEvent pressed, IInputSink sink)
    {
        var button = pressed.Button switch
        {
            SDLButton.SDL_BUTTON_LEFT => 0,
            SDLButton.SDL_BUTTON_RIGHT => 1,
            SDLButton.SDL_BUTTON_MIDDLE => 2,
            _ => -1,
        };
        if (button < 0)
            return;

        // A click may come without a move, such as right after the window opened.
        sink.PointerMoved(ToPixels(pressed.x, pressed.y));
        sink.PointerButton(button, pressed.down);
    }

    private void TakeFinger(in SDL_TouchFingerEvent finger, TouchPhase phase, IInputSink sink) =>
        sink.FingerChanged((long)finger.fingerID, phase, new Vector2(finger.x * Width, (1 - finger.y) * Height));

    /// <summary>The lower left corner of the pixel under a point, so that the edges of the screen are inside of it.</summary>
    private Vector2 ToPixels(float x, float y)
    {
        var density = PixelDensity;
        return new Vector2(x * density, Math.Max(Height - 1 - y * density, 0));
    }
}
