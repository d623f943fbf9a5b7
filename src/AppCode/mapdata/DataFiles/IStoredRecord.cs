using System.Xml;

namespace GameEngine.GameData;

/// <summary>A record that can be kept in a <see cref="RecordStore{TData}"/>.</summary>
public interface IStoredRecord
{
    int Id { get; set; }

    void Read(DataReader reader);

    void Write(BinaryWriter writer);

    void Read(XmlElement element);

    void Write(XmlElement element);
}
