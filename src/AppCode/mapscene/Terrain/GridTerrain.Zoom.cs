using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The root that a zoom grows about a point of its own, and the plane that fingers feel.</summary>
internal sealed partial class GridTerrain
{
    private static readonly Vector3 s_clickSize = new(512, 0.3f, 512);

    private SceneObject? _terrain_click;
    private Vector3 _scale_root_pos;

    /// <summary>Moves the point about which the zoom grows; at scale 1 nothing is seen of it.</summary>
    public void SetScaleRootPos(Vector3 pos)
    {
        _scale_root_pos = pos;
        _scale_root!.Transform.LocalPosition = pos;
        _ground.Node.Transform.LocalPosition = GetScaleDelataPos(Vector3.Zero);
        _obj_base!.Transform.LocalPosition = GetScaleDelataPos(Vector3.Zero);
    }

    public void SetScaleRootScale(float scale) => _scale_root!.Transform.LocalScale = new Vector3(scale);

    /// <summary>A place of the map below the zoomed root.</summary>
    public Vector3 GetScaleDelataPos(Vector3 pos) => pos - _scale_root_pos;

    private void AddClickLayer(SceneObject parent)
    {
        _terrain_click = AddNode("ClickLayer", parent);
        _terrain_click.Layer = Layers.IndexOf(LayerType.LAYER_GRONDEL);
        _terrain_click.AddComponent<BoxCollider>().Size = s_clickSize;
    }

    /// <summary>Keeps the plane under what is seen: the middle of the ground, or the city.</summary>
    private void UpdateClickLayer()
    {
        var zoom = GridSceneScale.instance;
        var plane = _terrain_click!.Transform;
        if (zoom.GetIsInScaleModel() && !zoom.IsInScale())
        {
            plane.Position = zoom.GetCenterWorldPos();
            return;
        }

        plane.LocalPosition = _ground.Middle;
    }
}
