namespace GameEngine.CharaSLG;

// Creates armies for previews in the UI. Their units are children of a UI object and use the given layer.
public sealed partial class CharaSLGForceMgr
{
    public CharaSLGForce? AddDummpForce(
        int model_id, int tex_id, int force_id, SceneObject? parent, bool use_real_shadow, string layerType, bool playIdleAni, bool bigMap,
        bool instUnit)
    {
        long uid = _previewIds.GetUniqueID();
        if (FindTemplate(force_id, "不存在部队数据AddDummpForce:{0}") is not { } data)
            return null;
        if (data.model_type_count > 1)
            return AddDummpComplexForce(null, null, 0, force_id, parent, layerType, instUnit);
        if (FindDuplicate(_forces, uid, "重复创建部队AddDummpForce:{0}") != null)
            return null;

        var force = Prepare(new CharaSLGUnitForce(), parent, layerType);
        force.createForce(uid, model_id, tex_id, force_id, use_real_shadow, "dummpForce_", playIdleAni, bigMap, instUnit);
        return RegisterPreview(_forces, uid, force, bigMap);
    }

    public CharaSLGForce? AddDummpGeneralForce(
        int model_id, int tex_id, int force_id, SceneObject? parent, bool use_real_shadow, string layerType, bool playIdleAni, bool bigMap,
        bool instUnit)
    {
        long uid = _previewIds.GetUniqueID();
        if (FindTemplate(force_id, "不存在部队数据AddDummpGeneralForce:{0}") == null
            || FindDuplicate(_generals, uid, "重复创建部队AddDummpGeneralForce:{0}") != null)
            return null;

        var force = Prepare(new CharaSLGGeneralForce(), parent, layerType);
        force.createForce(uid, model_id, tex_id, force_id, use_real_shadow, "dummyGeneral_", playIdleAni, bigMap, instUnit);
        return RegisterPreview(_generals, uid, force, bigMap);
    }

    /// <param name="instUnit">Unused, since these units are never drawn with instancing.</param>
    public CharaSLGForce? AddDummpComplexForce(
        int[]? model_id_arr, int[][]? unit_count, int tex_id, int force_id, SceneObject? parent, string layerType, bool instUnit)
    {
        if (FindTemplate(force_id, "不存在部队数据AddDummpComplexForce:{0}") is not { } data
            || !TryResolveModels(data, ref model_id_arr, ref unit_count))
            return null;

        long uid = _previewIds.GetUniqueID();
        if (FindDuplicate(_mixedForces, uid, "重复创建部队AddDummpComplexForce:{0}") != null)
            return null;

        var force = Prepare(new CharaSLGComplexForce(), parent, layerType);
        force.createForce(uid, model_id_arr!, unit_count!, tex_id, force_id, false, "dummyComplex_", true, true, false);
        return RegisterPreview(_mixedForces, uid, force, isBigMap: false);
    }

    public CharaSLGForce? AddDummpBossForce(int model_id, int tex_id, int mesh_id, SceneObject? parent, string layerType)
    {
        long uid = _previewIds.GetUniqueID();
        if (FindDuplicate(_forces, uid, "重复创建部队AddDummpBossForce:{0}") != null)
            return null;

        var force = Prepare(new CharaSLGBossForce(), parent, layerType);
        force.createForce(uid, model_id, tex_id, mesh_id, false, "dummyBoss_", false, false, false);
        return RegisterPreview(_forces, uid, force, isBigMap: false);
    }

    private static T Prepare<T>(T force, SceneObject? parent, string layerType) where T : CharaSLGForce
    {
        force.setLayer(layerType);
        force.setParent(parent);
        return force;
    }

    private CharaSLGForce RegisterPreview(ForceList forces, long uid, CharaSLGForce force, bool isBigMap)
    {
        AttachToForceNode(force, isBigMap);
        forces.Add(uid, force, isBigMap: false);
        return force;
    }
}
