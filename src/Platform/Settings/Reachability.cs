namespace Platform;

/// <summary>How the device is connected to the internet.</summary>
public enum Reachability
{
    None,

    /// <summary>Mobile data.</summary>
    Carrier,
    LocalNetwork,
}
