using System.Xml;

namespace GameEngine.GameData;

/// <summary>A story or a guide, as its store reads and writes it.</summary>
public interface IPresentationData
{
    int Id { get; set; }

    string Name { set; }

    void Read(DataReader reader);

    void Write(BinaryWriter writer);

    void Read(XmlElement element);

    void Write(XmlElement element);
}
