using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Links an effect to a building. Not used by the game or by templates, only by designers.</summary>
public sealed class GT_BuildEffectBindData
{
    public int bind_order_id;
    public int build_order_id;
    public int action_order_id;

    public void SetBindInfo(int build_order, int action_order) => (build_order_id, action_order_id) = (build_order, action_order);

    public void SetBuildOrder(int build_order) => build_order_id = build_order;

    public void SetActionOrder(int action_order) => action_order_id = action_order;

    internal static GT_BuildEffectBindData CreateByXml(XmlElement node) => new()
    {
        bind_order_id = XMLUtils.getNodeAttributeInt(node, "bind_order_id", 0),
        build_order_id = XMLUtils.getNodeAttributeInt(node, "build_order_id", 0),
        action_order_id = XMLUtils.getNodeAttributeInt(node, "action_order_id", 0),
    };

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "bind_order_id", bind_order_id);
        XMLUtils.setNodeAttributeInt(node, "build_order_id", build_order_id);
        XMLUtils.setNodeAttributeInt(node, "action_order_id", action_order_id);
    }
}
