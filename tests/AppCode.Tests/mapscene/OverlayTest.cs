using GameEngine.SceneNS;

namespace AppCode.Tests.mapscene;

/// <summary>Base of tests with overlays, which show rows 90 to 119 and columns 50 to 99.</summary>
public abstract class OverlayTest : MapTest
{
    private protected const int Row = 100;
    private protected const int Col = 60;

    protected OverlayTest()
    {
        foreach (var material in new[] { "mat", "border_mat", "mat_hl", "mat_buff", "mat_sight", "mat_fog", "mat_fog_bord" })
            Pack($"scene/GridScene/mat/hex_{material}.assetbundle", ("m.material", """{ "shader": "Unlit" }"""));
        PackMap(1, static map => map.rc_fullstate_default_arr[0] = 0x10);
        PackMap(2);
    }

    private protected static HexShowHelper Overlays => HexShowHelper.instance;

    private protected static Mesh MeshOf(string layer) => RendererOf(layer).Mesh!;

    private protected static MeshRenderer RendererOf(string layer)
    {
        var container = SceneObject.Find("Container")!.Transform;
        for (var i = 0; i < container.ChildCount; i++)
        {
            if (container.GetChild(i).Name == layer)
                return container.GetChild(i).SceneObject.GetComponent<MeshRenderer>()!;
        }

        throw new InvalidOperationException("There is no layer " + layer);
    }

    /// <summary>The number of visible shapes in a mesh. Degenerate triangles don't count.</summary>
    private protected static int Count(string layer)
    {
        var triangles = MeshOf(layer).Triangles;
        var indicesPerShape = layer is "HexSight" or "HexFog" ? 12 : 6;
        var count = 0;
        for (var i = 0; i < triangles.Length; i += indicesPerShape)
            count += triangles[i] != triangles[i + 1] ? 1 : 0;
        return count;
    }

    private protected void OpenShown()
    {
        Overlays.SetVisible(true);
        OpenReady();
        ShowTestArea();

        // The materials are loaded in any order.
        string[] layers = ["HexShow", "HexBorderShow", "HexHighLight", "ResHexHighLight", "HexSight", "HexBuff", "HexFog", "HexFogBord"];
        _game.RunFramesUntil(() => layers.All(static layer => RendererOf(layer).SharedMaterial != null));
        Redraw();
    }

    private protected void Redraw()
    {
        Overlays.ForceRefrash();
        _game.RunFrames();
    }
}
