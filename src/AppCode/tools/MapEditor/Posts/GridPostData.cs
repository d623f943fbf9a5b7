using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A relay post on the map.</summary>
public sealed class GridPostData
{
    /// <summary>The RC index of the post's cell, which is also the post's ID.</summary>
    public int rc_index;

    /// <summary>0 for a relay post, 1 for a stronghold. Exported files contain this number plus 1.</summary>
    public int post_type;

    /// <summary>
    /// The neighbors of this post in all its chains: the previous and the next post, or the link's endpoint at either end of a chain.
    /// </summary>
    public HashSet<int> linked_post = [];

    /// <summary>The IDs of the links whose chains contain this post.</summary>
    public HashSet<int> owner_city_link = [];

    public void AddLink(int id) => linked_post.Add(id);

    public void RemoveLink(int id) => linked_post.Remove(id);

    public void readFromXML(XmlElement element)
    {
        rc_index = XMLUtils.getNodeAttributeInt(element, "rc_index", 0);
        post_type = XMLUtils.getNodeAttributeInt(element, "post_type", 0);
        linked_post.Clear();
        foreach (var link in element.ItemsOf("LinkedPost"))
            AddLink(XMLUtils.getNodeAttributeInt(link, "id", 0));
    }

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "rc_index", rc_index);
        XMLUtils.setNodeAttributeInt(element, "post_type", post_type);
        var list = element.AddChild("LinkedPost");
        foreach (var id in linked_post)
            XMLUtils.setNodeAttributeInt(list.AddChild("LinkInfo"), "id", id);
    }
}
