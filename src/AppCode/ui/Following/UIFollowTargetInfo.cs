namespace GameEngine.GameUse;

/// <summary>What one screen element follows.</summary>
internal sealed class UIFollowTargetInfo
{
    public required SceneObject ui_object;

    /// <summary>Whether an object is followed; otherwise a point of the world.</summary>
    public bool bind_object;

    public SceneObject? world_object;

    /// <summary>The point, or what is added to the object's position.</summary>
    public Vector3 world_pos;

    /// <summary>Whether the binding ends when the element first leaves the view.</summary>
    public bool out_remove_bind;

    /// <summary>Draws the object into a texture that the screen shows; none for things in the game's own picture.</summary>
    public Camera? model_camera;

    /// <summary>That texture's size in pixels.</summary>
    public Vector2 model_tex_wh;
}
