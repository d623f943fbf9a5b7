using GameEngine;
using GameEngine.Utils;

namespace AppCode.Tests.core.Objects;

public sealed class ObjectsTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly SceneObject _root = new("root");
    private readonly SceneObject _grandchild;

    public ObjectsTests()
    {
        var second = new SceneObject("second");
        _grandchild = new SceneObject("deep");
        new SceneObject("first").Transform.SetParent(_root.Transform);
        second.Transform.SetParent(_root.Transform);
        _grandchild.Transform.SetParent(second.Transform);
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void SetLayerRecursively_IncludesAllDescendants()
    {
        GameObjectExtensions.SetLayerRecursively(_root, 7);

        Assert.Equal((7, 7), (_root.Layer, _grandchild.Layer));
    }

    [Fact]
    public void SetParticleScale_ScalesObject_OnlyWhenRequested()
    {
        _root.Transform.LocalScale = new Vector3(2);
        GameObjectExtensions.SetParticleScale(_root, 3, 4, false);
        GameObjectExtensions.SetParticleScale(_root, 3, 4, true);

        Assert.Equal(new Vector3(6, 8, 2), _root.Transform.LocalScale);
    }

    [Fact]
    public void CollectGameObjectsHasComponent_ListsDeepestFirst()
    {
        _root.AddComponent<Follow>();
        _grandchild.AddComponent<Follow>();
        var found = new List<SceneObject>();
        GameObjectExtensions.CollectGameObjectsHasComponent<Follow>(_root, found);

        Assert.Equal([_grandchild, _root], found);
    }

    [Fact]
    public void UIListPool_ReusesLists_AfterClearingThem()
    {
        List<int> list = [1];
        UIListPool<int>.Add(list);

        Assert.Same(list, UIListPool<int>.Get());
        Assert.Empty(list);
        Assert.NotSame(list, UIListPool<int>.Get());
    }

    [Fact]
    public void KeyedPool_RejectsItems_WhenFull()
    {
        var pool = new KeyedPool<string, int>(2, static (_, _) => { });
        Assert.Equal([true, true, false], new[] { 1, 2, 3 }.Select(item => pool.TryReturn("tree", item, default)));
    }

    [Fact]
    public void ResetToLogin_RemovesLauncherOnce()
    {
        var game = new SceneObject("MonoObject");
        game.AddComponent<Launcher>();
        GameExtensions.ResetToLogin();
        GameExtensions.ResetToDriver();
        Assert.Single(game.Components, component => component is ResetToScene);

        _game.RunFrames();
        Assert.Null(game.GetComponent<Launcher>());
    }
}
