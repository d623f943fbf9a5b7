namespace GameEngine.GameUse;

/// <summary>What the elements of one pass share: the cameras' matrices and those of the parent that most of them have.</summary>
internal struct FollowPass(Camera? gameCamera, Camera? uiCamera)
{
    private readonly Matrix4x4 _gameView = gameCamera == null ? default : gameCamera.View * gameCamera.Projection;
    private Transform? _parent;
    private Matrix4x4 _toWorld;
    private Matrix4x4 _toParent;

    /// <summary>Where a binding's target lies in the picture; false without a camera.</summary>
    public readonly bool TryLook(UIFollowTargetInfo info, out Vector3 view)
    {
        var point = info.bind_object ? info.world_object!.Transform.Position + info.world_pos : info.world_pos;
        if (info.bind_object && info.model_camera != null)
        {
            view = info.model_camera.WorldToViewportPoint(point);
            return true;
        }

        view = default;
        if (gameCamera == null)
            return false;

        var clip = Vector4.Transform(point, _gameView);
        var depth = gameCamera.IsOrthographic ? 1 : MathF.Abs(clip.W) < 1e-6f ? 1e-6f : clip.W;
        view = new Vector3(clip.X / depth * 0.5f + 0.5f, clip.Y / depth * 0.5f + 0.5f, clip.W);
        return true;
    }

    /// <summary>The element's local position over a point of the picture; false without a camera for the screens.</summary>
    public bool TryPlace(Transform element, Vector3 view, out Vector3 place)
    {
        place = default;
        if (uiCamera == null)
            return false;

        if (element.Parent is not Transform parent)
        {
            place = uiCamera.ViewportToWorldPoint(view) with { Z = 0 };
            return true;
        }

        if (!ReferenceEquals(parent, _parent))
            (_parent, _toWorld, _toParent) = (parent, parent.LocalToWorld, parent.WorldToLocal);

        // The element keeps its depth in the world until it is flat in its parent again.
        var depth = Vector3.Transform(element.LocalPosition, _toWorld).Z;
        place = Vector3.Transform(uiCamera.ViewportToWorldPoint(view) with { Z = depth }, _toParent) with { Z = 0 };
        return true;
    }

    /// <summary>A screen in which nothing moves need not be drawn anew.</summary>
    public static void MoveTo(Transform element, Vector3 place)
    {
        if (element.LocalPosition != place)
            element.LocalPosition = place;
    }
}
