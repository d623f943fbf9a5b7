namespace Platform.Tests.Templates;

public sealed class CopyingTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Instantiate_RedirectsReferencesInsideTree_ToCopy()
    {
        var outside = new SceneObject("outside");
        var root = new SceneObject("root");
        var child = new SceneObject("child") { Layer = 5 };
        child.Transform.SetParent(root.Transform, false);
        var lamp = root.AddComponent<Lamp>();
        var other = child.AddComponent<Lamp>();
        lamp.next = other;
        lamp.owner = outside;
        lamp.row = [other, null, lamp];
        lamp.steps = [new Step { text = "go", anchor = child.Transform, numbers = [1, 2] }];
        lamp.steps[0].before = lamp.steps[0];
        lamp.link = new Link { target = child, weight = 3 };

        var copy = root.Instantiate("new").GetComponent<Lamp>()!;

        var copiedChild = copy.Transform.GetChild(0).SceneObject;
        Assert.Equal(("new", "child", 5), (copy.Name, copiedChild.Name, copiedChild.Layer));
        Assert.Same(copiedChild.GetComponent<Lamp>(), copy.next);
        Assert.Same(outside, copy.owner);
        Assert.Equal([copy.next, null, copy], copy.row);
        Assert.Same(copiedChild.Transform, copy.steps[0].anchor);
        Assert.Same(copiedChild, copy.link.target);
        Assert.Equal(3, copy.link.weight);

        Assert.Same(copy.steps[0], copy.steps[0].before);
        copy.steps[0].numbers.Add(3);
        Assert.Equal([1, 2], lamp.steps[0].numbers);
    }

    [Fact]
    public void Instantiate_CopiesOnlySavedMembers_BeforeOnCreated()
    {
        var texture = new Texture2D(1, 1);
        var lamp = new SceneObject("lamp").AddComponent<Lamp>();
        (lamp.count, lamp.Level, lamp.Secret, lamp.runs, lamp.texture) = (7, 8, "psst", 9, texture);
        lamp.Fixed.text = "stays";
        lamp.marked = lamp.unmarked = new Bell { tone = "high" };
        lamp.Enabled = false;
        lamp.Transform.LocalPosition = new Vector3(1, 2, 3);

        var copy = lamp.SceneObject.Instantiate().GetComponent<Lamp>()!;

        Assert.Equal((7, 8, "psst", 0), (copy.count, copy.Level, copy.Secret, copy.runs));
        Assert.Same(texture, copy.texture);
        Assert.Equal("stays", copy.Fixed.text);
        Assert.NotSame(lamp.Fixed, copy.Fixed);
        Assert.Null(copy.unmarked);
        Assert.Equal("high", copy.marked!.tone);
        Assert.NotSame(lamp.marked, copy.marked);
        Assert.Equal((7, false, "lamp(Clone)"), (copy.CountAtCreation, copy.Enabled, copy.Name));
        Assert.Equal(new Vector3(1, 2, 3), copy.Transform.LocalPosition);
    }

    [Fact]
    public void Instantiate_BelowInactiveParent_IsCreatedOnActivation()
    {
        var parent = new SceneObject("parent");
        parent.SetActive(false);
        var original = new SceneObject("original");
        original.AddComponent<Lamp>().count = 4;

        var copy = original.Instantiate(parent: parent.Transform).GetComponent<Lamp>()!;
        Assert.Equal(-1, copy.CountAtCreation);

        parent.SetActive(true);
        Assert.Equal(4, copy.CountAtCreation);
    }
}
