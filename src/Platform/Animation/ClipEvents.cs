namespace Platform;

/// <summary>Calls what a clip wants called.</summary>
internal static class ClipEvents
{
    /// <summary>Calls the events from one moment until another, both counted in runs through the clip.</summary>
    public static void Send(AnimationClip clip, SceneObject receiver, float from, float to)
    {
        if (clip.Events.Length == 0)
            return;

        var lastRun = clip.Loops ? MathF.Floor(to) : 0;
        for (var run = clip.Loops ? MathF.Floor(from) : 0; run <= lastRun; run++)
        {
            foreach (var step in clip.Events)
            {
                var time = run + step.Time / clip.Length;
                if (time >= from && time < to && !receiver.IsDestroyed)
                    MessageSender.Send(receiver, step.Method, step.Value);
            }
        }
    }
}
