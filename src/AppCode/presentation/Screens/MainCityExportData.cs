/// <summary>Gives objects of a city's scene their numbers. Editors fill it.</summary>
public sealed class MainCityExportData : Component
{
    public NodeInfo[] node_list = [];

    public struct NodeInfo(int id, SceneObject? obj)
    {
        public int node_id = id;
        public SceneObject? node_obj = obj;
    }
}
