namespace GameEngine.StoryNS;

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
