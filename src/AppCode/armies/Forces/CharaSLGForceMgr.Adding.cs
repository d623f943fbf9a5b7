using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

// Creates armies. If the ID exists already, logs an error and returns the existing army. Returns null if the template is invalid.
public sealed partial class CharaSLGForceMgr
{
    private const int LargeBuilderCrewTemplateId = 999;

    public CharaSLGForce? AddForce(
        long id, long seq_id, int model_id, int text_id, int force_id, bool use_real_shadow, bool playIdleAni, bool bigMap, bool instUnit) =>
        FindDuplicate(_forces, id, seq_id, "重复创建部队AddForce:{0},{1},{2}")
        ?? AddForce(ToUid(id, seq_id), model_id, text_id, force_id, use_real_shadow, playIdleAni, bigMap, instUnit);

    /// <summary>Creates an army of soldiers, or a mixed army if the template has several models.</summary>
    public CharaSLGForce? AddForce(
        long uni_id, int model_id, int tex_id, int force_id, bool use_real_shadow, bool playIdleAni, bool bigMap, bool instUnit)
    {
        if (FindTemplate(force_id, "不存在部队数据AddForce:{0}") is not { } data)
            return null;
        if (data.model_type_count > 1)
            return AddComplexForce(uni_id, null, null, 0, force_id, bigMap, instUnit);
        if (FindDuplicate(_forces, uni_id, "重复创建部队AddForce:{0}") is { } existing)
            return existing;

        var force = new CharaSLGUnitForce();
        force.createForce(uni_id, model_id, tex_id, force_id, use_real_shadow, "force_", playIdleAni, bigMap, instUnit);
        return Register(_forces, uni_id, force, bigMap);
    }

    public CharaSLGForce? AddComplexForce(
        long id, long seq_id, int[]? model_id_arr, int[][]? unit_count, int tex_id, int force_id, bool bigMap, bool instUnit) =>
        FindDuplicate(_mixedForces, id, seq_id, "重复创建部队AddComplexForce:{0},{1},{2}")
        ?? AddComplexForce(ToUid(id, seq_id), model_id_arr, unit_count, tex_id, force_id, bigMap, instUnit);

    /// <summary>Creates an army with several models. If the models or their unit counts are null, uses the template's.</summary>
    public CharaSLGForce? AddComplexForce(
        long uni_id, int[]? model_id_arr, int[][]? unit_count, int tex_id, int force_id, bool bigMap, bool instUnit)
    {
        if (FindTemplate(force_id, "不存在部队数据AddComplexForce:{0}") is not { } data
            || !TryResolveModels(data, ref model_id_arr, ref unit_count))
            return null;
        if (FindDuplicate(_mixedForces, uni_id, "重复创建部队AddComplexForce:{0}") is { } existing)
            return existing;

        var force = new CharaSLGComplexForce();
        force.createForce(uni_id, model_id_arr!, unit_count!, tex_id, force_id, false, "complex_", true, bigMap, instUnit);
        return Register(_mixedForces, uni_id, force, bigMap);
    }

    public CharaSLGForce? AddGeneral(
        long id, long seq_id, int general_model_id, int tex_id, int force_id, bool use_real_shadow, bool bigMap, bool instUnit) =>
        FindDuplicate(_generals, id, seq_id, "重复创建部队AddGeneral:{0},{1},{2}")
        ?? AddGeneral(ToUid(id, seq_id), general_model_id, tex_id, force_id, use_real_shadow, bigMap, instUnit);

    public CharaSLGForce? AddGeneral(
        long uni_id, int general_model_id, int tex_id, int force_id, bool use_real_shadow, bool bigMap, bool instUnit)
    {
        if (FindTemplate(force_id, "不存在部队数据AddGeneral:{0}") == null)
            return null;
        if (FindDuplicate(_generals, uni_id, "重复创建部队AddGeneral:{0}") is { } existing)
            return existing;

        var force = new CharaSLGGeneralForce();
        force.createForce(uni_id, general_model_id, tex_id, force_id, use_real_shadow, "general_", false, bigMap, instUnit);
        return Register(_generals, uni_id, force, bigMap, useHeroLayer: false);
    }

    public CharaSLGForce? AddArchitectForce(
        long id, long seq_id, int architect_id, int soldier_id, int general_id, int tex_id, bool bigMap, int architect_force_id,
        bool instUnit) =>
        FindDuplicate(_architects, id, seq_id, "重复创建建筑部队AddArchitectForce:{0},{1},{2}")
        ?? AddArchitectForce(ToUid(id, seq_id), architect_id, soldier_id, general_id, tex_id, bigMap, architect_force_id, instUnit);

    /// <summary>Creates a crew of builders.</summary>
    public CharaSLGForce? AddArchitectForce(
        long uni_id, int architect_id, int soldier_id, int general_id, int tex_id, bool bigMap, int architect_force_id, bool instUnit)
    {
        if (FindTemplate(architect_force_id, "不存在部队数据AddArchitectForce:{0}") is not { } data)
            return null;
        if (FindDuplicate(_architects, uni_id, "重复创建建筑部队AddArchitectForce:{0}") is { } existing)
            return existing;

        var isLargeCrew = architect_force_id == LargeBuilderCrewTemplateId;
        ArchitectForce force = isLargeCrew ? new CharaSLGArchitectForce() : new CharaSLGArchitect7Force();
        if (!force.MatchesCrewSize(data))
        {
            GameLogger.Error($"部队数据{architect_force_id}的建筑部队人数有误");
            return null;
        }

        force.createForce(uni_id, architect_id, soldier_id, general_id, tex_id, architect_force_id, "architect_", bigMap, instUnit);
        return Register(_architects, uni_id, force, bigMap);
    }

    /// <summary>Creates a boss. Returns null if the ID exists already.</summary>
    public CharaSLGForce? AddBossForce(long uni_id, int model_id, int tex_id, int mesh_id)
    {
        if (FindDuplicate(_forces, uni_id, "重复创建部队AddBossForce:{0}") != null)
            return null;

        var force = new CharaSLGBossForce();
        force.createForce(uni_id, model_id, tex_id, mesh_id, false, "boss_", false, false, false);
        return Register(_forces, uni_id, force, isBigMap: false, useHeroLayer: false);
    }

    private static SLGForceData? FindTemplate(int templateId, string errorFormat)
    {
        if (CharaSLGForceDataMgr.instance.IsDataExsit(templateId))
            return CharaSLGForceDataMgr.instance.GetValidData(templateId, FORM_TYPE.FORM_NORMAL);

        GameLogger.Error(errorFormat, templateId);
        return null;
    }

    private static CharaSLGForce? FindDuplicate(ForceList forces, long uid, string errorFormat)
    {
        if (forces.Get(uid) is not { } force)
            return null;

        GameLogger.Error(errorFormat, uid);
        return force;
    }

    private static CharaSLGForce? FindDuplicate(ForceList forces, long id, long sequenceId, string errorFormat)
    {
        if (forces.Get(ToUid(id, sequenceId)) is not { } force)
            return null;

        GameLogger.Error(errorFormat, ToUid(id, sequenceId), id, sequenceId);
        return force;
    }

    private static bool TryResolveModels(SLGForceData data, ref int[]? modelIds, ref int[][]? unitCounts)
    {
        if (modelIds == null || unitCounts == null)
            (modelIds, unitCounts) = (data.model_id_arr, data.unit_type_count);
        return CharaSLGComplexForce.MatchesSlotCount(data, modelIds, unitCounts, FORM_TYPE.FORM_NORMAL);
    }

    private CharaSLGForce Register(ForceList forces, long uid, CharaSLGForce force, bool isBigMap, bool useHeroLayer = true)
    {
        AttachToForceNode(force, isBigMap);
        if (useHeroLayer)
            force.gameObject!.Layer = _heroLayer;
        forces.Add(uid, force, isBigMap);
        return force;
    }

    private void AttachToForceNode(CharaSLGForce force, bool isBigMap)
    {
        var node = isBigMap ? GetOrCreateNode(ref _bigMapForceNode, "ForceNode_BigMap") : GetOrCreateNode(ref _forceNode, "ForceNode");
        force.gameObject!.Transform.SetParent(node.Transform);
    }
}
