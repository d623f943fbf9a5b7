using GameEngine.Utils;

public static partial class GameObjectHelper
{
    /// <summary>Helper object for converting positions, reused for the whole session.</summary>
    private static SceneObject? s_standIn;

    /// <summary>Returns the offset of one frame in x and y, followed by the reduced velocity.</summary>
    public static Vector4 SpringDampen(Vector2 velocity, float strength, float deltaTime)
    {
        var offset = TouchSceneHelper.SpringDampen(ref velocity, strength, deltaTime);
        return new Vector4(offset, velocity.X, velocity.Y);
    }

    /// <summary>Converts a position between the local spaces of two objects.</summary>
    public static Vector3 GetRebindPos(Transform org_tran, Transform dest_tran, Vector3 offset)
    {
        if (s_standIn == null)
        {
            s_standIn = new SceneObject("RebindPosHelper");
            s_standIn.KeepAcrossScenes();
        }

        var helper = s_standIn.Transform;
        helper.SetParent(org_tran, keepWorldPlace: false);
        helper.LocalPosition = offset;
        helper.SetParent(dest_tran);
        var position = helper.LocalPosition;
        helper.SetParent(null, keepWorldPlace: false);
        s_standIn.KeepAcrossScenes();
        return position;
    }

    public static Vector3 GetObjTransformPoint(Transform ctrl_obj, Transform dest_obj, Vector3 fix_pos) =>
        ctrl_obj.InverseTransformPoint(fix_pos + dest_obj.TransformPoint(ctrl_obj.LocalPosition));

    public static Vector3 GetObjDeltaPos(Transform parent_obj, Transform start_obj, Transform ref_obj) =>
        parent_obj.InverseTransformPoint(ref_obj.Position) - parent_obj.InverseTransformPoint(start_obj.Position);

    /// <summary>Interpolates between two corners, with a separate fraction for each axis.</summary>
    public static Vector2 GetFixUV(Vector2 uva, Vector2 uvb, Vector2 org_uv) => uva + (uvb - uva) * org_uv;
}
