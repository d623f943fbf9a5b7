using GameEngine.GameUse;
using GameEngine.Utils;

/// <summary>Keeps a UI element over an object in the world.</summary>
[LuaVisible]
public sealed class UIFollowTarget : UIComponent, ILateStep
{
    private const float MinMoveDistance = 1e-15f;

    /// <summary>Off-screen position of elements whose target is out of view.</summary>
    private static readonly Vector3 s_offscreenPosition = new(-10000, -10000, 0);

    /// <summary>Fraction of the remaining distance to cover per second; 0 moves the element at once.</summary>
    public float lerp_value;

    /// <summary>Offset from the target's position, in world space.</summary>
    public Vector3 targetOffset;

    public Transform? target;

    /// <summary>Whether to release a target that leaves the view.</summary>
    public bool UseBigmapCamera;

    public Camera? gameCamera;
    public Camera? uiCamera;

    /// <summary>Never called; kept for the scripts.</summary>
    public ActiveChange? activeChange;

    /// <summary>Whether a target counts as out of view once it is more than a screen's width or height outside the screen.</summary>
    public bool disableIfInvisible = true;

    /// <summary>Whether the component is disabled until it gets a target. Saved so that copies of the object wait, too.</summary>
    [Saved]
    private bool _waitsForTarget;

    public void SetTarget(Transform? target)
    {
        this.target = target;
        if (target == null)
        {
            (gameCamera, uiCamera) = (null, null);
            return;
        }

        if (_waitsForTarget)
            (_waitsForTarget, Enabled) = (false, true);
        UpdateCamera();
        Follow(Engine.Current.Clock.DeltaTime);
    }

    /// <summary>Moves the element to the target's position at once, without the offset.</summary>
    public void ForceTarget()
    {
        if (uiCamera == null)
            UpdateCamera();
        if (target == null || gameCamera == null || uiCamera == null)
            return;

        var viewportPoint = gameCamera.WorldToViewportPoint(target.Position);
        UIRect.Position = uiCamera.ViewportToWorldPoint(viewportPoint with { Z = 0 });
    }

    /// <summary>
    /// Angle of the line from an object's position on the screen to this element, in degrees. 0 is up, negative angles are to the right.
    /// </summary>
    public float GetToGameObjectAngle(SceneObject go)
    {
        UpdateCamera();
        if (gameCamera == null || uiCamera == null)
            return 0;

        var origin = uiCamera.ViewportToWorldPoint(gameCamera.WorldToViewportPoint(go.Transform.Position));
        var offset = UIRect.Position - origin;

        // Subtracting from 0 avoids a negative zero, so straight down is 180 degrees, not -180.
        return new Vector2(offset.X, offset.Y).Length() < MinMoveDistance ? 0 : MathF.Atan2(0 - offset.X, offset.Y) * 180 / MathF.PI;
    }

    void ILateStep.LateStep(in FrameTime time) => Follow(time.DeltaTime);

    protected override void OnStart()
    {
        if (target != null)
        {
            UpdateCamera();
            return;
        }

        // Not an error: scripts set the target of elements that are created from templates.
        GameConsole.Log("Expected to have 'target' set to a valid transform");
        WaitForTarget();
    }

    private void WaitForTarget() => (_waitsForTarget, Enabled) = (true, false);

    private void UpdateCamera()
    {
        if (gameCamera == null)
            gameCamera = CameraUtils.GetCurCamera();
        if (uiCamera == null)
            uiCamera = UICamera.Find();
    }

    private void Follow(float seconds)
    {
        if (target == null || gameCamera == null)
            return;

        var viewportPoint = gameCamera.WorldToViewportPoint(target.Position + targetOffset);
        if (IsInView(viewportPoint))
        {
            if (uiCamera != null)
                MoveTowards(uiCamera.ViewportToWorldPoint(viewportPoint), seconds);
            return;
        }

        FollowTargetProjector.MoveTo(UIRect, s_offscreenPosition);
        if (!UseBigmapCamera)
            return;

        SetTarget(null);
        WaitForTarget();
    }

    private bool IsInView(Vector3 viewportPoint) =>
        (viewportPoint.Z > 0 || gameCamera!.IsOrthographic)
        && (!disableIfInvisible || (viewportPoint.X is > -1 and < 2 && viewportPoint.Y is > -1 and < 2))
        && target!.SceneObject.ActiveInHierarchy;

    private void MoveTowards(Vector3 worldPosition, float deltaTime)
    {
        // An element that comes back into view doesn't fly in from its off-screen position.
        if (lerp_value != 0 && UIRect.LocalPosition != s_offscreenPosition)
            worldPosition = Vector3.Lerp(UIRect.Position, worldPosition, Math.Clamp(deltaTime * lerp_value, 0, 1));
        var local = UIRect.Parent is Transform parent ? parent.InverseTransformPoint(worldPosition) : worldPosition;
        FollowTargetProjector.MoveTo(UIRect, local with { Z = 0 });
    }

    [LuaVisible]
    public delegate void ActiveChange(SceneObject go, bool active);
}
