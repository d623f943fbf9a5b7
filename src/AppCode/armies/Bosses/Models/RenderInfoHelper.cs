namespace GameEngine.CharaSLG;

/// <summary>Finds the resources of a boss's model.</summary>
[LuaVisible]
public static class RenderInfoHelper
{
    private const int LastNonAvatarModelId = 100000;

    private static readonly Dictionary<string, RenderInfo> s_infosByKey = [];

    public static string GetRenderInfoKey(int model_id, int tex_id, int mesh_id) => $"{model_id}_{tex_id}_{mesh_id}";

    /// <summary>Returns the resources of a model. The default texture or mesh is used for ID 1 and for unknown IDs.</summary>
    public static RenderInfo GenRenderInfo(int model_id, int tex_id, int mesh_id)
    {
        var models = CharaSLGAniDataMgr.instance;
        if (tex_id == 1 || tex_id > models.GetModelTexCnt(model_id))
            tex_id = 0;
        if (mesh_id == 1 || mesh_id >= models.GetModelMeshCnt(model_id))
            mesh_id = 0;

        var key = GetRenderInfoKey(model_id, tex_id, mesh_id);
        if (s_infosByKey.TryGetValue(key, out var info))
            return info;

        var folder = $"Model/Boss/{model_id}";
        return s_infosByKey[key] = new RenderInfo(
            $"{folder}/Materials/{model_id}_tex{GetFileSuffix(tex_id)}", $"{folder}/mo{model_id}{GetFileSuffix(mesh_id)}",
            $"{folder}/Controller/mc{model_id}{GetFileSuffix(0)}", model_id, tex_id, mesh_id, models.GetModelBoneAnimation(model_id),
            model_id > LastNonAvatarModelId);
    }

    private static string GetFileSuffix(int variantId) => variantId == 0 ? ".assetbundle" : $"_{variantId}.assetbundle";
}
