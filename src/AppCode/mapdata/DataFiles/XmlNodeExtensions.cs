using System.Xml;
using GameEngine.SceneNS;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>Methods for reading and writing XML data files.</summary>
internal static class XmlNodeExtensions
{
    extension(XmlNode node)
    {
        /// <summary>Adds a child element, or the root element of a document.</summary>
        public XmlElement AddChild(string name) =>
            (XmlElement)node.AppendChild((node as XmlDocument ?? node.OwnerDocument!).CreateElement(name))!;
    }

    extension(XmlElement element)
    {
        /// <summary>Returns all elements inside the first child with this name; empty if there is no such child.</summary>
        public IEnumerable<XmlElement> ItemsOf(string name) => element[name]?.ChildNodes.OfType<XmlElement>() ?? [];

        /// <summary>Returns all child elements. Throws if there is text between them.</summary>
        public IEnumerable<XmlElement> Entries() => element.ChildNodes.Cast<XmlNode>()
            .Where(static node => node is not XmlComment)
            .Select(static node => node as XmlElement ?? throw new XmlException($"{node.ParentNode?.Name} contains text: {node.Value}"));

        /// <summary>Returns all elements inside the first child with this name. Throws if there is no such child.</summary>
        public IEnumerable<XmlElement> GetRequiredItems(string name) => element.GetRequired(name).ChildNodes.OfType<XmlElement>();

        /// <summary>Returns the first child with this name. Throws if there is none.</summary>
        public XmlElement GetRequired(string name) => element[name] ?? throw new XmlException($"No {name} in {element.Name}");

        public HashSet<Vector2i> GetCells(string attribute) => [.. XMLUtils.getNodeAttributeVector2iList(element, attribute) ?? []];

        /// <summary>Omits the attribute if there are no cells.</summary>
        public void SetCells(string attribute, IReadOnlyCollection<Vector2i> cells)
        {
            if (cells.Count > 0)
                XMLUtils.setNodeAttributeVector2iList(element, attribute, [.. cells]);
        }
    }
}
