namespace Platform;

/// <summary>How a scroll view treats content that is moved past its ends.</summary>
public enum ScrollMovement
{
    Unrestricted,

    /// <summary>It springs back.</summary>
    Elastic,

    /// <summary>It stops.</summary>
    Clamped,
}
