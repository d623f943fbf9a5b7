using SDL;
using static SDL.SDL3;

namespace Platform;

internal sealed unsafe partial class SdlWindow
{
    public void Pump(IInputSink sink)
    {
        SDL_Event sdlEvent;
        while (SDL_PollEvent(&sdlEvent))
            Handle(sdlEvent, sink);
    }

    private void Handle(in SDL_Event sdlEvent, IInputSink sink)
    {
        switch (sdlEvent.Type)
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

            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_ENTER:
                // SDL reports no movement if the pointer returns to the position where it left.
                float x, y;
                SDL_GetMouseState(&x, &y);
                sink.PointerMoved(ToPixels(x, y));
                break;

            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                sink.PointerLeft();
                break;

            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                sink.PointerMoved(ToPixels(sdlEvent.motion.x, sdlEvent.motion.y));
                break;

            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                HandleButton(sdlEvent.button, sink);
                break;

            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                var sign = sdlEvent.wheel.direction == SDL_MouseWheelDirection.SDL_MOUSEWHEEL_FLIPPED ? -1 : 1;
                sink.WheelTurned(new Vector2(sdlEvent.wheel.x, sdlEvent.wheel.y) * sign);
                break;

            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                HandleFinger(sdlEvent.tfinger, TouchPhase.Began, sink);
                break;

            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                HandleFinger(sdlEvent.tfinger, TouchPhase.Moved, sink);
                break;

            case SDL_EventType.SDL_EVENT_FINGER_UP:
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                HandleFinger(sdlEvent.tfinger, TouchPhase.Ended, sink);
                break;

            case SDL_EventType.SDL_EVENT_KEY_DOWN:
            case SDL_EventType.SDL_EVENT_KEY_UP:
                sink.KeyChanged(SdlKeys.ToKey(sdlEvent.key.key), sdlEvent.key.down, sdlEvent.key.repeat);
                break;

            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                sink.TextTyped(sdlEvent.text.GetText() ?? "");
                break;

            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                sink.TextComposed(sdlEvent.edit.GetText() ?? "", Math.Max(sdlEvent.edit.start, 0));
                break;
        }
    }

    /// <summary>Updates the pointer's position after the window has moved or been resized, since SDL only reports moves of the pointer.</summary>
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

    private void HandleButton(in SDL_MouseButtonEvent pressed, IInputSink sink)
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

        // There may be a click without a previous move, such as right after the window was opened.
        sink.PointerMoved(ToPixels(pressed.x, pressed.y));
        sink.PointerButton(button, pressed.down);
    }

    private void HandleFinger(in SDL_TouchFingerEvent finger, TouchPhase phase, IInputSink sink) =>
        sink.FingerChanged((long)finger.fingerID, phase, new Vector2(finger.x * Width, (1 - finger.y) * Height));

    /// <summary>
    /// Converts a window position to pixels, counted from the lower left. The
    /// top edge becomes the top row, so that it is still inside the window.
    /// </summary>
    private Vector2 ToPixels(float x, float y)
    {
        var density = PixelDensity;
        return new Vector2(x * density, Math.Max(Height - 1 - y * density, 0));
    }
}
