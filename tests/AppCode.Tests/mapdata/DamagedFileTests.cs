using System.Buffers.Binary;
using GameEngine.SceneNS;
using Plugins.Base;

namespace AppCode.Tests.mapdata;

public class DamagedFileTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose()
    {
        BaseLogger.currentLogLevels = 63;
        _game.Dispose();
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void ReadFullData_LogsOneError_WhenFileIsTruncated(int part)
    {
        var whole = SampleMap.Make().WriteFullData(part);
        for (var length = 0; length < whole.Length; length++)
        {
            _game.Messages.Clear();
            Assert.False(new GridSceneData().ReadFullData(part, "map.bundle", whole[..length]), $"cut at {length}");
            Assert.Contains("map.bundle", Assert.Single(_game.Messages).Text);
        }
    }

    /// <summary>Overwrites each position in the file with a wrong number. The limit is twice the memory of an empty map.</summary>
    [Theory]
    [InlineData(0, int.MaxValue)]
    [InlineData(0, 100_000)]
    [InlineData(0, -1)]
    [InlineData(1, int.MaxValue)]
    [InlineData(1, -1)]
    [InlineData(2, int.MaxValue)]
    [InlineData(2, -1)]
    public void ReadFullData_LimitsMemory_WhenCountsAreCorrupt(int part, int number)
    {
        // Turns off logging, as the stack traces of errors would count, too.
        BaseLogger.currentLogLevels = 0;
        var whole = SampleMap.Make().WriteFullData(part);
        for (var offset = 0; offset <= whole.Length - 4; offset++)
        {
            byte[] damaged = [.. whole];
            BinaryPrimitives.WriteInt32LittleEndian(damaged.AsSpan(offset), number);
            var before = GC.GetAllocatedBytesForCurrentThread();
            new GridSceneData().ReadFullData(part, "map.bundle", damaged);
            Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1_000_000);
        }
    }

    [Fact]
    public void ReadFullData_Fails_WhenViewHeightIsTooLarge()
    {
        var map = SampleMap.Make();
        map.camera_data.view_height = 1e9f;
        Assert.False(new GridSceneData().ReadFullData(0, "map.bundle", map.WriteFullData(0)));
        Assert.Contains("map.bundle", Assert.Single(_game.Messages).Text);
    }

    [Fact]
    public void ReadFullData_LogsPathAndHeader_WhenHeaderIsWrong()
    {
        Assert.False(new GridSceneData().ReadFullData(0, "map.bundle", new GridTemplateDataMgr().WriteFullData()));
        var message = Assert.Single(_game.Messages).Text;
        Assert.Contains("读取出错啦", message);
        Assert.Contains("map.bundle", message);
        Assert.Contains("TEMPLATE_DATA", message);
    }

    [Fact]
    public void ReadFullData_LogsTrailingBytes_ButKeepsData()
    {
        var read = new GridSceneData();
        Assert.True(read.ReadFullData(0, "map.bundle", [.. SampleMap.Make().WriteFullData(0), 0]));
        Assert.Equal(SampleMap.Size, read.scene_size);
        Assert.Contains("读取出错啦", Assert.Single(_game.Messages).Text);
    }
}
