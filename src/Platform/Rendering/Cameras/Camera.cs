namespace Platform;

/// <summary>Renders what is in front of its object. Cameras with a lower depth are drawn first.</summary>
public sealed partial class Camera : Component
{
    /// <summary>The vertical angle, in degrees.</summary>
    [Saved]
    public float FieldOfView { get; set; } = 60;

    [Saved]
    public bool IsOrthographic { get; set; }

    /// <summary>Half the height of the visible area, for orthographic cameras.</summary>
    [Saved]
    public float OrthographicSize { get; set; } = 5;

    [Saved]
    public float NearClip { get; set; } = 0.3f;

    [Saved]
    public float FarClip { get; set; } = 1000;

    /// <summary>A mask of the layers that are drawn.</summary>
    [Saved]
    public int CullingMask { get; set; } = -1;

    [Saved]
    public float Depth { get; set; }

    [Saved]
    public Color Background { get; set; } = Color.Black;

    /// <summary>Whether the target is first cleared to the background color. Otherwise, the camera draws over the existing image.</summary>
    [Saved]
    public bool ClearsColor { get; set; } = true;

    /// <summary>Number of UI elements that completely hide the camera's image. While there are any, the camera isn't drawn.</summary>
    public int Covers { get; set; }

    /// <summary>Whether a cleared target shows the skybox, if there is one, instead of the background color.</summary>
    [Saved]
    public bool ShowsSky { get; set; }

    /// <summary>A mask of the layers whose objects receive pointer events.</summary>
    [Saved]
    public int EventMask { get; set; } = -1;

    /// <summary>Null draws into the window.</summary>
    [Saved]
    public RenderTexture? Target { get; set; }

    /// <summary>The enabled camera that is drawn into the window first. Null if there is none.</summary>
    public static Camera? Main => Engine.Current.Graphics.FindMainCamera();

    /// <summary>Renders into the target immediately, in addition to the regular frames.</summary>
    public void Render() => Engine.Current.Graphics.Draw(this);

    internal bool Draws(int layer) => (CullingMask & 1 << layer) != 0;
}
