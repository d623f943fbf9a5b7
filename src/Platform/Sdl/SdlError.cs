using static SDL.SDL3;

namespace Platform;

/// <summary>Names the call that failed, with the library's own reason.</summary>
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
