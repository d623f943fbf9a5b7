using System.Xml;

namespace GameEngine.GameData;

/// <summary>A record with an id, as its store reads and writes it.</summary>
public interface IStoredRecord
{
    int Id { get; set; }

    void Read(DataReader reader);

    void Write(BinaryWriter writer);

    void Read(XmlElement element);

    void Write(XmlElement element);
}
