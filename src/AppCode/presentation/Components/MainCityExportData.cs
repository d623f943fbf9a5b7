/// <summary>Assigns IDs to the objects in a city's scene. Set in the city's template; not used by the game.</summary>
public sealed class MainCityExportData : Component
{
    public NodeInfo[] node_list = [];

    public struct NodeInfo(int id, SceneObject? obj)
    {
        public int node_id = id;
        public SceneObject? node_obj = obj;
    }
}
