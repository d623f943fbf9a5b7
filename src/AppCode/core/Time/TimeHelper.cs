namespace GameEngine.Utils;

/// <summary>The engine's clock at the start of the frame, in seconds. These values aren't updated until the scripts start.</summary>
public static class TimeHelper
{
    /// <summary>Game time since startup.</summary>
    public static float curTime { get; private set; }

    /// <summary>Real time since startup.</summary>
    public static float curRealtime { get; private set; }

    /// <summary>Game time since the last frame.</summary>
    public static float curDeltaTime { get; private set; }

    public static void Update()
    {
        var clock = Engine.Current.Clock;
        curTime = clock.Time;
        curRealtime = (float)clock.RealSeconds;
        curDeltaTime = clock.DeltaTime;
    }
}
