using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace GameEngine.StoryNS;

/// <summary>Registers the timeline tracks whose clips call the scripts.</summary>
internal static class StoryLuaTracker
{
    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "Timelines may play before anything else of stories is used.")]
    internal static void Register() => TimelineMixers.Register(nameof(StoryLuaTracker), static clips =>
        new StoryLuaMixerBehaviour([.. clips.Select(static clip => new StoryLuaBehaviour(clip))]));
}

/// <summary>Updates a track's clips, which call the scripts. Does nothing in a preview.</summary>
internal sealed class StoryLuaMixerBehaviour(StoryLuaBehaviour[] inputs) : ITimelineMixer
{
    public void Process(in TimelineFrame frame)
    {
        if (frame.IsPreview)
            return;

        foreach (var input in inputs)
            input.UpdateBehaviour(frame);
    }
}
