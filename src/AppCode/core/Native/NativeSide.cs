namespace Plugins.Utils;

/// <summary>Holds the native layer, which the program sets before the game starts.</summary>
public static class NativeSide
{
    /// <summary>Provides what every start needs: dialogs, versions, quitting.</summary>
    public static INativeSide? Activity { get; set; }

    /// <summary>Provides phone features, such as sharing and push messages. Null on desktops.</summary>
    public static INativeSide? Phone { get; set; }
}
