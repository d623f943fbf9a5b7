namespace GameEngine.Utils;

/// <summary>Seconds that run on while game time stands still.</summary>
public static class RealTime
{
    public static float time => Engine.Current.Clock.UnscaledTime;

    public static float deltaTime => Engine.Current.Clock.UnscaledDeltaTime;
}
