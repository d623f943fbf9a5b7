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
        DNLightMgr.Init();
        DNLightMgr.SetDNLightType(1, 0);
        DNLightMgr.SetDNLightType(0);
        for (var i = 0; i < 300; i++)
            DNLightMgr.Update(0.01f);

        Assert.Equal(0, told[0]);
        Assert.Equal(0.5f, told[^1]);
        Assert.Equal(told.Distinct().Order(), told);
        DNLightMgr.SetDNLightType(7, 0);
        DNLightMgr.SetDNLightParam(9, Color.White, 1);
        Assert.Equal((0, 0.5f), (DNLightMgr.GetDNLightType(), told[^1]));

        // Types of equal value change at the end only.
        DNLightMgr.SetDNLightParam(4, Color.White, 50);
        told.Clear();
        DNLightMgr.SetDNLightType(4);
        for (var i = 0; i < 300; i++)
            DNLightMgr.Update(1 / 60f);
        Assert.Equal([0.5f], told);
        EventDispatcher.RemoveEventListener("DNLight_Change", hear);
    }

    public void Dispose() => _game.Dispose();
}
