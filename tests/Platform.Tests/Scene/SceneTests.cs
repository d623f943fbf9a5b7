namespace Platform.Tests.Scene;

public sealed class SceneTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Find_ReturnsOnlyActiveObjects()
    {
        var root = new SceneObject("UIRoot");
        var canvas = new SceneObject("Canvas");
        var view = new SceneObject("TopView");
        canvas.Transform.SetParent(root.Transform);
        view.Transform.SetParent(canvas.Transform);

        Assert.Same(view, SceneObject.Find("TopView"));
        Assert.Same(view, SceneObject.Find("UIRoot/Canvas/TopView"));
        Assert.Null(SceneObject.Find("Canvas/TopView"));

        canvas.SetActive(false);
        Assert.Null(SceneObject.Find("TopView"));
        Assert.Null(SceneObject.Find("UIRoot/Canvas"));
        Assert.Same(view.Transform, root.Transform.Find("Canvas/TopView"));
    }

    [Fact]
    public void FindByPath_SkipsInactiveObjectsWithSameName()
    {
        var root = new SceneObject("UIRoot");
        foreach (var isShown in new[] { false, true })
        {
            var canvas = new SceneObject("Canvas");
            canvas.Transform.SetParent(root.Transform);
            canvas.SetActive(isShown);
            new SceneObject("View").Transform.SetParent(canvas.Transform);
        }

        Assert.Same(root.Transform.GetChild(1).GetChild(0).SceneObject, SceneObject.Find("UIRoot/Canvas/View"));
    }

    [Fact]
    public void KeepAcrossScenes_HasNoEffect_OnChildren()
    {
        var root = new SceneObject("root");
        var child = new SceneObject("child");
        child.Transform.SetParent(root.Transform);

        child.KeepAcrossScenes();
        _game.Engine.World.ActiveScene.DestroyAll();

        Assert.True(child == null);
        Assert.Contains(_game.Messages, message => message.Kind == MessageKind.Warning);
    }

    /// <summary>Otherwise, destroying the parent or ending the game would never finish.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ObjectRecreatedOnDestruction_DoesNotCauseEndlessLoop(bool isChild)
    {
        var parent = isChild ? new SceneObject("parent").Transform : null;
        var other = new SceneObject("other");
        other.Transform.SetParent(parent);
        Phoenix.Make(parent);
        if (isChild)
            parent!.SceneObject.DestroyNow();
        else
            _game.Engine.World.Dispose();
        Assert.True(other.IsDestroyed);
        Assert.Contains("phoenix", Assert.Single(_game.Messages, static message => message.Kind == MessageKind.Error).Text);
    }

    [Fact]
    public void ObjectsRecreatedOnDestruction_AreDestroyedOncePerFrame()
    {
        Ember.DestroyedCount = 0;
        Ember.Flare();
        _game.RunFrames(3);
        Assert.Equal(3, Ember.DestroyedCount);
    }

    [Fact]
    public void SetParent_IgnoresDestroyedTransform()
    {
        var parent = new SceneObject("p").Transform;
        var destroyed = new SceneObject("gone").Transform;
        destroyed.SceneObject.DestroyNow();
        var replaced = new SceneObject("element").Transform;
        replaced.AddComponent<UIRect>();

        destroyed.SetParent(parent);
        replaced.SetParent(parent);

        Assert.Equal(0, parent.ChildCount);
        Assert.Equal(2, _game.Messages.Count(message => message.Kind == MessageKind.Warning));
    }

    [Fact]
    public void ReplacedTransform_MovesItsChildren()
    {
        var parent = new SceneObject("p");
        var child = new SceneObject("c").Transform;
        child.SetParent(parent.Transform);
        Assert.Equal(0, child.Position.X);

        parent.AddComponent<UIRect>();
        parent.Transform.LocalPosition = new Vector3(3, 0, 0);

        Assert.Equal(3, child.Position.X);
    }

    [Fact]
    public void SetParent_KeepsMirroredScale()
    {
        var parent = new SceneObject("p").Transform;
        parent.EulerAngles = new Vector3(0, 90, 0);
        parent.LocalScale = new Vector3(2);
        var child = new SceneObject("c").Transform;
        child.LocalScale = new Vector3(-1, 1, 1);

        child.SetParent(parent);

        Assert.True(Vector3.Distance(new Vector3(-0.5f, 0.5f, 0.5f), child.LocalScale) < 1e-4f, $"{child.LocalScale}");
    }

    [Fact]
    public void LoadScene_ReplacesScene_ButKeepsMarkedObjects()
    {
        _game.Engine.World.SceneSources.Add(new OneScene("next"));
        var old = new SceneObject("old");
        var kept = new SceneObject("kept");
        kept.KeepAcrossScenes();

        Assert.Null(_game.Engine.World.LoadScene("missing"));
        var load = _game.Engine.World.LoadScene("next")!;
        Assert.False(load.IsDone);
        _game.RunFrames();

        Assert.True(load.IsDone && load.Scene!.IsLoaded);
        Assert.True(old == null && kept != null);
        Assert.NotNull(SceneObject.Find("next root"));

        _game.Engine.World.LoadScene("next", additive: true);
        _game.RunFrames();
        Assert.Equal(2, _game.Engine.World.Scenes.Count);
        Assert.True(_game.Engine.World.UnloadScene("next"));
        Assert.Same(Assert.Single(_game.Engine.World.Scenes), _game.Engine.World.ActiveScene);
    }

    [Fact]
    public void SetParent_KeepsWorldOrLocalPosition()
    {
        var parent = new SceneObject("p").Transform;
        parent.Position = new Vector3(10, 0, 0);
        parent.EulerAngles = new Vector3(0, 90, 0);
        parent.LocalScale = new Vector3(2, 2, 2);
        var child = new SceneObject("c").Transform;
        child.Position = new Vector3(1, 2, 3);

        child.SetParent(parent);
        Assert.True(Vector3.Distance(new Vector3(1, 2, 3), child.Position) < 1e-4f);
        Assert.True(Vector3.Distance(Vector3.One, child.WorldScale) < 1e-4f);
        Assert.True(Vector3.Distance(Vector3.UnitZ, child.Forward) < 1e-4f);

        child.LocalPosition = new Vector3(0, 0, 1);
        child.SetParent(null, keepWorldPosition: false);
        Assert.Equal(new Vector3(0, 0, 1), child.Position);
        Assert.Throws<ArgumentException>(() => { child.SetParent(parent); parent.SetParent(child); });
    }

    [Theory]
    [InlineData(0, 1, 0, 1, 1, 0)]
    [InlineData(0, 0, 0, 0, 0, 1)]
    public void LocalRotation_OfAnyLength_KeepsTheSize(float x, float y, float z, float w, float toX, float toZ)
    {
        var thing = new SceneObject("thing").Transform;

        thing.LocalRotation = new Quaternion(x, y, z, w);

        Assert.Equal(0, Vector3.Distance(new Vector3(toX, 0, toZ), thing.TransformPoint(Vector3.UnitZ)), 1e-5f);
    }

    [Fact]
    public void Rotate_UsesWorldAxes()
    {
        var transform = new SceneObject("billboard").Transform;
        transform.Forward = Vector3.UnitX;
        transform.Rotate(Vector3.UnitX, 90);
        Assert.True(Vector3.Distance(Vector3.UnitX, transform.Forward) < 1e-4f);
    }

    private sealed class OneScene(string name) : ISceneSource
    {
        public bool HasScene(string requested) => requested == name;

        public IReadOnlyList<SceneObject> BuildScene(string requested) =>
            [new SceneObject($"{name} root", new Transform(), isTemplate: true)];
    }

    private sealed class Ember : Component
    {
        public static int DestroyedCount { get; set; }

        public static void Flare() => new SceneObject("ember").AddComponent<Ember>().SceneObject.Destroy();

        protected internal override void OnDestroyed()
        {
            DestroyedCount++;
            Flare();
        }
    }

    private sealed class Phoenix : Component
    {
        private Transform? _parent;

        public static void Make(Transform? parent)
        {
            var phoenix = new SceneObject("phoenix").AddComponent<Phoenix>();
            phoenix._parent = parent;
            phoenix.Transform.SetParent(parent);
        }

        protected internal override void OnDestroyed() => Make(_parent);
    }
}
