using System.Xml;
using GameEngine.GameData;

namespace AppCode.Tests.presentation;

public sealed class ParamDataTests : SchemaTest
{
    [Theory]
    [InlineData("FFFFFFFF000000000000000000000000")]
    [InlineData("030000000200000007000000FFFFFFFF0100000002616200000000")]
    [InlineData("03000000FEFFFFFF00000000FFFFFFFF")]
    public void Record_RoundTripsExactly(string hex)
    {
        var record = ParamDataBase.Read(new DataReader(Convert.FromHexString(hex)));
        Assert.Equal(hex, Convert.ToHexString(Write(record)));
        Assert.Equal(hex, Convert.ToHexString(Write(record.Clone())));
    }

    [Fact]
    public void DamagedRecords_ThrowInvalidDataException()
    {
        // A list that claims to have two billion strings, and records that are nested 100,000 levels deep.
        byte[] wild = [.. new byte[8], 255, 255, 255, 127];
        byte[] deep = [.. Enumerable.Repeat<byte[]>([0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0], 100_000).SelectMany(static bytes => bytes)];
        Assert.Throws<InvalidDataException>(() => ParamDataBase.Read(new DataReader(wild)));
        Assert.Throws<InvalidDataException>(() => ParamDataBase.Read(new DataReader(deep)));
    }

    [Fact]
    public void SelfReferencingRecord_Throws()
    {
        var record = new ParamDataBase { param_data_num = 1, param_data_array = [null] };
        record.param_data_array[0] = record;
        Assert.Throws<InvalidDataException>(record.Clone);
        Assert.Throws<InvalidDataException>(() => Write(record));
        var element = new XmlDocument().CreateElement("Action");
        Assert.Throws<InvalidDataException>(() => record.writeToXML(element, ConfigType.Story));
    }

    [Fact]
    public void RecordXml_UsesNamesFromSchema()
    {
        var element = new XmlDocument().CreateElement("Action");
        MakeSpeech().writeToXML(element, ConfigType.Story);
        Assert.Equal("""
            <Action 类型="speech"><speaker 值="1" /><speed 值="-1" /><text 值="欢迎" /><place 类型="place"><cell 值="3004" /></place></Action>
            """, element.OuterXml);
        Assert.Equal(Write(MakeSpeech()), Write(ParamDataBase.ReadXml(element, ConfigType.Story)));
    }

    [Fact]
    public void MissingXmlValues_GetDefaults()
    {
        var element = new XmlDocument().CreateElement("Action");
        element.SetAttribute("类型", "speech");
        element.AppendChild(element.OwnerDocument.CreateElement("text"));
        var read = ParamDataBase.ReadXml(element, ConfigType.Story);
        Assert.Equal([2, 9], read.param_int_array!);
        Assert.Equal([""], read.param_string_array!);
        Assert.Equal([null], read.param_data_array!);

        // In the binary format, null is an empty record. In XML, it has no element.
        Assert.Equal("01000000FFFFFFFF000000000000000000000000", Convert.ToHexString(Write(read)[^20..]));
        var copy = element.OwnerDocument.CreateElement("Action");
        read.writeToXML(copy, ConfigType.Story);
        Assert.Null(copy["place"]);
    }

    [Fact]
    public void UnknownRecordType_IsWrittenEmpty_AndReadAsSharedType()
    {
        var element = new XmlDocument().CreateElement("Action");
        new ParamDataBase { param_type = 99, param_int_num = 1, param_int_array = [1] }.writeToXML(element, ConfigType.Guide);
        Assert.Equal("<Action 类型=\"无对应类型\" />", element.OuterXml);
        var read = ParamDataBase.ReadXml(element, ConfigType.Guide);
        Assert.Equal((-1, 5), (read.param_type, Assert.Single(read.param_int_array!)));
    }

    private static byte[] Write(ParamDataBase record)
    {
        using var stream = new MemoryStream();
        record.writeFile(new BinaryWriter(stream));
        return stream.ToArray();
    }
}
