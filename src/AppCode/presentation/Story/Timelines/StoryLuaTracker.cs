using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace GameEngine.StoryNS;

/// <summary>Registers the timeline tracks whose clips call the scripts.</summary>
internal static class StoryLuaTracker
{
    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "Timelines may play before anything else of stories is used.")]
    internal static void Register() => TimelineMixers.Register(nameof(StoryLuaTracker), static (clips, _) =>
        new StoryLuaMixerBehaviour([.. clips.Select(static clip => new StoryLuaBehaviour(clip))]));
}
