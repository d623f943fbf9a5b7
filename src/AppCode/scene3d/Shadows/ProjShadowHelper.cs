using GameEngine.ResNS;

namespace GameEngine.Utils;

/// <summary>The one soft shadow that falls on the map. What is set before it has loaded counts from then on.</summary>
[LuaVisible]
public static class ProjShadowHelper
{
    private static SceneObject? _root;
    private static ProjectedShadow? _dss;
    private static Vector3 _pos = new(-14.7f, 17.5f, -8);

    public static bool is_enable { get; private set; }

    public static void Init() =>
        ResManager.Instance.LoadRes("prefab/ShadowProjector.assetbundle", OnRootLoaded, prior: LoadPriority.High);

    public static void EnableProjShadow(bool enable)
    {
        is_enable = enable;
        if (_root == null || _root.ActiveSelf == enable)
            return;

        _root.SetActive(enable);
        if (enable)
            _root.Transform.Position = _pos;
    }

    public static void BindProjShadowPos(float x, float y, float z)
    {
        _pos = new Vector3(x, y, z);
        if (_root != null && is_enable)
            _root.Transform.Position = _pos;
    }

    /// <summary>Lets the shadow be built anew before it is next drawn.</summary>
    public static void RefrashProjShadow()
    {
        if (_dss != null)
            _dss.MarkStale();
    }

    private static void OnRootLoaded(LoadResult result)
    {
        if (result.item == null)
        {
            GameLogger.Error("实时阴影挂接失败");
            return;
        }

        _root = result.item.res is SceneObject template ? template.Instantiate() : null;
        _dss = _root == null ? null : _root.GetComponent<ProjectedShadow>();
        EnableProjShadow(is_enable);
    }
}
