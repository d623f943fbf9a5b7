/// <summary>
/// A mask that also cuts what 3D renderers draw below it: their shaders get its corners as "_MinX", "_MinY", "_MaxX" and "_MaxY".
/// </summary>
[LuaVisible]
public sealed class RectMaskEx : Mask
{
    private static readonly List<Renderer> s_renderers = [];

    /// <summary>In world space; none before the first refresh.</summary>
    private Vector3[]? _corners;

    /// <summary>For renderers that have come, or a mask that has moved.</summary>
    public void Refresh()
    {
        UIRect.GetWorldCorners(_corners ??= new Vector3[4]);
        RefreshGameObject(SceneObject);
    }

    /// <summary>Cuts what is drawn by an object and by all below it.</summary>
    public void RefreshGameObject(SceneObject target)
    {
        if (_corners == null)
            UIRect.GetWorldCorners(_corners = new Vector3[4]);

        var (low, high) = (_corners[0], _corners[2]);
        target.GetAllInChildren(s_renderers);
        foreach (var renderer in s_renderers)
        {
            var material = renderer.Material;
            if (material == null)
                continue;

            material.SetFloat("_MinX", low.X);
            material.SetFloat("_MinY", low.Y);
            material.SetFloat("_MaxX", high.X);
            material.SetFloat("_MaxY", high.Y);
        }

        s_renderers.Clear();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Refresh();
    }

    protected override void OnRectChanged()
    {
        base.OnRectChanged();
        Refresh();
    }
}
