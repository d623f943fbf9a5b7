namespace Platform;

/// <summary>Plays the clips of one track. It lives as long as the timeline plays.</summary>
public interface ITimelineMixer
{
    /// <summary>Called in every frame in which the timeline is looked at.</summary>
    void Process(in TimelineFrame frame);
}
