namespace Platform;

/// <summary>Renders what is in front of its object. Cameras with a lower draw order are drawn first.</summary>
public sealed class Camera : Component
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
    public float DrawOrder { get; set; }

    [Saved]
    public Color BackgroundColor { get; set; } = Color.Black;

    /// <summary>Whether the target is first cleared to the background color. Otherwise, the camera draws over the existing image.</summary>
    [Saved]
    public bool ClearsColor { get; set; } = true;

    /// <summary>Number of UI elements that completely hide the camera's image. While there are any, the camera isn't drawn.</summary>
    public int CoverCount { get; set; }

    /// <summary>Whether a cleared target shows the skybox, if there is one, instead of the background color.</summary>
    [Saved]
    public bool ShowsSkybox { get; set; }

    /// <summary>
    /// A mask of layers for pointer events on objects in the world. It has no effect, since only the UI receives such events.
    /// </summary>
    [Saved]
    public int EventMask { get; set; } = -1;

    /// <summary>The texture that the camera draws into; null for the window.</summary>
    [Saved]
    public RenderTexture? TargetTexture { get; set; }

    /// <summary>The enabled camera that is drawn into the window first. Null if there is none.</summary>
    public static Camera? Main => Engine.Current.Graphics.FindMainCamera();

    /// <summary>From world space to camera space: x right, y up, z forward.</summary>
    public Matrix4x4 ViewMatrix
    {
        get
        {
            // The object's scale is ignored, since it would distort the image.
            var cameraToWorld = Matrix4x4.CreateFromQuaternion(Transform.Rotation);
            cameraToWorld.Translation = Transform.Position;
            return Matrix4x4.Invert(cameraToWorld, out var view) ? view : Matrix4x4.Identity;
        }
    }

    /// <summary>From camera space to clip space, which is -1 to 1 on each axis after the division by w.</summary>
    public Matrix4x4 ProjectionMatrix
    {
        get
        {
            var (near, far) = (NearClip, Math.Max(FarClip, NearClip + 0.001f));
            var depth = far - near;
            if (IsOrthographic)
            {
                return new Matrix4x4(
                    1 / (OrthographicSize * Aspect), 0, 0, 0,
                    0, 1 / OrthographicSize, 0, 0,
                    0, 0, 2 / depth, 0,
                    0, 0, -(far + near) / depth, 1);
            }

            var scale = 1 / MathF.Tan(FieldOfView * MathF.PI / 360);
            return new Matrix4x4(
                scale / Aspect, 0, 0, 0,
                0, scale, 0, 0,
                0, 0, (far + near) / depth, 1,
                0, 0, -2 * far * near / depth, 0);
        }
    }

    /// <summary>Width divided by height.</summary>
    public float Aspect => PixelWidth / Math.Max(PixelHeight, 1);

    internal Matrix4x4 ViewProjection => ViewMatrix * ProjectionMatrix;

    private float PixelWidth => TargetTexture == null ? Engine.Current.Window.Width : TargetTexture.Width;

    private float PixelHeight => TargetTexture == null ? Engine.Current.Window.Height : TargetTexture.Height;

    /// <summary>Renders into the target immediately, in addition to the regular frames.</summary>
    public void Render() => Engine.Current.Graphics.Render(this);

    /// <summary>Returns the ray through a pixel. (0, 0) is the lower left corner.</summary>
    public Ray ScreenPointToRay(Vector2 point) =>
        ViewportPointToRay(new Vector2(point.X / PixelWidth, point.Y / PixelHeight));

    /// <summary>Returns the ray through a point of the viewport, from (0, 0) at the lower left to (1, 1).</summary>
    public Ray ViewportPointToRay(Vector2 point)
    {
        var start = ViewportToWorldPoint(new Vector3(point, NearClip));
        var end = ViewportToWorldPoint(new Vector3(point, Math.Max(FarClip, NearClip + 1)));
        return new Ray(start, end - start);
    }

    /// <summary>Returns x and y from 0 to 1 within the viewport. Z is the distance in front of the camera, negative behind it.</summary>
    public Vector3 WorldToViewportPoint(Vector3 worldPosition)
    {
        var position = Vector3.Transform(worldPosition, ViewMatrix);
        var clip = Vector4.Transform(new Vector4(position, 1), ProjectionMatrix);
        var w = MathF.Abs(clip.W) < 1e-6f ? 1e-6f : clip.W;
        return new Vector3(clip.X / w * 0.5f + 0.5f, clip.Y / w * 0.5f + 0.5f, position.Z);
    }

    /// <summary>Like <see cref="WorldToViewportPoint"/>, but in pixels.</summary>
    public Vector3 WorldToScreenPoint(Vector3 worldPosition) =>
        WorldToViewportPoint(worldPosition) * new Vector3(PixelWidth, PixelHeight, 1);

    /// <summary>Returns the position at a point of the viewport, z units in front of the camera.</summary>
    public Vector3 ViewportToWorldPoint(Vector3 point)
    {
        var projection = ProjectionMatrix;
        var distance = IsOrthographic ? 1 : point.Z;
        var position = new Vector3(
            (point.X * 2 - 1) * distance / projection.M11,
            (point.Y * 2 - 1) * distance / projection.M22,
            point.Z);
        return Transform.Position + Vector3.Transform(position, Transform.Rotation);
    }

    public Vector3 ScreenToWorldPoint(Vector3 point) => ViewportToWorldPoint(point / new Vector3(PixelWidth, PixelHeight, 1));

    internal bool IsLayerVisible(int layer) => (CullingMask & 1 << layer) != 0;

    protected internal override void OnEnabled() => Engine.Current.Graphics.Add(this);

    protected internal override void OnDisabled() => Engine.Current.Graphics.Remove(this);
}
