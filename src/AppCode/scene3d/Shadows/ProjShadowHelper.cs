using GameEngine.ResNS;

namespace GameEngine.Utils;

/// <summary>The projected shadow on the map. Settings made before the shadow is loaded are applied afterwards.</summary>
[LuaVisible]
public static class ProjShadowHelper
{
    private static SceneObject? s_root;
    private static ProjectedShadow? s_shadow;
    private static Vector3 s_position = new(-14.7f, 17.5f, -8);

    public static bool is_enable { get; private set; }

    public static void Init() =>
        ResManager.Instance.LoadRes("prefab/ShadowProjector.assetbundle", OnRootLoaded, prior: LoadPriority.High);

    public static void EnableProjShadow(bool enable)
    {
        is_enable = enable;
        if (s_root == null || s_root.ActiveSelf == enable)
            return;

        s_root.SetActive(enable);
        if (enable)
            s_root.Transform.Position = s_position;
    }

    public static void BindProjShadowPos(float x, float y, float z)
    {
        s_position = new Vector3(x, y, z);
        if (s_root != null && is_enable)
            s_root.Transform.Position = s_position;
    }

    /// <summary>Rebuilds the shadow the next time it is drawn.</summary>
    public static void RefrashProjShadow()
    {
        if (s_shadow != null)
            s_shadow.Invalidate();
    }

    private static void OnRootLoaded(LoadResult result)
    {
        if (result.item == null)
        {
            GameLogger.Error("实时阴影挂接失败");
            return;
        }

        s_root = result.item.res is SceneObject template ? template.Instantiate() : null;
        s_shadow = s_root == null ? null : s_root.GetComponent<ProjectedShadow>();
        EnableProjShadow(is_enable);
    }
}
