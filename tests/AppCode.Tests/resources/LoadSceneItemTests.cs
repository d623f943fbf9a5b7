using GameEngine.ResNS;

namespace AppCode.Tests.resources;

public sealed class LoadSceneItemTests : ResTest
{
    private readonly List<string> _calls = [];

    public LoadSceneItemTests() =>
        Pack("map.assetbundle", ("Map.scene", """[{ "name": "Hill" }]"""));

    public override void Dispose()
    {
        LoadSceneItem.SetCacheMode(false);
        base.Dispose();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void SceneBundle_StaysLoaded_OnlyInCacheMode(bool isCached)
    {
        LoadSceneItem.SetCacheMode(isCached);
        Assert.Equal(isCached, LoadSceneItem.PreloadSceneItem("map.assetbundle"));
        Until(() => isCached == Manager.LogPoolState().Contains("map"));
        var scene = Make("map.assetbundle");
        scene.StartLoad();
        scene.StartLoad();
        Until(() => _calls.Count > 0);

        Assert.Equal("Map", scene.GetSceneName());
        Assert.NotNull(SceneObject.Find("Hill"));
        scene.SetSceneActiveState(true);
        Assert.Equal("Map", _game.Engine.World.ActiveScene.Name);
        var bundle = (Bundle)scene.GetRes()!;

        scene.Dispose(result => _calls.Add($"first {result}"));
        scene.Dispose(result => _calls.Add($"second {result}"));
        Assert.Equal(["loaded"], _calls);
        Until(() => _calls.Count > 2);
        scene.Dispose(result => _calls.Add($"late {result}"));

        Assert.Equal(["loaded", "first True", "second True", "late True"], _calls);
        Assert.Null(SceneObject.Find("Hill"));
        Assert.Equal(isCached, !bundle.IsDestroyed);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(5)]
    [InlineData(null)]
    public void Dispose_CallsBackOnce_AndRemovesScene_AtAnyTime(int? frames)
    {
        var scene = Make("map.assetbundle");
        scene.StartLoad();
        if (frames is { } count)
            _game.RunFrames(count);
        else
            Until(() => scene.GetRes() != null);    // the scene itself is being loaded now
        _calls.Clear();
        scene.Dispose(result => _calls.Add($"{result}"));
        Until(() => _calls.Count > 0);
        _game.RunFrames(5);

        Assert.Equal(["True"], _calls);
        Assert.Null(SceneObject.Find("Hill"));
        Assert.Null(scene.GetRes());
    }

    [Theory]
    [InlineData("lost.assetbundle", "SceneABLoad Failed, item is null")]
    [InlineData("text.assetbundle", "sceneNames is empty!")]
    [InlineData("bad.assetbundle", "LoadSceneAsync Failed, ao not done")]
    public void LoadFailure_IsReportedOnce(string path, string message)
    {
        Pack("text.assetbundle");
        Pack("bad.assetbundle", ("Bad.scene", "[{ "));
        var scene = Make(path);
        scene.StartLoad();
        Until(() => _calls.Count > 0);

        Assert.Equal(["failed"], _calls);
        Assert.True(HasLogged(message));
        scene.Dispose(result => _calls.Add($"{result}"));
        Assert.Equal(["failed", "True"], _calls);
    }

    private LoadSceneItem Make(string path) => new(path, _ => _calls.Add("loaded"), () => _calls.Add("failed"));
}
