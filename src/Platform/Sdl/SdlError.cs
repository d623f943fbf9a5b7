using static SDL.SDL3;

namespace Platform;

/// <summary>Reports failed SDL calls, with the call's name and SDL's reason.</summary>
internal static class SdlError
{
    public static void ThrowIfFailed(bool succeeded, string call)
    {
        if (!succeeded)
            throw new InvalidOperationException($"{call}: {SDL_GetError()}");
    }

    public static void LogIfFailed(bool succeeded, string call)
    {
        if (!succeeded)
            GameConsole.Warn($"{call}: {SDL_GetError()}");
    }
}
