namespace GameEngine.GameUse;

/// <summary>
/// Converts target positions to UI positions during one update of <see cref="UIFollowTargetMgr"/>. Caches the matrices of the game camera
/// and of the last element's parent, because most elements have the same parent.
/// </summary>
internal struct FollowTargetProjector(Camera? gameCamera, Camera? uiCamera)
{
    private readonly Matrix4x4 _gameViewProjection = gameCamera == null ? default : gameCamera.ViewMatrix * gameCamera.ProjectionMatrix;
    private Transform? _parent;
    private Matrix4x4 _parentToWorld;
    private Matrix4x4 _worldToParent;

    /// <summary>Converts the target's position to viewport coordinates. Returns false without a camera.</summary>
    public readonly bool TryGetViewportPoint(UIFollowTargetInfo info, out Vector3 viewportPoint)
    {
        var point = info.bind_object ? info.world_object!.Transform.Position + info.world_pos : info.world_pos;
        if (info.bind_object && info.model_camera != null)
        {
            viewportPoint = info.model_camera.WorldToViewportPoint(point);
            return true;
        }

        viewportPoint = default;
        if (gameCamera == null)
            return false;

        var clip = Vector4.Transform(point, _gameViewProjection);
        var depth = gameCamera.IsOrthographic ? 1 : MathF.Abs(clip.W) < 1e-6f ? 1e-6f : clip.W;
        viewportPoint = new Vector3(clip.X / depth * 0.5f + 0.5f, clip.Y / depth * 0.5f + 0.5f, clip.W);
        return true;
    }

    /// <summary>Converts viewport coordinates to the element's local position. Returns false without a UI camera.</summary>
    public bool TryGetLocalPosition(Transform element, Vector3 viewportPoint, out Vector3 position)
    {
        position = default;
        if (uiCamera == null)
            return false;

        if (element.Parent is not Transform parent)
        {
            position = uiCamera.ViewportToWorldPoint(viewportPoint) with { Z = 0 };
            return true;
        }

        if (!ReferenceEquals(parent, _parent))
            (_parent, _parentToWorld, _worldToParent) = (parent, parent.LocalToWorld, parent.WorldToLocal);

        // The element keeps its depth in the world, because the conversion to the parent's space depends on it.
        var depth = Vector3.Transform(element.LocalPosition, _parentToWorld).Z;
        position = Vector3.Transform(uiCamera.ViewportToWorldPoint(viewportPoint) with { Z = depth }, _worldToParent) with { Z = 0 };
        return true;
    }

    /// <summary>Sets the position only if it has changed so that an unchanged UI isn't redrawn.</summary>
    public static void MoveTo(Transform element, Vector3 position)
    {
        if (element.LocalPosition != position)
            element.LocalPosition = position;
    }
}
