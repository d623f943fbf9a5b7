using GameEngine.Dev;
using GameEngine.Utils;

namespace AppCode.Tests.net;

public sealed class DeviceTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Init_FillsDeviceInfo_AndIpAddressFollows()
    {
        DeviceInfo.ip = "";
        DeviceInfo.Init();
        Assert.Equal("1280*720", DeviceInfo.screen);
        Assert.EndsWith($"(COUNT:{Environment.ProcessorCount})", DeviceInfo.processInfo);
        _game.RunFramesUntil(() => DeviceInfo.GetIPAddress().Length > 0);

        DeviceInfo.ip = "10.1.2.3";
        Assert.Equal("10.1.2.3", DeviceInfo.GetIPAddress());

        PhoneUtil.ip = "";
        _game.RunFramesUntil(() =>
        {
            PhoneUtil.GetIPAddress();
            return PhoneUtil.ip.Length > 0;
        });
    }

    [Theory]
    [InlineData(-50, 5)]
    [InlineData(-51, 4)]
    [InlineData(-70, 4)]
    [InlineData(-71, 3)]
    [InlineData(-81, 2)]
    [InlineData(-100, 2)]
    [InlineData(-101, 0)]
    [InlineData(1, 0)]
    public void WifiLevel_DependsOnSignalStrength(int strength, int level)
    {
        PhoneUtil.WifiStrength = strength;
        Assert.Equal(level, PhoneUtil.GetPhoneWifiValue());
    }
}
