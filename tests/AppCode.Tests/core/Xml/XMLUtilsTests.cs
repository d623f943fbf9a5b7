using System.Xml;
using GameEngine.SceneNS;
using GameEngine.Utils;

namespace AppCode.Tests.core.Xml;

public sealed class XMLUtilsTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly XmlElement _node = new XmlDocument().CreateElement("node");

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(0.29f, "290")]
    [InlineData(2.3f, "2300")]
    [InlineData(33.3f, "33300")]
    [InlineData(64.2f, "64200")]
    [InlineData(-0.0015f, "-1")]
    public void SetFloat_WritesThousandths(float value, string expected)
    {
        XMLUtils.setNodeAttributeFloat(_node, "a", value);
        Assert.Equal(expected, _node.GetAttribute("a"));
    }

    [Theory]
    [InlineData("290", 0.29f)]
    [InlineData(" -5 ", -0.005f)]
    [InlineData("0.29", 7)]
    [InlineData("1e3", 7)]
    [InlineData("", 7)]
    public void GetFloat_AcceptsOnlyIntegers(string text, float expected)
    {
        _node.SetAttribute("a", text);
        Assert.Equal(expected, XMLUtils.getNodeAttributeFloat(_node, "a", 7));
    }

    [Fact]
    public void GetScalar_ReturnsDefault_WhenValueIsInvalid()
    {
        _node.SetAttribute("a", "300");
        Assert.Equal(9, XMLUtils.getNodeAttributeByte(_node, "a", 9));
        Assert.Equal(300, XMLUtils.getNodeAttributeInt(_node, "a", 9));
        Assert.Equal([44, 1, 0, 0], XMLUtils.getNodeAttributeByte4(_node, "a"));
        Assert.False(XMLUtils.getNodeAttributeBool(_node, "a", true));

        _node.SetAttribute("a", "true");
        Assert.True(XMLUtils.getNodeAttributeBool(_node, "a", true));
        Assert.Equal([0, 0, 0, 0], XMLUtils.getNodeAttributeByte4(_node, "a"));
        Assert.Equal("d", XMLUtils.getNodeAttributeStr(_node, "missing", "d"));
        Assert.ThrowsAny<ArgumentException>(() => XMLUtils.setNodeAttributeByte4(_node, "short", [1, 2, 3]));
        Assert.False(_node.HasAttribute("short"));
    }

    [Fact]
    public void Vectors_AreStoredCommaSeparated()
    {
        XMLUtils.setNodeAttributeVector3(_node, "a", new Vector3(0.5f, -12.25f, 0.00001f));
        Assert.Equal("0.5,-12.25,1E-05", _node.GetAttribute("a"));
        Assert.Equal(new Vector4(0.5f, -12.25f, 0.00001f, 0), XMLUtils.getNodeAttributeVector4(_node, "a", Vector4.One));
        Assert.Equal(Vector2.One, XMLUtils.getNodeAttributeVector2(_node, "a", Vector2.One));

        _node.SetAttribute("a", "3,a");
        Assert.Equal(new Vector2(3, 0), XMLUtils.getNodeAttributeVector2(_node, "a", Vector2.One));
        Assert.Throws<FormatException>(() => XMLUtils.getNodeAttributeVector2i(_node, "a", default));
        _node.SetAttribute("a", "3");
        Assert.Equal(1, XMLUtils.getNodeAttributeVector2i(_node, "a", new Vector2i(1, 2)).x);
        XMLUtils.setNodeAttributeVector3i(_node, "a", new Vector3i(3, 4, 5));
        Assert.Equal(new Vector3i(3, 4, 5), XMLUtils.getNodeAttributeVector3i(_node, "a", default));
    }

    [Theory]
    [InlineData(null, "0 0 0 0")]
    [InlineData("", null)]
    [InlineData("1,2,3", "0 0 0 0")]
    [InlineData("1,x,3,4", "1 0 3 4")]
    public void GetByteList_ReturnsRequestedLength(string? text, string? expected)
    {
        if (text != null)
            _node.SetAttribute("a", text);
        var bytes = XMLUtils.getNodeAttributeByteList(_node, "a", 4);
        Assert.Equal(expected, bytes == null ? null : string.Join(' ', bytes));
    }

    [Fact]
    public void Lists_RoundTrip()
    {
        XMLUtils.setNodeAttributeIntList(_node, "none", null);
        XMLUtils.setNodeAttributeIntList(_node, "empty", []);
        Assert.False(_node.HasAttribute("none"));
        Assert.True(_node.HasAttribute("empty"));
        Assert.Null(XMLUtils.getNodeAttributeIntList(_node, "empty"));

        XMLUtils.setNodeAttributeVector3List(_node, "v", [new Vector3(0.29f, 1, 2), Vector3.One]);
        Assert.Equal("290,1000,2000,1000,1000,1000", _node.GetAttribute("v"));
        Assert.Equal([new Vector3(0.29f, 1, 2), Vector3.One], XMLUtils.getNodeAttributeVector3List(_node, "v")!);
        Assert.Null(XMLUtils.getNodeAttributeVector4List(_node, "v"));
        Assert.Equal(3, XMLUtils.getNodeAttributeVector2iList(_node, "v")!.Length);

        XMLUtils.setNodeAttributeStringList(_node, "s", ["a", "", "b"]);
        Assert.Equal(["a", "", "b"], XMLUtils.getNodeAttributeStringList(_node, "s")!);
    }

    [Fact]
    public void Curve_RoundTripsItsKeys()
    {
        XMLUtils.setNodeAttributeCurve(_node, "a", new Curve(new CurveKey(0, 1, 2, 3), new CurveKey(0.5f, 1)));
        Assert.Equal("0,1,2,3,0.5,1,0,0", _node.GetAttribute("a"));
        Assert.Equal(new CurveKey(0, 1, 2, 3), XMLUtils.getNodeAttributeCurve(_node, "a")!.Keys[0]);

        _node.SetAttribute("a", "1,2,3");
        Assert.Null(XMLUtils.getNodeAttributeCurve(_node, "a"));
        Assert.Contains("Assert comparison not pass!! #", _game.Messages.Single().Text);
    }

    [Fact]
    public void Properties_AreWrittenAndReadByReflection()
    {
        var record = new Record { Id = 5, Speed = 1.5f, Cell = new Vector2i(3, 4), Direction = Vector3.UnitY };
        XMLUtils.setNodeAttributeByClass(record, null, _node);
        Assert.Equal("""<node Id="5" Name="x" Speed="1500" Cell="3,4" Direction="0,1,0" />""", _node.OuterXml);
        Assert.Contains("不支持的数据类型:Odd", _game.Messages.Single().Text);

        var copy = new Record();
        XMLUtils.getNodeAttributeByClass(copy, _node);
        Assert.Equal((5, 1.5f, 3), (copy.Id, copy.Speed, copy.Cell.x));

        _node.RemoveAllAttributes();
        XMLUtils.getNodeAttributeByClass(copy, _node);
        Assert.Equal((5, 1.5f, 0, Vector3.Zero), (copy.Id, copy.Speed, copy.Cell.x, copy.Direction));
    }

    private sealed class Record
    {
        public int Id { get; set; }

        public string Name { get; set; } = "x";

        public float Speed { get; set; }

        public Vector2i Cell { get; set; }

        public Vector3 Direction { get; set; }

        public object? Odd { get; set; }
    }
}
