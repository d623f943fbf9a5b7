/*
 * Holds the values of one building on the map and converts them from and to attributes of an XML
 * element. CreateByXml and writeToXML use the same attribute names, so a renamed or added value
 * has to be changed in both. Both pass sub_type on as it is, without converting it to the scripts'
 * numbering.
 */
using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A building that is part of the map data. <c>sub_type</c> starts at 0 here, but at 1 in scripts.</summary>
public readonly record struct GridBuildInfo(
    byte main_type, byte sub_type, byte level, byte owner_guild, string custom_name, int template_id, int event_id)
{
    /// <summary>
    /// The arguments are matched by position, and the first four are all bytes, so the compiler
    /// wouldn't notice if two were swapped.
    /// </summary>
    internal static GridBuildInfo CreateByXml(XmlElement element) => new(
        XMLUtils.getNodeAttributeByte(element, "main_type", 0),
        XMLUtils.getNodeAttributeByte(element, "sub_type", 0),
        XMLUtils.getNodeAttributeByte(element, "level", 0),
        XMLUtils.getNodeAttributeByte(element, "owner_guild", 0),
        XMLUtils.getNodeAttributeStr(element, "custom_name", ""),
        XMLUtils.getNodeAttributeInt(element, "template_id", 0),
        XMLUtils.getNodeAttributeInt(element, "event_id", 0));

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeByte(element, "main_type", main_type);
        XMLUtils.setNodeAttributeByte(element, "sub_type", sub_type);
        XMLUtils.setNodeAttributeByte(element, "level", level);
        XMLUtils.setNodeAttributeByte(element, "owner_guild", owner_guild);
        // The name is null in a default instance of the struct, so an empty text is written
        // instead.
        XMLUtils.setNodeAttributeStr(element, "custom_name", custom_name ?? "");
        XMLUtils.setNodeAttributeInt(element, "template_id", template_id);
        XMLUtils.setNodeAttributeInt(element, "event_id", event_id);
    }
}
