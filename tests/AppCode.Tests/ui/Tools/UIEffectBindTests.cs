using AppCode.Tests.resources;

namespace AppCode.Tests.ui.Tools;

public sealed class UIEffectBindTests : ResTest
{
    [Fact]
    public void UIEffectBind_LoadsEffectOnce_AndDrawsItAboveElement()
    {
        Pack("Effect/ui/shine.assetbundle", ("shine.object", """{ "components": { "MeshRenderer": {} } }"""));
        var window = new SceneObject("window");
        window.AddComponent<UIRect>();
        window.AddComponent<CanvasDepth>().SetLayerAndOrder("Default", 3000, true);
        var bind = AddBind("shine");
        Until(() => bind.Transform.ChildCount > 0);
        var renderer = bind.SceneObject.GetInChildren<MeshRenderer>()!;
        Assert.Equal((3001, Vector3.Zero), (renderer.SortingOrder, renderer.Transform.LocalPosition));

        Show(bind);
        _game.RunFrames(5);
        Assert.Equal(1, bind.Transform.ChildCount);

        var copy = bind.SceneObject.Instantiate(parent: window.Transform);
        _game.RunFrames(5);
        Assert.Equal(1, copy.Transform.ChildCount);

        AddBind("lost");
        Until(() => HasLogged("加载界面特效失败:Effect/ui/lost.assetbundle"));

        // The element may be destroyed before the effect is loaded.
        var late = AddBind("shine");
        late.SceneObject.DestroyNow();
        _game.RunFrames(5);
        Assert.DoesNotContain(_game.Messages, message => message.Kind == MessageKind.Exception);

        UIEffectBind AddBind(string effect)
        {
            var element = new SceneObject(effect);
            element.AddComponent<UIRect>().SetParent(window.Transform);
            var bind = element.AddComponent<UIEffectBind>();
            bind.effect_name = effect;
            Show(bind);
            return bind;
        }
    }

    private static void Show(Component element)
    {
        element.SceneObject.SetActive(false);
        element.SceneObject.SetActive(true);
    }
}
