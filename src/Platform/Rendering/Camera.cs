namespace Platform;

/// <summary>Draws what its object looks at. Several draw in the order of their depth.</summary>
public sealed partial class Camera : Component
{
    /// <summary>Degrees from the lower to the upper edge.</summary>
    [Saved]
    public float FieldOfView { get; set; } = 60;

    [Saved]
    public bool IsOrthographic { get; set; }

    /// <summary>Half the visible height of an orthographic camera.</summary>
    [Saved]
    public float OrthographicSize { get; set; } = 5;

    [Saved]
    public float NearClip { get; set; } = 0.3f;

    [Saved]
    public float FarClip { get; set; } = 1000;

    /// <summary>The layers that are drawn, one bit each.</summary>
    [Saved]
    public int CullingMask { get; set; } = -1;

    [Saved]
    public float Depth { get; set; }

    [Saved]
    public Color Background { get; set; } = Color.Black;

    /// <summary>Whether the camera begins with its background colour; otherwise it draws over what is there.</summary>
    [Saved]
    public bool ClearsColor { get; set; } = true;

    /// <summary>The layers whose objects hear the pointer, one bit each.</summary>
    [Saved]
    public int EventMask { get; set; } = -1;

    /// <summary>Draws into this texture instead of the window.</summary>
    public RenderTexture? Target { get; set; }
}
