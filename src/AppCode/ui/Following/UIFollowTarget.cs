using GameEngine.GameUse;
using GameEngine.Utils;

/// <summary>Keeps a screen element over a thing in the world.</summary>
[LuaVisible]
public sealed class UIFollowTarget : UIComponent, ILateStep
{
    private const float ShortestWay = 1e-15f;

    /// <summary>Where the element waits while its target is out of view.</summary>
    private static readonly Vector3 s_parking = new(-10000, -10000, 0);

    /// <summary>The part of the way that is made up for in a second; 0 goes there at once.</summary>
    public float lerp_value;

    /// <summary>Added to the target's position in the world.</summary>
    public Vector3 targetOffset;

    public Transform? target;

    /// <summary>Whether the component lets go of a target that leaves the view.</summary>
    public bool UseBigmapCamera;

    public Camera? gameCamera;
    public Camera? uiCamera;

    /// <summary>For scripts alone.</summary>
    public ActiveChange? activeChange;

    /// <summary>Whether a target far outside of the picture counts as out of view.</summary>
    public bool disableIfInvisible = true;

    /// <summary>Whether it rests until a target comes: it had none at its start, or has let go of it. Copies rest, too.</summary>
    [Saved]
    private bool _isResting;

    [LuaVisible]
    public delegate void ActiveChange(SceneObject go, bool active);

    public void SetTarget(Transform? target)
    {
        this.target = target;
        if (target == null)
        {
            (gameCamera, uiCamera) = (null, null);
            return;
        }

        if (_isResting)
            (_isResting, Enabled) = (false, true);
        UpdateCamera();
        Follow(Engine.Current.Clock.DeltaTime);
    }

    /// <summary>Goes to the target's own point at once.</summary>
    public void ForceTarget()
    {
        if (uiCamera == null)
            UpdateCamera();
        if (target == null || gameCamera == null || uiCamera == null)
            return;

        var view = gameCamera.WorldToViewportPoint(target.Position);
        UIRect.Position = uiCamera.ViewportToWorldPoint(view with { Z = 0 });
    }

    /// <summary>Degrees from upwards to the way that leads from the object's place on the screen to this element; negative to the right.</summary>
    public float GetToGameObjectAngle(SceneObject go)
    {
        UpdateCamera();
        if (gameCamera == null || uiCamera == null)
            return 0;

        var place = uiCamera.ViewportToWorldPoint(gameCamera.WorldToViewportPoint(go.Transform.Position));
        var way = UIRect.Position - place;

        // Unlike a minus sign, the subtraction gives 180 straight below, not -180.
        return new Vector2(way.X, way.Y).Length() < ShortestWay ? 0 : MathF.Atan2(0 - way.X, way.Y) * 180 / MathF.PI;
    }

    void ILateStep.LateStep(in FrameTime time) => Follow(time.Delta);

    protected override void OnStart()
    {
        if (target != null)
        {
            UpdateCamera();
            return;
        }

        // No mistake: a template's own gets its target from a script.
        GameConsole.Log("Expected to have 'target' set to a valid transform");
        Rest();
    }

    private void Rest() => (_isResting, Enabled) = (true, false);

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

        var view = gameCamera.WorldToViewportPoint(target.Position + targetOffset);
        if (IsSeen(view))
        {
            if (uiCamera != null)
                GoTo(uiCamera.ViewportToWorldPoint(view), seconds);
            return;
        }

        FollowPass.MoveTo(UIRect, s_parking);
        if (!UseBigmapCamera)
            return;

        SetTarget(null);
        Rest();
    }

    private bool IsSeen(Vector3 view) =>
        (view.Z > 0 || gameCamera!.IsOrthographic)
        && (!disableIfInvisible || (view.X is > -1 and < 2 && view.Y is > -1 and < 2))
        && target!.SceneObject.ActiveInHierarchy;

    private void GoTo(Vector3 place, float seconds)
    {
        if (lerp_value != 0)
            place = Vector3.Lerp(UIRect.Position, place, Math.Clamp(seconds * lerp_value, 0, 1));
        var local = UIRect.Parent is Transform parent ? parent.InverseTransformPoint(place) : place;
        FollowPass.MoveTo(UIRect, local with { Z = 0 });
    }
}
