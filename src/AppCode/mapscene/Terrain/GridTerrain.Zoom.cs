using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The root that a zoom grows about a point of its own, and the plane that fingers feel.
internal sealed partial class GridTerrain
{
    private static readonly Vector3 s_clickSize = new(512, 0.3f, 512);

    private SceneObject? _clickLayer;
    private Vector3 _scaleRootPos;

    /// <summary>Moves the point about which the zoom grows; at scale 1 nothing is seen of it.</summary>
    public void SetScaleRootPos(Vector3 pos)
    {
        _scaleRootPos = pos;
        _scale_root!.Transform.LocalPosition = pos;
        _ground.Node.Transform.LocalPosition = GetScaleDelataPos(Vector3.Zero);
        _objectRoot!.Transform.LocalPosition = GetScaleDelataPos(Vector3.Zero);
    }

    public void SetScaleRootScale(float scale) => _scale_root!.Transform.LocalScale = new Vector3(scale);

    /// <summary>A place of the map below the zoomed root.</summary>
    public Vector3 GetScaleDelataPos(Vector3 pos) => pos - _scaleRootPos;

    private void AddClickLayer(SceneObject parent)
    {
        _clickLayer = AddNode("ClickLayer", parent);
        _clickLayer.Layer = Layers.IndexOf(LayerType.LAYER_GRONDEL);
        _clickLayer.AddComponent<BoxCollider>().Size = s_clickSize;
    }

    /// <summary>Keeps the plane under what is seen: the middle of the ground, or the city.</summary>
    private void UpdateClickLayer()
    {
        var zoom = GridSceneScale.instance;
        var plane = _clickLayer!.Transform;
        if (zoom.GetIsInScaleModel() && !zoom.IsInScale())
        {
            plane.Position = zoom.GetCenterWorldPos();
            return;
        }

        plane.LocalPosition = _ground.Middle;
    }
}
