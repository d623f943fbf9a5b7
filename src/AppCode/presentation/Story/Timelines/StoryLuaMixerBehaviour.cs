namespace GameEngine.StoryNS;

/// <summary>Plays a track, whose clips call the scripts in their order.</summary>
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
