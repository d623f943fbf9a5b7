using AppCode.Tests.resources;
using GameEngine.ResNS;

namespace AppCode.Tests.ui.Scrolling;

public sealed class LoopGroupTests : ResTest
{
    private const string Land = "UI/Land.assetbundle";

    [Fact]
    public void Layers_ScrollAtTheirOwnSpeeds_FromInitialOffsets()
    {
        Pack(Land, ("Land.object", """
            {
              "components": {
                "UIRect": {},
                "LayoutElement": { "preferredWidth": 1000, "preferredHeight": 500 },
                "ContentSizeFitter": { "horizontalFit": "PreferredSize", "verticalFit": "PreferredSize" },
                "UIRawImageLoopGroup": {
                  "m_ImageWidth": 512, "m_ImageHeight": 512, "m_GroupLength": 2, "m_RawImages": ["Near", "Far"], "m_SpeedRate": [1, 0.5, 0]
                }
              },
              "children": [
                { "name": "Near", "components": { "UIRect": {}, "RawImage": {} } },
                { "name": "Far", "components": { "UIRect": {}, "RawImage": {} } }
              ]
            }
            """));
        ResItem? item = null;
        Manager.LoadRes(Land, result => item = result.item);
        Until(() => item != null);
        var land = ((SceneObject)item!.res!).Instantiate().GetComponent<UIRawImageLoopGroup>()!;
        land.SetPixelPos(500);
        _game.RunFrames();
        Check(1);
        land.ChangePixelPos(-250);
        Check(0.5f);
        land.SetSpeedRate(0, 2, 1, 0);
        land.UpdatePixelPos();
        Check(1);

        void Check(float offset) => Assert.Equal(
            [new Rect(offset, 0, 2, 1), new Rect(offset / 2, 0, 2, 1)],
            new[] { "Near", "Far" }.Select(name => land.UIRect.Find(name)!.GetComponent<RawImage>()!.UvRect));
    }
}
