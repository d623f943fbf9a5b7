using GameEngine.SceneNS;
using LuaInterface;

namespace AppCode.Tests.mapscene;

/// <summary>Owners and their borders.</summary>
public sealed class TerritoryTests : OverlayTest
{
    [Fact]
    public void Territory_FillsCells_AndDrawsBordersBetweenOwners()
    {
        OpenShown();
        Overlays.PushOneHexInfo(Row, Col, 1, 3, 0);
        Redraw();
        Assert.Equal((1, 6), (Count("HexShow"), Count("HexBorderShow")));
        var strip = MeshOf("HexBorderShow");
        Assert.All(strip.GetUvs(0)[..24].ToArray(), static uv => Assert.True(uv is { X: 0 or 0.5f, Y: 0 or 0.3125f }));

        // The center line of the strip follows the hexagon.
        var cell = HexCoordinates.RCToWorld(Row, Col);
        Assert.Equal(cell.X + 1.375f, (strip.Vertices[0].X + strip.Vertices[2].X) / 2, 0.001f);

        // There is no border between cells of the same owner. Different owners have a strip each.
        Overlays.PushOneHexInfo(Row + 1, Col, 2, 3, 0);
        Redraw();
        Assert.Equal((3, 10), (Count("HexShow"), Count("HexBorderShow")));
        Overlays.PushOneHexInfo(Row + 1, Col, 1, 4, 0);
        Redraw();
        Assert.Equal((2, 12), (Count("HexShow"), Count("HexBorderShow")));

        // Between two owners, both strips show the right half of the texture.
        Assert.Equal(2, CountRightHalves("HexBorderShow"));
        HexShowHelper.SetHexShowLuaControlIntAry((int)HexShowLuaControlCase.OldLogic, 1);
        Overlays.UpdateRender_OnlyNormal(90, 50, 120, 100, force: true);
        Assert.Equal(2, CountRightHalves("HexBorderShow"));
        Overlays.ForceRefrash_OnlySight();
        _game.RunFrames();
        HexShowHelper.SetHexShowLuaControlIntAry((int)HexShowLuaControlCase.OldLogic, 0);
        Assert.Equal(1, CountRightHalves("HexBorderShow"));
    }

    [Fact]
    public void Territory_UsesMinimapColors_InEditor()
    {
        PackMap(1, static map => map.grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(Row, Col)] = 0xB0);
        OpenShown();
        Assert.Equal(1, Count("HexShow"));
        Overlays.EDITOR_USE = true;
        Redraw();
        Overlays.EDITOR_USE = false;
        var color = GridMinimapHelper.instance.layer_color_arr[0].ToVector4() with { W = 0.5f };
        Assert.All(MeshOf("HexShow").Colors.ToArray(), actual => Assert.Equal(color, actual));
    }

    [Fact]
    public void Territory_IsDrawnAsUnowned_WhenColorIsUnknown()
    {
        OpenShown();
        Overlays.PushOneHexInfo(Row, Col, 2, 13, 200);
        Redraw();
        Assert.Equal((2, 6), (Count("HexShow"), Count("HexBorderShow")));
        Assert.True(HasLogged("The map's overlays have no color 13"));
        Assert.Equal(0.06f, MeshOf("HexShow").Colors[0].W);
    }

    [Fact]
    public void Territory_IsDrawnOnlyInView_WhenMapIsFilled()
    {
        OpenShown();
        Overlays.FillHexInfo(0, 0, 3000, int.MaxValue, 1, 3, 0);
        Assert.Equal(new HEX_RC_INFO(1, 3, 0), Overlays.GetHexInfo(2999, 2999));
        Assert.Equal(30 * 50, Count("HexShow"));
        Overlays.ClearHexInfo();
        Overlays.UpdateRender(0, 0, 3000, 3000, force: false);
        Assert.Equal(0, Count("HexShow"));

        Overlays.PushOneHexInfo(Row, Col, 1, 3, 0);
        Overlays.PushArrayHexInfo(int.MinValue, 0, int.MaxValue, 3000, null, null);
        Assert.Equal(default, Overlays.GetHexInfo(Row, Col));
        Overlays.UpdateRender(int.MaxValue, int.MaxValue, 0, 0, force: true);
        Assert.Equal(0, Count("HexSight"));

        Assert.Throws<ArgumentOutOfRangeException>(() => Overlays.ShowHighLightRange(Row, Col, 1000));
        Assert.Throws<ArgumentOutOfRangeException>(() => Scene.AddHexBuff(Row, Col, 1000, 1, 1));
    }

    [Fact]
    public void Territory_SupportsFadingWaterLinksAndTopmostDrawing()
    {
        PackMap(1, static map => map.grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(Row, Col)] = 0xB0);
        Overlays.SetShowTop(true);
        OpenShown();
        Assert.Equal((3500, 3500), Queues());
        Overlays.SetShowTop(false);
        Assert.Equal((1860, 1861), Queues());

        Scene.SetHexShowWaterLink(true, false);
        _game.RunFrames();
        Assert.Equal(new Vector4(0.12f, 0.46f, 0.9f, 0.2f), MeshOf("HexShow").Colors[0]);

        Overlays.PushOneHexInfo(Row, Col, 1, 3, 0);
        Scene.SetHexShowAlphaFix(0);
        _game.RunFrames();
        Scene.SetHexShowAlphaFix(1);
        Assert.Equal((0, 6), (Count("HexShow"), Count("HexBorderShow")));

        static (int, int) Queues() =>
            (RendererOf("HexShow").SharedMaterial!.RenderQueue, RendererOf("HexBorderShow").SharedMaterial!.RenderQueue);
    }

    [Fact]
    public void Territory_HasNoMesh_WhenColorsAreTransparent()
    {
        OpenShown();
        HexShowHelper.SetHexShowColorDefine("hex_color", 5, 1, 1, 1, 0);
        HexShowHelper.SetHexShowColorDefine("hex_border_color", 5, 1, 1, 1, 0);
        Overlays.PushOneHexInfo(Row, Col, 1, 5, 0);
        Redraw();
        Assert.Equal((0, 0), (Count("HexShow"), Count("HexBorderShow")));
    }

    [Fact]
    public void Territory_KeepsOldCells_WhenScriptTablesAreInvalid()
    {
        OpenShown();
        var block = GridSceneDefine.GetDataIDByRC(10, 6);
        var cell = GridSceneDefine.GetDataIDByRC(Row, Col);
        LuaScriptMgr.Instance.Start(null);
        var first = Table($"big_rcs = {{}}, rcs = {{ {cell} }}");
        var second = Table($"big_rcs = {{ {block} }}, rcs = {{}}, name = 'Maren', is_friend = true");
        Overlays.PushArrayHexInfo(90, 50, 120, 100, [first, second], new() { [99] = [cell], [4] = [cell + 1] });
        Assert.Equal(new HEX_RC_INFO(4, 3, 1), Overlays.GetHexInfo(cell));
        Assert.Equal(new HEX_RC_INFO(2, 3, 4), Overlays.GetHexInfo(cell + 1));
        Assert.Equal(new HEX_RC_INFO(2, 1, 0), Overlays.GetHexInfo(90, 50));

        Assert.Throws<ArgumentException>(() => Overlays.PushArrayHexInfo(90, 50, 120, 100, [second, second], null));
        Assert.Throws<ArgumentException>(() => Overlays.PushArrayHexInfo(90, 50, 120, 100, [Table("rcs = {}")], null));
        Assert.Equal(new HEX_RC_INFO(4, 3, 1), Overlays.GetHexInfo(cell));
        LuaScriptMgr.SafeDestroy();

        static ILuaTable Table(string fields) => (ILuaTable)LuaScriptMgr.Instance.DoString($"return {{ {fields} }}")[0]!;
    }

    [Fact]
    public void Territory_IncludesChangesMadeWhileHidden()
    {
        OpenShown();
        HexShowHelper.SetHexShowLuaControlIntAry((int)HexShowLuaControlCase.CheckHexDirty, 1);
        Overlays.SetVisible(false);
        Overlays.PushOneHexInfo(Row, Col, 1, 3, 0);
        Overlays.SetVisible(true);
        Redraw();
        HexShowHelper.SetHexShowLuaControlIntAry((int)HexShowLuaControlCase.CheckHexDirty, 0);
        Assert.Equal(1, Count("HexShow"));
    }

    /// <summary>The number of strips that show the right half of the texture.</summary>
    private static int CountRightHalves(string layer)
    {
        var mesh = MeshOf(layer);
        return Enumerable.Range(0, Count(layer)).Count(strip => mesh.GetUvs(0)[strip * 4 + 1].X == 1);
    }
}
