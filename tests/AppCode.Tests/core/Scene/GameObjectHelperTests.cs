namespace AppCode.Tests.core.Scene;

public sealed class GameObjectHelperTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly SceneObject _object = new("thing");

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Setters_AcceptObjectsAndComponents_AndIgnoreOthers()
    {
        GameObjectHelper.localPosition(_object, 1, 2, 3);
        Assert.Equal(new Vector3(1, 2, 3), _object.Transform.LocalPosition);
        GameObjectHelper.position(_object.Transform, 4, 5, 6);
        Assert.Equal(new Vector3(4, 5, 6), _object.Transform.Position);

        GameObjectHelper.localPosition(17.0, 0, 0, 0);
        GameObjectHelper.localPosition(null, 0, 0, 0);
        _object.DestroyNow();
        GameObjectHelper.localPosition(_object, 0, 0, 0);
    }

    [Fact]
    public void ScaleAndRotation_CanBeSet()
    {
        var child = MakeChild(_object.Transform);
        GameObjectHelper.localScale(_object, 2, 2, 2);
        GameObjectHelper.childrenLocalScale(_object, 1, 3, 1);
        Assert.Equal((new Vector3(2), new Vector3(1, 3, 1)), (_object.Transform.LocalScale, child.LocalScale));

        GameObjectHelper.eulerAngles(_object, 0, 90, 0);
        GameObjectHelper.localRotationEuler(child, 0, 90, 0);
        Assert.True(child.Forward.IsCloseTo(-Vector3.UnitZ));
        GameObjectHelper.localRotation(child, 0, 1, 0, 0);
        Assert.True(child.Forward.IsCloseTo(-Vector3.UnitX));
    }

    [Fact]
    public void DOLocalMove_ReplacesRunningMove()
    {
        var child = MakeChild(_object.Transform);
        _object.Transform.Position = Vector3.UnitY;
        GameObjectHelper.DOLocalMove(child, 9, 9, 9, 2);
        GameObjectHelper.DOLocalMove(child, 0, 0, 4, 1);
        _game.RunFrames(32);
        Assert.True(Vector3.Distance(new Vector3(0, 0, 2), child.LocalPosition) < 0.1f, child.LocalPosition.ToString());

        _game.RunFrames(120);
        Assert.Equal(new Vector3(0, 0, 4), child.LocalPosition);
    }

    [Fact]
    public void SetTextureToEffect_AppliesTextureToChild()
    {
        var effect = MakeChild(MakeChild(_object.Transform)).AddComponent<MeshRenderer>();
        effect.Material = new Material(Shader.Find("Unlit/Transparent"));
        var image = _object.AddComponent<RawImage>();
        image.Texture = new Texture2D(4, 4);

        GameObjectHelper.SetTextureToEffect(image, _object.Transform, "child", "_Flag");

        Assert.Same(image.Texture, effect.Material.Properties.GetTexture(Shader.PropertyId("_Flag")));
    }

    [Fact]
    public void GetRebindPos_KeepsWorldPosition()
    {
        var other = new SceneObject("other").Transform;
        other.Position = new Vector3(10, 0, 0);
        other.EulerAngles = new Vector3(0, 90, 0);
        var offset = new Vector3(1, 2, 3);

        var rebound = GameObjectHelper.GetRebindPos(_object.Transform, other, offset);

        Assert.True(Vector3.Distance(offset, other.TransformPoint(rebound)) < 1e-4f);
        Assert.True(Vector3.Distance(offset, GameObjectHelper.GetRebindPos(other, other, offset)) < 1e-4f);
    }

    [Fact]
    public void RectTransformSize_CanBeSetAndRead()
    {
        Assert.Equal(Vector2.Zero, GameObjectHelper.getRectTransformSize(_object));
        _object.AddComponent<UIRect>();

        GameObjectHelper.rectTransformSize(_object, 30, 40);

        Assert.Equal(new Vector2(30, 40), GameObjectHelper.getRectTransformSize(_object));
    }

    [Fact]
    public void SetGOMPBFloat_SkipsChildrenThatAreInactiveThemselves()
    {
        var renderers = new List<MeshRenderer> { _object.AddComponent<MeshRenderer>() };
        foreach (var name in new[] { "visible", "hidden" })
        {
            var child = new SceneObject(name);
            child.Transform.SetParent(_object.Transform);
            renderers.Add(child.AddComponent<MeshRenderer>());
        }

        renderers[2].SceneObject.SetActive(false);
        _object.SetActive(false);

        GameObjectHelper.SetGOMPBFloat(_object, "_Alpha", 0.5f);

        var alpha = Shader.PropertyId("_Alpha");
        Assert.Equal([0.5f, 0.5f, null], renderers.Select(renderer => renderer.PropertyBlock?.GetFloat(alpha)));
    }

    [Fact]
    public void SaveRenderTextureToPNG_ReturnsStatusCode()
    {
        var texture = new RenderTexture(4, 4);
        var path = Path.Combine(_game.Engine.Folders.Persistent, "shot.png");

        Assert.Equal(-1, GameObjectHelper.SaveRenderTextureToPNG(null, 4, path));
        Assert.Equal(-2, GameObjectHelper.SaveRenderTextureToPNG(texture, 4, Path.Combine(path, "no", "folder")));
        Assert.Equal(0, GameObjectHelper.SaveRenderTextureToPNG(texture, 4, path));
        Assert.True(new Texture2D(1, 1).LoadImage(File.ReadAllBytes(path)));
    }

    private static Transform MakeChild(Transform parent)
    {
        var child = new SceneObject("child").Transform;
        child.SetParent(parent);
        return child;
    }
}
