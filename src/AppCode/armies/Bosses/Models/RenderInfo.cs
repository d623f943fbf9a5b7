namespace GameEngine.CharaSLG;

/// <summary>The resources of a boss's model.</summary>
/// <param name="tex_id">0 for the model's own texture.</param>
/// <param name="mesh_id">0 for the default mesh.</param>
/// <param name="bone_rotation">Whether a bone is rotated instead of the whole boss.</param>
/// <param name="avatar_flag">Whether the model keeps its own materials.</param>
[LuaVisible]
public sealed record RenderInfo(
    string texture, string model, string animator, int model_id, int tex_id, int mesh_id, bool bone_rotation, bool avatar_flag)
{
    internal string Key { get; } = RenderInfoHelper.GetRenderInfoKey(model_id, tex_id, mesh_id);
}
