namespace GameEngine.StoryNS;

/// <summary>Plays one track: its clips call in their order.</summary>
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
