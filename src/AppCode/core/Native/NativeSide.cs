namespace Plugins.Utils;

/// <summary>Where the game finds its native side. The program fills this in before the game starts.</summary>
public static class NativeSide
{
    /// <summary>Answers what every start needs: dialogs, versions, quitting.</summary>
    public static INativeSide? Activity { get; set; }

    /// <summary>Answers what only a phone can do, such as sharing and push; none on a desktop.</summary>
    public static INativeSide? Phone { get; set; }
}
