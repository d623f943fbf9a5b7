using AppCode.Tests.resources;
using GameEngine.ResNS;

namespace AppCode.Tests.ui.Textures;

public sealed class DrawCardTests : ResTest
{
    private const string Cards = "UI/Cards.assetbundle";

    [Fact]
    public void UIScreen_IsRenderedOntoModel_UntilStopRender()
    {
        Pack(Cards, ("Cards.object", """
            {
              "components": {
                "UIDrawCardScrollHelper": { "m_Width": 32, "m_Height": 16, "m_CanvasList": ["Canvas"], "m_CameraList": ["Camera"] }
              },
              "children": [
                { "name": "Canvas", "components": { "UIRect": {}, "Canvas": {} } },
                { "name": "Camera", "components": { "Camera": {} } }
              ]
            }
            """));
        ResItem? item = null;
        Manager.LoadRes(Cards, result => item = result.item);
        Until(() => item != null);
        var screen = new SceneObject("screen").Transform;
        var cards = ((SceneObject)item!.res!).Instantiate(parent: screen).GetComponent<UIDrawCardScrollHelper>()!;
        var camera = cards.SceneObject.GetInChildren<Camera>()!;
        var card = MakeEffect(out var effect);

        cards.Init();
        Assert.Equal((false, camera), (cards.SceneObject.ActiveSelf, cards.SceneObject.GetInChildren<Canvas>(includeInactive: true)!.WorldCamera));
        cards.SetTextureToEffect(0, effect, "card/face");
        cards.SetTextureToEffect(0, effect, "lost");
        Assert.Equal((32, 16), (card.MainTexture!.Width, card.MainTexture.Height));
        Assert.Same(camera.TargetTexture, card.MainTexture);

        cards.StartRender();
        Assert.True(cards.SceneObject.ActiveInHierarchy);
        Assert.Null(cards.Transform.Parent);
        cards.StopRender();
        Assert.Equal((false, screen), (cards.SceneObject.ActiveSelf, cards.Transform.Parent));

        cards.ClearTextureInEffect(effect, "card/face");
        cards.Dispose();
        Assert.Null(card.MainTexture);
        Assert.Null(camera.TargetTexture);
    }

    private static Material MakeEffect(out SceneObject effect)
    {
        effect = new SceneObject("effect");
        var transform = effect.Transform;
        foreach (var name in new[] { "root", "card", "face", "mesh" })
        {
            var child = new SceneObject(name).Transform;
            child.SetParent(transform);
            transform = child;
        }

        var renderer = transform.SceneObject.AddComponent<MeshRenderer>();
        transform.SceneObject.SetActive(false);
        return renderer.Material = new Material(Shader.Find("Unlit"));
    }
}
