using GameEngine.Utils;

namespace AppCode.Tests.mapscene;

public sealed class DNLightMgrTests : IDisposable
{
    private readonly TestGame _game = new();

    [Fact]
    public void DaylightChange_IsGradual()
    {
        var values = new List<float>();
        Action<float> listener = values.Add;
        EventDispatcher.AddEventListener("DNLight_Change", listener);
        new SceneObject("Steps").AddComponent<UpdateBindMgr>();
        DNLightMgr.Init();
        DNLightMgr.SetDNLightType(1, 0);
        DNLightMgr.SetDNLightType(0);
        _game.RunFrames(150);

        Assert.Equal(0, values[0]);
        Assert.Equal(0.5f, values[^1]);
        Assert.Equal(values.Order(), values);
        DNLightMgr.SetDNLightType(7, 0);
        DNLightMgr.SetDNLightParam(9, Color.White, 1);
        Assert.Equal((0, 0.5f), (DNLightMgr.GetDNLightType(), values[^1]));

        // If both types have the same value, the only notification comes at the end.
        DNLightMgr.SetDNLightParam(4, Color.White, 50);
        values.Clear();
        DNLightMgr.SetDNLightType(4);
        _game.RunFrames(150);
        Assert.Equal([0.5f], values);

        // Changing the settings of the current type changes the light.
        DNLightMgr.SetDNLightParam(4, Color.White, 70);
        _game.RunFrames(150);
        Assert.Equal(0.7f, values[^1]);
        EventDispatcher.RemoveEventListener("DNLight_Change", listener);
    }

    public void Dispose() => _game.Dispose();
}
