using GameEngine.Utils;

/// <summary>
/// Small operations on scene objects for scripts, which pass plain numbers. Null and objects of the wrong type are ignored.
/// </summary>
[LuaVisible]
public static partial class GameObjectHelper
{
    /// <summary>Helper object for converting positions, reused for the whole session.</summary>
    private static SceneObject? s_positionHelper;

    public static void localPosition(object? obj, float x, float y, float z)
    {
        if (GetTransform(obj) is Transform transform)
            transform.LocalPosition = new Vector3(x, y, z);
    }

    public static void position(object? obj, float x, float y, float z)
    {
        if (GetTransform(obj) is Transform transform)
            transform.Position = new Vector3(x, y, z);
    }

    public static void localScale(object? obj, float x, float y, float z)
    {
        if (GetTransform(obj) is Transform transform)
            transform.LocalScale = new Vector3(x, y, z);
    }

    public static void childrenLocalScale(object? obj, float x, float y, float z)
    {
        if (GetTransform(obj) is not Transform transform)
            return;

        for (var i = 0; i < transform.ChildCount; i++)
            transform.GetChild(i).LocalScale = new Vector3(x, y, z);
    }

    public static void eulerAngles(object? obj, float x, float y, float z)
    {
        if (GetTransform(obj) is Transform transform)
            transform.EulerAngles = new Vector3(x, y, z);
    }

    public static void localRotation(object? obj, float x, float y, float z, float w)
    {
        if (GetTransform(obj) is Transform transform)
            transform.LocalRotation = new Quaternion(x, y, z, w);
    }

    public static void localRotationEuler(object? obj, float x, float y, float z)
    {
        if (GetTransform(obj) is Transform transform)
            transform.LocalEulerAngles = new Vector3(x, y, z);
    }

    public static void localPositionG(SceneObject? obj, float x, float y, float z) => localPosition(obj, x, y, z);

    public static void positionG(SceneObject? obj, float x, float y, float z) => position(obj, x, y, z);

    public static void localPositionC(Component? obj, float x, float y, float z) => localPosition(obj, x, y, z);

    public static void positionC(Component? obj, float x, float y, float z) => position(obj, x, y, z);

    /// <summary>Rotates to the angles along the shortest path.</summary>
    public static void DORotate(Transform t, float x, float y, float z, float duration) =>
        Engine.Current.Tweens.Rotate(t, new Vector3(x, y, z), duration);

    /// <summary>Moves in the parent's space. Pauses the object's running tweens.</summary>
    public static void DOLocalMove(Transform t, float x, float y, float z, float duration)
    {
        const int InOutSine = 4;
        Engine.Current.Tweens.Pause(t);
        Engine.Current.Tweens.Move(t, new Vector3(x, y, z), duration, InOutSine, isLocal: true);
    }

    /// <summary>
    /// Overrides a float property of the shader for the mesh renderers of an object and its active descendants. Removes their other
    /// overrides. The object itself may be inactive.
    /// </summary>
    public static void SetGOMPBFloat(SceneObject? go, string name, float value)
    {
        if (go == null)
            return;

        var block = new PropertyBlock();
        block.SetFloat(name, value);
        SetPropertyBlock(go, block);
    }

    /// <summary>Shows an image's texture on an object in an effect. The path is relative to the effect's first child.</summary>
    public static void SetTextureToEffect(RawImage? rimg, Transform? effectParent, string path, string texName)
    {
        if (effectParent == null || effectParent.ChildCount == 0)
            return;

        var child = effectParent.GetChild(0).Find(path);
        if (child != null && child.GetComponent<MeshRenderer>() is MeshRenderer { Material: Material material })
            material.SetTexture(texName, rimg == null ? null : rimg.Texture);
    }

    /// <summary>Returns 0 if the file was written, -1 if there is no texture, and -2 if the file can't be written.</summary>
    /// <param name="format">The numeric value of a <see cref="TextureFormat"/>. Formats without alpha are saved as JPEG.</param>
    public static int SaveRenderTextureToPNG(RenderTexture? renderTexture, int format, string path)
    {
        if (renderTexture == null)
            return -1;

        var active = RenderTexture.Active;
        var copy = new Texture2D(renderTexture.Width, renderTexture.Height, (TextureFormat)format);
        try
        {
            RenderTexture.Active = renderTexture;
            copy.ReadPixels(new Rect(0, 0, renderTexture.Width, renderTexture.Height));
            copy.Apply();
            var hasAlpha = copy.Format is TextureFormat.Rgba32 or TextureFormat.Argb32;
            return FileHelper.WriteBinFile(path, hasAlpha ? copy.EncodePng() : copy.EncodeJpeg(90)) ? 0 : -2;
        }
        catch (Exception exception)
        {
            GameConsole.Error($"save rendertexture failed, {exception}");
            return -2;
        }
        finally
        {
            RenderTexture.Active = active;
            copy.DestroyNow();
        }
    }

    /// <summary>Returns the distance covered in one frame as x and y, and the reduced velocity as z and w.</summary>
    public static Vector4 SpringDampen(Vector2 velocity, float strength, float deltaTime)
    {
        var offset = TouchSceneHelper.SpringDampen(ref velocity, strength, deltaTime);
        return new Vector4(offset, velocity.X, velocity.Y);
    }

    /// <summary>Converts a position from the local space of the first object to that of the second.</summary>
    public static Vector3 GetRebindPos(Transform org_tran, Transform dest_tran, Vector3 offset)
    {
        if (s_positionHelper == null)
        {
            s_positionHelper = new SceneObject("RebindPosHelper");
            s_positionHelper.KeepAcrossScenes();
        }

        var helper = s_positionHelper.Transform;
        helper.SetParent(org_tran, keepWorldPosition: false);
        helper.LocalPosition = offset;
        helper.SetParent(dest_tran);
        var position = helper.LocalPosition;
        helper.SetParent(null, keepWorldPosition: false);
        s_positionHelper.KeepAcrossScenes();
        return position;
    }

    /// <summary>
    /// Interprets the local position of <paramref name="ctrl_obj"/> in the space of <paramref name="dest_obj"/>, adds a world offset and
    /// returns the result in the space of <paramref name="ctrl_obj"/>.
    /// </summary>
    public static Vector3 GetObjTransformPoint(Transform ctrl_obj, Transform dest_obj, Vector3 fix_pos) =>
        ctrl_obj.InverseTransformPoint(fix_pos + dest_obj.TransformPoint(ctrl_obj.LocalPosition));

    /// <summary>The offset from the second to the third object in the local space of the first.</summary>
    public static Vector3 GetObjDeltaPos(Transform parent_obj, Transform start_obj, Transform ref_obj) =>
        parent_obj.InverseTransformPoint(ref_obj.Position) - parent_obj.InverseTransformPoint(start_obj.Position);

    /// <summary>Interpolates between two UV positions, with a separate fraction for each axis.</summary>
    public static Vector2 GetFixUV(Vector2 uva, Vector2 uvb, Vector2 org_uv) => uva + (uvb - uva) * org_uv;

    private static Transform? GetTransform(object? obj) => obj switch
    {
        SceneObject { IsDestroyed: false } found => found.Transform,
        Component { IsDestroyed: false } found => found.Transform,
        _ => null,
    };

    private static void SetPropertyBlock(SceneObject target, PropertyBlock block)
    {
        if (target.GetComponent<MeshRenderer>() is MeshRenderer renderer)
            renderer.PropertyBlock = block;
        for (var i = 0; i < target.Transform.ChildCount; i++)
        {
            if (target.Transform.GetChild(i).SceneObject is { ActiveSelf: true } child)
                SetPropertyBlock(child, block);
        }
    }
}
