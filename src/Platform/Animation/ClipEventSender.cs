namespace Platform;

/// <summary>Calls the methods named by a clip's events.</summary>
internal static class ClipEventSender
{
    /// <summary>Sends the events between two normalized times, which grow by 1 with each run through the clip.</summary>
    public static void Send(AnimationClip clip, SceneObject receiver, double startTime, double endTime)
    {
        if (clip.Events.Length == 0)
            return;

        var lastRun = clip.Loops ? Math.Floor(endTime) : 0;
        for (var run = clip.Loops ? Math.Floor(startTime) : 0; run <= lastRun; run++)
        {
            foreach (var clipEvent in clip.Events)
            {
                var time = run + clipEvent.Time / clip.Duration;
                if (time >= startTime && time < endTime && !receiver.IsDestroyed)
                    MessageSender.Send(receiver, clipEvent.MethodName, clipEvent.Argument);
            }
        }
    }
}
