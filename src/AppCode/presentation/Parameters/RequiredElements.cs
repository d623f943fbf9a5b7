using System.Xml;

namespace GameEngine.GameData;

/// <summary>Elements without which a story or guide can't be read.</summary>
internal static class RequiredElements
{
    extension(XmlElement element)
    {
        public XmlElement Required(string name) =>
            element[name] ?? throw new InvalidDataException($"{element.Name} has no {name}");

        public IEnumerable<XmlElement> ItemsOfRequired(string name) => element.Required(name).ChildNodes.OfType<XmlElement>();
    }
}
