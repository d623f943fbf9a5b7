namespace AppCode.Tests.core.Scene;

public sealed class GameObjectHelperTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly SceneObject _thing = new("thing");

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Setters_TakeObjectsAndComponents_AndIgnoreTheRest()
    {
        GameObjectHelper.localPosition(_thing, 1, 2, 3);
        Assert.Equal(new Vector3(1, 2, 3), _thing.Transform.LocalPosition);
        GameObjectHelper.position(_thing.Transform, 4, 5, 6);
        Assert.Equal(new Vector3(4, 5, 6), _thing.Transform.Position);

        GameObjectHelper.localPosition(17.0, 0, 0, 0);
        GameObjectHelper.localPosition(null, 0, 0, 0);
        _thing.DestroyNow();
        GameObjectHelper.localPosition(_thing, 0, 0, 0);
    }

    [Fact]
    public void SizesAndTurns_AreSetByNumbers()
    {
        var child = MakeChild(_thing.Transform);
        GameObjectHelper.localScale(_thing, 2, 2, 2);
        GameObjectHelper.childrenLocalScale(_thing, 1, 3, 1);
        Assert.Equal((new Vector3(2), new Vector3(1, 3, 1)), (_thing.Transform.LocalScale, child.LocalScale));

        GameObjectHelper.eulerAngles(_thing, 0, 90, 0);
        GameObjectHelper.localRotationEuler(child, 0, 90, 0);
        Assert.True(child.Forward.IsAt(-Vector3.UnitZ));
        GameObjectHelper.localRotation(child, 0, 1, 0, 0);
        Assert.True(child.Forward.IsAt(-Vector3.UnitX));
    }

    [Fact]
    public void DOLocalMove_TakesTheRunningMovesPlace()
    {
        var child = MakeChild(_thing.Transform);
        _thing.Transform.Position = Vector3.UnitY;
        GameObjectHelper.DOLocalMove(child, 9, 9, 9, 2);
        GameObjectHelper.DOLocalMove(child, 0, 0, 4, 1);
        _game.Frames(32);
        Assert.True(Vector3.Distance(new Vector3(0, 0, 2), child.LocalPosition) < 0.1f, child.LocalPosition.ToString());

        _game.Frames(120);
        Assert.Equal(new Vector3(0, 0, 4), child.LocalPosition);
    }

    [Fact]
    public void SetTextureToEffect_ShowsAnImageOnAPart()
    {
        var part = MakeChild(MakeChild(_thing.Transform)).AddComponent<MeshRenderer>();
        part.Material = new Material(Shader.Find("Unlit/Transparent"));
        var image = _thing.AddComponent<RawImage>();
        image.Texture = new Texture2D(4, 4);

        GameObjectHelper.SetTextureToEffect(image, _thing.Transform, "child", "_Flag");

        Assert.Same(image.Texture, part.Material.Properties.GetTexture(Shader.PropertyId("_Flag")));
    }

    [Fact]
    public void GetRebindPos_BetweenTwoPlaces_KeepsTheWorldPoint()
    {
        var other = new SceneObject("other").Transform;
        other.Position = new Vector3(10, 0, 0);
        other.EulerAngles = new Vector3(0, 90, 0);
        var offset = new Vector3(1, 2, 3);

        var there = GameObjectHelper.GetRebindPos(_thing.Transform, other, offset);

        Assert.True(Vector3.Distance(offset, other.TransformPoint(there)) < 1e-4f);
        Assert.True(Vector3.Distance(offset, GameObjectHelper.GetRebindPos(other, other, offset)) < 1e-4f);
    }

    [Fact]
    public void Rectangles_AreSetOnObjectsThatHaveOne()
    {
        Assert.Equal(Vector2.Zero, GameObjectHelper.getRectTransformSize(_thing));
        _thing.AddComponent<UIRect>();

        GameObjectHelper.rectTransformSize(_thing, 30, 40);

        Assert.Equal(new Vector2(30, 40), GameObjectHelper.getRectTransformSize(_thing));
    }

    [Fact]
    public void SetGOMPBFloat_SetsHiddenObjectsBeforeTheyShow()
    {
        var renderers = new List<MeshRenderer> { _thing.AddComponent<MeshRenderer>() };
        foreach (var name in new[] { "seen with it", "hidden by itself" })
        {
            var part = new SceneObject(name);
            part.Transform.SetParent(_thing.Transform);
            renderers.Add(part.AddComponent<MeshRenderer>());
        }

        renderers[2].SceneObject.SetActive(false);
        _thing.SetActive(false);

        GameObjectHelper.SetGOMPBFloat(_thing, "_Alpha", 0.5f);

        var alpha = Shader.PropertyId("_Alpha");
        Assert.Equal([0.5f, 0.5f, null], renderers.Select(renderer => renderer.PropertyBlock?.GetFloat(alpha)));
    }

    [Fact]
    public void SaveRenderTextureToPNG_ReportsHowItWent()
    {
        var picture = new RenderTexture(4, 4);
        var path = Path.Combine(_game.Engine.Folders.Persistent, "shot.png");

        Assert.Equal(-1, GameObjectHelper.SaveRenderTextureToPNG(null, 4, path));
        Assert.Equal(-2, GameObjectHelper.SaveRenderTextureToPNG(picture, 4, Path.Combine(path, "no", "folder")));
        Assert.Equal(0, GameObjectHelper.SaveRenderTextureToPNG(picture, 4, path));
        Assert.True(new Texture2D(1, 1).LoadImage(File.ReadAllBytes(path)));
    }

    private static Transform MakeChild(Transform parent)
    {
        var child = new SceneObject("child").Transform;
        child.SetParent(parent);
        return child;
    }
}
