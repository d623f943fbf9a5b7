namespace GameEngine.GameUse;

/// <summary>A UI element and the target that it follows.</summary>
internal sealed class UIFollowTargetInfo
{
    public required SceneObject ui_object;

    /// <summary>Whether the target is an object. Otherwise it is a fixed point in the world.</summary>
    public bool bind_object;

    public SceneObject? world_object;

    /// <summary>The fixed point, or the offset from the object's position.</summary>
    public Vector3 world_pos;

    /// <summary>Whether to remove the binding when the element leaves the view.</summary>
    public bool out_remove_bind;

    /// <summary>The camera that renders the object to a texture; null for objects that the game camera renders.</summary>
    public Camera? model_camera;

    /// <summary>Size of the camera's texture, in pixels.</summary>
    public Vector2 model_tex_wh;
}
