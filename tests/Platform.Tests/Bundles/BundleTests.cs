namespace Platform.Tests.Bundles;

public sealed class BundleTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Load_FindsAssetByNameAndType()
    {
        var bundle = Open("atlas",
            ("btn.png", TestBundle.CreateImage(4, 3)),
            ("btn.png.json", "\uFEFF{ \"wrap\": \"Repeat\" }"),
            ("btn.sprite", """{ "texture": "btn", "rect": [0, 2, 4, 1], "border": [1, 0, 2, 0] }"""),
            ("MainLua.lua", "print(1)"),
            ("Loading.json", "\uFEFF{}"));

        Assert.Equal(["btn.png", "btn.sprite", "MainLua.lua", "Loading.json"], bundle.AssetNames);
        var texture = (Texture2D)bundle.Load("btn")!;
        Assert.Equal((4, 3, TextureWrap.Repeat), (texture.Width, texture.Height, texture.Wrap));
        Assert.Equal(new Color32(255, 0, 0), texture.Pixels[8]);
        Assert.Equal(new Color32(0, 0, 255), texture.Pixels[0]);
        var sprite = bundle.Load<Sprite>("btn")!;
        Assert.Same(texture, sprite.Texture);
        Assert.Equal(new Vector4(1, 0, 2, 0), sprite.Border);
        Assert.Equal("print(1)", bundle.Load<TextAsset>("mainlua.lua")!.Text);
        Assert.Equal("{}", bundle.Load<TextAsset>("Loading")!.Text);
        Assert.Null(bundle.Load("Main"));
        Assert.Null(bundle.Load<Sprite>("Loading"));
        Assert.Equal(4, bundle.LoadAll().Count);
        Assert.Empty(_game.Messages);
    }

    [Fact]
    public void SpriteWithoutRect_IsWholeTexture()
    {
        var bundle = Open("atlas", ("btn.png", TestBundle.CreateImage(4, 3)), ("whole.sprite", """{ "texture": "btn" }"""));

        Assert.Equal(new Rect(0, 0, 4, 3), bundle.Load<Sprite>("whole")!.Rect);
    }

    [Fact]
    public void Close_KeepsOrDestroysAssets_AndEachOpenBundleHasItsOwn()
    {
        var path = Path.Combine(_game.Engine.Folders.Persistent, "a.assetbundle");
        File.WriteAllBytes(path, TestBundle.Pack("a", ("text.txt", "hi")));
        var first = Bundle.Open(path)!;
        var second = Bundle.Open(path)!;
        var firstText = first.Load("text");
        var secondText = second.Load("text");
        Assert.NotSame(firstText, secondText);

        first.Close(destroyAssets: false);
        second.Close(destroyAssets: true);
        Assert.True(firstText != null && secondText == null && first == null && second == null);
    }

    [Fact]
    public void Load_RecreatesDestroyedAsset()
    {
        var bundle = Open("a", ("text.txt", "hi"));
        var first = bundle.Load("text")!;
        first.DestroyNow();
        Assert.Equal("hi", bundle.Load<TextAsset>("text")!.Text);
    }

    [Fact]
    public void LoadAsync_ResolvesReferencesToOtherBundles()
    {
        Open("UI/atlas", ("btn.png", TestBundle.CreateImage(2, 2)), ("btn.sprite", """{ "texture": "btn", "rect": [0, 0, 2, 2] }"""));
        var bundle = Open("view", ("View.object", """
            { "components": { "AssetList": { "list": ["UI/atlas:btn.sprite", "UI/atlas:lost", "."] } } }
            """));

        var load = bundle.LoadAsync("View");
        _game.RunFramesUntil(() => load.IsDone);

        var view = (SceneObject)load.Asset!;
        var list = view.GetComponent<AssetList>()!.list;
        Assert.Equal("View", view.Name);
        Assert.IsType<Sprite>(list[0]);
        Assert.Null(list[1]);
        Assert.Equal(MessageKind.Error, Assert.Single(_game.Messages).Kind);
        Assert.Contains("View.object: View, AssetList: there is no EngineObject UI/atlas:lost", _game.Messages[0].Text);
    }

    [Fact]
    public void LoadScene_Works_OnlyWhileBundleIsOpen()
    {
        var bundle = Open("map", ("Map.scene", """[{ "name": "a" }, { "name": "b", "active": false }]"""));
        Assert.Equal(["Map"], bundle.SceneNames);
        Assert.NotNull(_game.Engine.World.LoadScene("Map"));
        _game.RunFrames();
        Assert.Equal(["a", "b"], _game.Engine.World.ActiveScene.RootObjects.Select(root => root.Name));

        bundle.Close(destroyAssets: true);
        Assert.Null(_game.Engine.World.LoadScene("Map"));
    }

    [Fact]
    public void ObjFile_LoadsLeftHandedMesh_WithColorsAndUvs()
    {
        var bundle = Open("shapes", ("quad.obj", """
            # a quad with a colored corner
            v 0 0 1 0.5 0 0
            v  1 0 0
            v 1 1 0 1
            v 0 1 0
            vt 0.25 0.75
            vn 0 0 1
            f 1/1 2//1 3/-1/1 -1
            """), ("wrong.obj", "v 0 0 0\r\nf 1 2 3\r\n"));

        var mesh = bundle.Load<Mesh>("quad")!;

        Assert.Equal([0, 2, 1, 0, 3, 2], mesh.Triangles);
        Assert.Equal([new(0, 0, -1), Vector3.UnitX, new(1, 1, 0), Vector3.UnitY], mesh.Vertices);
        Assert.Equal([new Vector4(0.5f, 0, 0, 1), Vector4.One], mesh.Colors[..2]);
        Assert.Equal([new(0.25f, 0.75f), default, new(0.25f, 0.75f), default], mesh.GetUvs(0));
        Assert.Null(bundle.Load("wrong"));
        Assert.Contains("line 2: \"f 1 2 3\" is invalid", Assert.Single(_game.Messages).Text);
    }

    [Fact]
    public void DamagedFiles_LogOneErrorWithPath_AndReturnNull()
    {
        var good = TestBundle.Pack("a", ("text.txt", "some text"), ("pic.png", "no picture"), ("view.object", "{\n\"name\": "), ("me.material", """{ "shader": "me" }"""));
        var wrongByte = (byte[])good.Clone();
        wrongByte[wrongByte.AsSpan().IndexOf("some text"u8)]++;

        Assert.Null(Bundle.Open(good[..(good.Length / 2)], "half"));
        Assert.Null(Bundle.Open("missing"));
        Assert.Null(Bundle.Open(wrongByte, "bits")!.Load("text"));
        var bundle = Bundle.Open(good, "whole")!;
        Assert.All(["pic", "view", "me"], name => Assert.Null(bundle.Load(name)));

        string[] starts = ["half is not", "missing is not", "bits/text.txt: ", "whole/pic.png: ", "whole/view.object: line 2: ", "whole/me.material: "];
        Assert.Equal(starts.Length, _game.Messages.Count);
        Assert.All(starts.Zip(_game.Messages), pair => Assert.StartsWith(pair.First, pair.Second.Text));
    }

    [Theory]
    [InlineData("a.clip", """{ "loops": true }""", "there is no \"duration\"")]
    [InlineData("a.clip", """{ "duration": "long" }""", "duration: \"long\" is not a number")]
    [InlineData("a.clip", """{ "duration": 1, "tracks": { "arm": { "position": [[0, 1, 2]] } } }""", "tracks.arm.position.[0]: [0, 1, 2] is not 4 numbers in [ … ]")]
    [InlineData("a.clip", """{ "duration": 1, "tracks": { "arm": { "scale": [] } } }""", "tracks.arm.scale: the list is empty")]
    [InlineData("a.clip", """{ "duration": 1, "loop": true }""", "loop: there is no such field; use duration, loops, tracks, events")]
    [InlineData("a.clip", """{ "duration": 1, "tracks": { "arm": { "postion": [] } } }""", "tracks.arm.postion: there is no such field; use position, rotation, scale")]
    [InlineData("a.clip", """{ "duration": 1, "events": [{ "time": 1 }] }""", "events[0]: there is no \"method\"")]
    [InlineData("a.clip", """{ "duration": 1, "tracks": { "arm": { "scale": [null] } } }""", "tracks.arm.scale[0]: null is not allowed")]
    [InlineData("a.controller", """{ "clips": [], "ints": { "trigger": "one" } }""", "ints.trigger: \"one\" is not a number")]
    [InlineData("a.controller", """{ "clips": [], "states": [] }""", "states: this is not an object { … }")]
    [InlineData("a.timeline", """[{ "name": "a", "type": "b", "clips": [{ "start": 0 }] }]""", "[0].clips[0]: there is no \"end\"")]
    [InlineData("a.timeline", "{}", "this is not a list [ … ]")]
    [InlineData("a.object", """{ "components": { "AssetList": { "list": [null] } }, "children": [{ "name": null }] }""", "children[0].name: null is not allowed")]
    [InlineData("a.object", """{ "active": "no" }""", "a, active: \"no\" is not true or false")]
    public void InvalidAssets_LogWhereAndWhy(string file, string content, string error)
    {
        Assert.Null(Open("b", (file, content)).Load("a"));
        Assert.Equal($"b/{file}: {error}", Assert.Single(_game.Messages).Text);
    }

    [Fact]
    public void CircularTemplates_AreLogged()
    {
        var bundle = Open("a",
            ("cart.object", """{ "components": { "AssetList": { "list": ["horse"] } } }"""),
            ("horse.object", """{ "components": { "AssetList": { "list": ["cart"] } } }"""));

        Assert.NotNull(bundle.Load("cart"));
        Assert.Equal("a/cart.object: it refers to itself", _game.Messages[0].Text);
    }

    private static Bundle Open(string name, params (string, object)[] files) => Bundle.Open(TestBundle.Pack(name, files), name)!;
}
