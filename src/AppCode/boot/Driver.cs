namespace Plugins.Common;

/// <summary>Brings the app from its launch to the game.</summary>
public sealed partial class Driver : Component
{
    /// <summary>Whether the package ships without some of the game's resources.</summary>
    public static bool IS_MINI_PACK;
}
