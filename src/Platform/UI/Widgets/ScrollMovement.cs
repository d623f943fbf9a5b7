namespace Platform;

/// <summary>What happens when content is moved past its ends.</summary>
public enum ScrollMovement
{
    Unrestricted,

    /// <summary>The content springs back.</summary>
    Elastic,

    /// <summary>The content stops at its end.</summary>
    Clamped,
}
