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

    /// <summary>How many things hide all of its picture. While there is one, frames leave the camera out.</summary>
    public int Covers { get; set; }

    /// <summary>Whether a cleared picture begins with the sky, when there is one, in place of the background colour.</summary>
    [Saved]
    public bool ShowsSky { get; set; }

    /// <summary>The layers whose objects hear the pointer, one bit each.</summary>
    [Saved]
    public int EventMask { get; set; } = -1;

    /// <summary>Draws into this texture instead of the window.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>The running camera that draws into the window first, or none.</summary>
    public static Camera? Main => Engine.Current.Graphics.FindMainCamera();

    /// <summary>Draws into the target now, apart from the frame's own pictures.</summary>
    public void Render() => Engine.Current.Graphics.Draw(this);

    internal bool Draws(int layer) => (CullingMask & 1 << layer) != 0;
}
