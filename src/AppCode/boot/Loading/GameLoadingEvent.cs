/// <summary>Events that the loading screen listens to.</summary>
public static class GameLoadingEvent
{
    /// <summary>Arguments: a <see cref="GameLoadingTaskType"/> and its progress from 0 to 1.</summary>
    public const string TaskProgUpdated = "GameLoadingEvent.TaskProgUpdated";

    /// <summary>Triggered without arguments once the lists of backgrounds and tips are loaded.</summary>
    public const string LoadingViewConfigComplete = "GameLoadingEvent.LoadingViewConfigComplete";
}
