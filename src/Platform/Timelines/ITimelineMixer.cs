namespace Platform;

/// <summary>Plays the clips of one track. Created when the timeline starts, and dropped when it stops.</summary>
public interface ITimelineMixer
{
    /// <summary>Called in every frame while the timeline plays, and for each preview.</summary>
    void Process(in TimelineFrame frame);
}
