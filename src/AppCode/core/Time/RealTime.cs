namespace GameEngine.Utils;

/// <summary>Unscaled time in seconds, which continues while the game is paused.</summary>
public static class RealTime
{
    public static float time => Engine.Current.Clock.UnscaledTime;

    public static float deltaTime => Engine.Current.Clock.UnscaledDeltaTime;
}
