/// <summary>Assigns IDs to the objects in a city's scene. The game doesn't use them.</summary>
public sealed class MainCityExportData : Component
{
    public NodeInfo[] node_list = [];

    public struct NodeInfo(int id, SceneObject? obj)
    {
        public int node_id = id;
        public SceneObject? node_obj = obj;
    }
}
