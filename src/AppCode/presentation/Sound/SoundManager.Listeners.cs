namespace GameEngine.SoundNS;

// The audio listeners in the world, which scripts move with the camera.
public static partial class SoundManager
{
    public static Vector3 GetListenerPosition() => Runtime?.Listeners[0].Position ?? Vector3.Zero;

    public static int GetListenerCount() => Runtime?.Listeners.Count ?? 0;

    /// <summary>Returns the new listener's index.</summary>
    public static int AddListener()
    {
        if (Runtime == null)
            return 0;

        Runtime.AddListener();
        return Runtime.Listeners.Count - 1;
    }

    /// <summary>Removes the last listener, but never the first one.</summary>
    public static void RemoveListener() => Runtime?.RemoveListener();

    public static void SetListenerPosition(int index, Vector3 pos, Vector3 forward, Vector3 up)
    {
        if ((uint)index >= (uint)GetListenerCount())
            return;

        var listener = Runtime!.Listeners[index];
        (listener.Position, listener.Forward, listener.Up) = (pos, forward, up);
    }

    /// <summary>Adds or removes a second listener, for a small battle that is shown beside the map.</summary>
    public static void OpenMiniBattleListener(bool open)
    {
        if (Runtime == null)
            return;

        var count = open ? 2 : 1;
        while (Runtime.Listeners.Count < count)
            Runtime.AddListener();
        while (Runtime.Listeners.Count > count)
            Runtime.RemoveListener();
    }
}
