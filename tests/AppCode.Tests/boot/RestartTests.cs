using AppCode.Tests.boot.Content;
using GameEngine.Net;
using GameEngine.ResNS;
using GameEngine.UpdateSys;
using Plugins.Utils;

namespace AppCode.Tests.boot;

public sealed class RestartTests : IDisposable
{
    private readonly BootGame _boot = new();

    public RestartTests()
    {
        _boot.Package.AddBundle("local", ("local.txt", "text"));
        _boot.Start(checksUpdates: false);
        _boot.RunToScripts();
    }

    public void Dispose() => _boot.Dispose();

    [Fact]
    public void Restart_CancelsPendingRequests()
    {
        // The server never responds, so some requests stay in progress, top.assetbundle waits for its dependency, and the rest stay queued.
        using var server = new TestServer(static _ => { });
        var paths = Enumerable.Range(0, 160).Select(static i => $"far{i}.assetbundle").ToArray();
        GameVersionMgr.Instance.InitLoadVersion(string.Join('\n', paths.Select(static path => $"{path},0,1,1,2")));
        GameVersionMgr.Instance.MarkLoadDone();
        ResManagerConfig.SetUrlPrefix(server.Address);
        ResManager.Instance.resDepender.SetDependInfo(new() { ["top.assetbundle"] = [paths[0]] });
        var late = 0;
        foreach (var path in paths.Append("top.assetbundle"))
            ResManager.Instance.LoadRes(path, _ => late++);
        foreach (var path in paths)
            ResManager.Instance.PrepareRes(path);
        _boot.Game.RunFrames(10);

        Restart();
        _boot.Server.Files["new"] = [1];
        GameVersionMgr.Instance.InitLoadVersion($"new,{MD5Hash.Get([1])},1,1,2");
        GameVersionMgr.Instance.MarkLoadDone();
        ResManagerConfig.SetUrlPrefix(_boot.Server.Address + "/");
        ResManager.Instance.PrepareRes("new");
        ResItem? loaded = null;
        ResManager.Instance.LoadRes("local.assetbundle", result => loaded = result.item);
        _boot.Game.RunFramesUntil(() => loaded != null && File.Exists(_boot.Downloads + "new"));
        Assert.Equal(0, late);
    }

    [Fact]
    public void Restart_ResetsTimeScaleFogAndMessageIds()
    {
        var (clock, environment, client) = (Engine.Current.Clock, Engine.Current.Graphics.Environment, SocketClient.Instance);
        clock.TimeScale = 0;
        environment.HasFog = true;
        client.Init();
        client.sendID = 7;
        Restart();
        Assert.Equal((1, false), (clock.TimeScale, environment.HasFog));
        Assert.Equal(0, client.sendID);
    }

    private void Restart()
    {
        GameExtensions.ResetToDriver();
        _boot.Game.RunFramesUntil(static () => !LuaScriptMgr.IsValue());
        _boot.RunToScripts();
    }
}
