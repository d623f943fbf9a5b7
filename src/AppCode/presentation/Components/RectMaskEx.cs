/// <summary>
/// A mask that also clips the 3D renderers inside it. Their shaders receive its corners as "_MinX", "_MinY", "_MaxX" and "_MaxY".
/// </summary>
[LuaVisible]
public sealed class RectMaskEx : Mask
{
    private static readonly List<Renderer> s_renderers = [];

    /// <summary>Null before the first refresh.</summary>
    private Vector3[]? _worldCorners;

    /// <summary>Updates the clipped area. Must be called when renderers have been added or the mask has moved.</summary>
    public void Refresh()
    {
        UIRect.GetWorldCorners(_worldCorners ??= new Vector3[4]);
        RefreshGameObject(SceneObject);
    }

    /// <summary>Clips the renderers in an object and its descendants.</summary>
    public void RefreshGameObject(SceneObject target)
    {
        if (_worldCorners == null)
            UIRect.GetWorldCorners(_worldCorners = new Vector3[4]);

        var (low, high) = (_worldCorners[0], _worldCorners[2]);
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
