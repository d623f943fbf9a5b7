using GameEngine.Utils;

namespace AppCode.Tests.mapscene;

public sealed class DNLightMgrTests : IDisposable
{
    private readonly TestGame _game = new();

    [Fact]
    public void Light_ChangesStepByStep()
    {
        var told = new List<float>();
        Action<float> hear = told.Add;
        EventDispatcher.AddEventListener("DNLight_Change", hear);
        new SceneObject("Steps").AddComponent<UpdateBindMgr>();
        DNLightMgr.Init();
        DNLightMgr.SetDNLightType(1, 0);
        DNLightMgr.SetDNLightType(0);
        _game.Frames(150);

        Assert.Equal(0, told[0]);
        Assert.Equal(0.5f, told[^1]);
        Assert.Equal(told.Order(), told);
        DNLightMgr.SetDNLightType(7, 0);
        DNLightMgr.SetDNLightParam(9, Color.White, 1);
        Assert.Equal((0, 0.5f), (DNLightMgr.GetDNLightType(), told[^1]));

        // If both types have the same value, the only notification comes at the end.
        DNLightMgr.SetDNLightParam(4, Color.White, 50);
        told.Clear();
        DNLightMgr.SetDNLightType(4);
        _game.Frames(150);
        Assert.Equal([0.5f], told);

        // Changing the settings of the current type changes the light.
        DNLightMgr.SetDNLightParam(4, Color.White, 70);
        _game.Frames(150);
        Assert.Equal(0.7f, told[^1]);
        EventDispatcher.RemoveEventListener("DNLight_Change", hear);
    }

    public void Dispose() => _game.Dispose();
}
