using System.Xml;
using GameEngine.SceneNS;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>Elements below others in the editors' files.</summary>
internal static class XmlNodeExtensions
{
    extension(XmlNode node)
    {
        /// <summary>Adds an element to another one, or to a document as its root.</summary>
        public XmlElement AddChild(string name) =>
            (XmlElement)node.AppendChild((node as XmlDocument ?? node.OwnerDocument!).CreateElement(name))!;
    }

    extension(XmlElement element)
    {
        /// <summary>All elements below the first child of a name.</summary>
        public IEnumerable<XmlElement> ItemsOf(string name) => element[name]?.ChildNodes.OfType<XmlElement>() ?? [];

        /// <summary>All elements below this one; a text among them is thrown.</summary>
        public IEnumerable<XmlElement> Entries() => element.ChildNodes.Cast<XmlNode>()
            .Where(static node => node is not XmlComment)
            .Select(static node => node as XmlElement ?? throw new XmlException($"{node.ParentNode?.Name} holds a text: {node.Value}"));

        /// <summary>All elements below the first child of a name; a missing one is thrown.</summary>
        public IEnumerable<XmlElement> NeedItemsOf(string name) => element.Need(name).ChildNodes.OfType<XmlElement>();

        /// <summary>The first child of a name; a missing one is thrown.</summary>
        public XmlElement Need(string name) => element[name] ?? throw new XmlException($"No {name} in {element.Name}");

        public HashSet<Vector2i> GetCells(string attribute) => [.. XMLUtils.getNodeAttributeVector2iList(element, attribute) ?? []];

        /// <summary>Leaves the attribute out when there are none.</summary>
        public void SetCells(string attribute, IReadOnlyCollection<Vector2i> cells)
        {
            if (cells.Count > 0)
                XMLUtils.setNodeAttributeVector2iList(element, attribute, [.. cells]);
        }
    }
}
