using GameEngine.SceneNS;

namespace AppCode.Tests.hexgrid;

public sealed class WeightLabelTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly TestMap _map = new();
    private SceneObject? _root;

    private static HexGridWeightMgr Weights => HexGridWeightMgr.instance;

    public void Dispose()
    {
        Weights.SetHexGridWeightTextMeshActive(false, 0, 0, 0);
        Weights.DestroyAllHexGridWeightTextMesh();
        _map.Dispose();
        _game.Dispose();
    }

    [Fact]
    public void Labels_ShowWeightsAboveDefault()
    {
        Weights.SetHexGridStaticWeight(new(3002, [3001, 3002], new() { [1] = 51 }));
        Weights.SetHexGridStaticWeight(new(6001, null, new() { [1] = 50, [2] = 900 }));
        Weights.SetHexGridDynamicWeight(new(1, 3002, null, new() { [1] = 1200 }));

        Weights.SetHexGridWeightTextMeshActive(true, 1, 3, int.MaxValue);

        Assert.Equal(["3001", "3002"], Labels().Select(label => label.SceneObject.Name));
        Assert.Equal("51\n51\n50", Labels()[0].Content);
        Assert.Equal("<color=#FF0000FF>1200</color>\n51\n<color=#FF0000FF>1200</color>", Labels()[1].Content);
        Assert.Equal(HexCoordinates.RCToWorld(1, 1), Labels()[0].Transform.LocalPosition);
        Assert.True(Labels()[0].Transform.Position.Y > 0.3f, "The colored fields would hide the labels.");
    }

    [Fact]
    public void Labels_Update_WhileVisible()
    {
        Weights.SetHexGridWeightTextMeshActive(true, 1, 0, 0);
        Weights.SetHexGridStaticWeight(new(3002, null, new() { [1] = 60 }));
        Weights.SetHexGridDynamicWeight(new(1, 3003, null, new() { [1] = 70 }));
        Weights.SetHexGridDynamicWeight(1, 3004, -1, 0);
        _game.RunFrames();
        Assert.Equal(["3002", "3004"], Labels().Select(label => label.SceneObject.Name));

        Weights.SetHexGridWeightTextMeshActive(false, 1, 0, 0);
        Weights.SetHexGridDynamicWeight(1, 3005, -1, 0);
        Assert.Equal(2, Labels().Count);
        Assert.All(Labels(), label => Assert.False(label.SceneObject.ActiveInHierarchy));

        Weights.DestroyAllHexGridWeightTextMesh();
        _game.RunFrames();
        Assert.Empty(Labels());
    }

    [Fact]
    public void Labels_AreRecreated_AfterSceneWasDestroyed()
    {
        Weights.SetHexGridStaticWeight(new(3002, null, new() { [1] = 60 }));
        Weights.SetHexGridWeightTextMeshActive(true, 1, 3, 3);
        Labels()[0].Transform.Parent!.SceneObject.DestroyNow();
        Assert.False(Weights.GetHexGridWeightTextMeshActive());

        Weights.SetHexGridWeightTextMeshActive(true, 1, 3, 3);
        Assert.Single(Labels());
    }

    private List<WorldText> Labels()
    {
        if (_root == null)
            _root = SceneObject.Find("hex_grid_weight_text_mesh_root");
        List<WorldText> labels = [];
        _root!.GetAllInChildren(labels, includeInactive: true);
        return labels;
    }
}
