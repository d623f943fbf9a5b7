namespace GameEngine.CharaSLG;

/// <summary>The clips and textures of all unit models. For an unknown model, queries return 0, false or null.</summary>
public sealed class CharaSLGAniDataMgr() : ArmyDataMgr<CharaAniData>("SLGAni", "SLGANI_DATA")
{
    /// <summary>Minimum height above the ground, which prevents z-fighting.</summary>
    private const float MinShadowHeight = 0.001f;

    private static CharaSLGAniDataMgr? s_instance;

    private readonly HashSet<(int Model, string Clip)> _loggedMissingClips = [];

    public static CharaSLGAniDataMgr instance => s_instance ??= new CharaSLGAniDataMgr();

    public int GetModelTexCnt(int model_id) => GetData(model_id)?.tex_cnt ?? 0;

    public int GetModelMeshCnt(int model_id) => GetData(model_id)?.mesh_cnt ?? 0;

    public bool GetModelBoneAnimation(int model_id) => GetData(model_id)?.bone_animation ?? false;

    public int GetModelMatShader(int model_id) => GetData(model_id)?.mat_shader ?? 0;

    public bool GetIsUseAnimDetail(int model_id) => GetData(model_id)?.use_anim_detail ?? false;

    public SLGAniData? GetAniData(int model_id, string ani_name) => GetData(model_id)?.GetAniData(ani_name);

    /// <summary>
    /// Logs once that a model lacks a clip, which makes its units invisible or motionless. Does nothing while clips are loading.
    /// </summary>
    internal void LogMissingClip(int modelId, string clipName)
    {
        if (loadcomplete && !load_from_xml && _loggedMissingClips.Add((modelId, clipName)))
            GameConsole.Warn($"The units of model {modelId} have no clip \"{clipName}\".");
    }

    /// <summary>Returns false for an unknown model, together with default values.</summary>
    public bool GetModelShadowInfo(
        int model_id, out bool use_real_shadow, out string shadow_res,
        out Vector3 shadow_offset, out Vector3 shadow_scale, out Vector3 shadow_rotation)
    {
        var data = GetData(model_id);
        use_real_shadow = data?.use_real_shadow ?? false;
        shadow_res = data?.shadow_res ?? "";
        shadow_offset = data?.shadow_offset ?? Vector3.Zero;
        shadow_offset.Y = Math.Max(shadow_offset.Y, MinShadowHeight);
        shadow_scale = data?.shadow_scale ?? Vector3.One;
        shadow_rotation = data?.shadow_rotation ?? Vector3.Zero;
        return data != null;
    }

    public void SetDataTexCnt(int model_id, int tex_cnt) => GetOrAdd(model_id).tex_cnt = tex_cnt;

    public void SetDataMeshCnt(int model_id, int mesh_cnt) => GetOrAdd(model_id).mesh_cnt = mesh_cnt;

    public void SetDataBoneAnimation(int model_id, bool bone_animation) => GetOrAdd(model_id).bone_animation = bone_animation;

    public void SetDataMatShader(int model_id, int mat_shader) => GetOrAdd(model_id).mat_shader = mat_shader;

    public void SetIsUseAnimDetail(int model_id, bool val) => GetOrAdd(model_id).use_anim_detail = val;

    public void SetData(int model_id, string act_name, SLGAniData ani_data) => GetOrAdd(model_id).SetAniData(act_name, ani_data);

    public void SetModelShadowInfo(
        int model_id, bool use_real_shadow, string shadow_res, Vector3 shadow_offset, Vector3 shadow_scale, Vector3 shadow_rotation)
    {
        var data = GetOrAdd(model_id);
        data.use_real_shadow = use_real_shadow;
        data.shadow_res = shadow_res;
        data.shadow_offset = shadow_offset;
        data.shadow_scale = shadow_scale;
        data.shadow_rotation = shadow_rotation;
    }

    private CharaAniData GetOrAdd(int modelId)
    {
        if (GetData(modelId) is not { } data)
            SetRecord(modelId, data = new CharaAniData { model_id = modelId });
        return data;
    }
}
