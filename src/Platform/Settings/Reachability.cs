namespace Platform;

/// <summary>How the device reaches the internet.</summary>
public enum Reachability
{
    None,

    /// <summary>Through the phone company.</summary>
    Carrier,
    LocalNetwork,
}
