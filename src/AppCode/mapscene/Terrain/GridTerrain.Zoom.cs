using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The objects that a zoom scales around its pivot, and the collider for clicks on the map.
internal sealed partial class GridTerrain
{
    private static readonly Vector3 s_clickSize = new(512, 0.3f, 512);

    private SceneObject? _clickLayer;
    private Vector3 _scaleRootPos;

    /// <summary>Sets the pivot of the zoom. At scale 1 this has no visible effect.</summary>
    public void SetScaleRootPos(Vector3 pos)
    {
        _scaleRootPos = pos;
        _scale_root!.Transform.LocalPosition = pos;
        _ground.Node.Transform.LocalPosition = GetScaleDelataPos(Vector3.Zero);
        _objectRoot!.Transform.LocalPosition = GetScaleDelataPos(Vector3.Zero);
    }

    public void SetScaleRootScale(float scale) => _scale_root!.Transform.LocalScale = new Vector3(scale);

    /// <summary>Converts a position on the map to the local space of the scaled root.</summary>
    public Vector3 GetScaleDelataPos(Vector3 pos) => pos - _scaleRootPos;

    private void AddClickLayer(SceneObject parent)
    {
        _clickLayer = AddNode("ClickLayer", parent);
        _clickLayer.Layer = Layers.IndexOf(LayerType.LAYER_GRONDEL);
        _clickLayer.AddComponent<BoxCollider>().Size = s_clickSize;
    }

    /// <summary>Centers the click collider on the visible ground, or on the city while the view zooms in or out.</summary>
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
