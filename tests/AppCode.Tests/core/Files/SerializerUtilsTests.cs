using System.IO.Compression;
using GameEngine.Utils;

namespace AppCode.Tests.core.Files;

public sealed class SerializerUtilsTests : IDisposable
{
    /// <summary>Compressed output of .NET's old binary serializer: a = b, c with spare capacity, and d without strings.</summary>
    private const string BuildToolData =
        "H4sIAAAAAAACA+1V0U7CMBTtGIxO5IE/2AcsCyiIPPCERhN9IMHwshDo5o02lE3bjWS++A9+mzH+iomJ9uKIPpGYuOADd0lvu96dnd7enhKDEP" +
        "KhDT1aGTvPpVGmElh4g1gICBMeR8o7gwgkD70TvnrBZDY78P08cJRIHt24zkKFsRQ8cJ0xSKXD+m2viY/rDFKRpBL6EaSJZMJ1hmkgeHgB2VU8" +
        "h6gfdLusE3aOWr3DNjSPexPX38Dikqtk1ir0/5M/hivrzFZzHDqIF3dMgqTnTN2O+APU9ZdjJlIYMi4VMYlJn4wNCcj96X3KBE+yNV7ROaGvm2" +
        "rj5xp21fErOH9S0vVhY2NiB5syjv5jFaBSVJEhQblYcX7Z1UUxqvGu1XmX3GKSu6rcOWSVJSbQMB+3vDyrgkeK2Ra6N73xuPkWxdG1baMi4My2" +
        "WeLBt6Zc46vKVOm7i06XX6iaHaX2Xq4JqA0GskbSdo18WwND8D609jEmsOrownqpsY6qfQIukEsPmggAAA==";

    private static readonly Dictionary<string, List<string>> s_lists = new()
    {
        ["ui/a.assetbundle"] = ["b", "é"],
        ["none"] = [],
        ["c"] = ["d"],
    };

    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Lists_RoundTripThroughBytesAndFiles()
    {
        var path = Path.Combine(_game.Engine.Folders.Persistent, "new/lists");
        SerializerUtils.SaveFile(s_lists, path);

        Assert.Equivalent(s_lists, SerializerUtils.LoadFile(path), strict: true);
        Assert.Equivalent(s_lists, SerializerUtils.BinaryDerialize(SerializerUtils.BinarySerialize(s_lists)!), strict: true);
        Assert.Empty(Assert.IsType<Dictionary<string, List<string>>>(
            SerializerUtils.BinaryDerialize(SerializerUtils.BinarySerialize(new Dictionary<string, List<string>>())!)));
    }

    [Fact]
    public void BuildToolData_CanBeRead()
    {
        var bytes = new MemoryStream();
        new GZipStream(new MemoryStream(Convert.FromBase64String(BuildToolData)), CompressionMode.Decompress).CopyTo(bytes);

        Assert.Equivalent(
            new Dictionary<string, List<string>> { ["a"] = ["b", "c"], ["d"] = [] },
            SerializerUtils.BinaryDerialize(bytes.ToArray()), strict: true);
    }

    [Fact]
    public void UnsupportedObjectsAndData_ReturnNull()
    {
        Assert.Null(SerializerUtils.BinarySerialize(new Version(1, 0)));
        Assert.Null(SerializerUtils.BinarySerialize(null));
        Assert.Null(SerializerUtils.BinaryDerialize([1, 2, 3]));
        Assert.Null(SerializerUtils.LoadFile("/nowhere"));

        var foreign = SerializerUtils.BinarySerialize(s_lists)!;
        "Dangerous_"u8.CopyTo(foreign.AsSpan(foreign.AsSpan().IndexOf("Dictionary"u8)));
        Assert.Null(SerializerUtils.BinaryDerialize(foreign));

        var errors = _game.Messages.Where(message => message.Kind == MessageKind.Error).ToArray();
        Assert.Contains("序列化对象失败；错误信息：", errors[0].Text);
        Assert.Contains("空对象不可进行序列化", errors[1].Text);
        Assert.All(errors[2..], error => Assert.Contains("-binaryDeserialize() 基于二进制反序列化失败:", error.Text));
        Assert.Equal(4, errors.Length);
    }
}
