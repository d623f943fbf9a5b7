using GameEngine.SceneNS;
using LuaInterface;

namespace AppCode.Tests.mapscene;

/// <summary>The overlays show cells 90 to 119 by 50 to 99.</summary>
public sealed class OverlayTests : MapTest
{
    private const int Row = 100;
    private const int Col = 60;

    public OverlayTests()
    {
        foreach (var material in new[] { "mat", "border_mat", "mat_hl", "mat_buff", "mat_sight", "mat_fog", "mat_fog_bord" })
            Pack($"scene/GridScene/mat/hex_{material}.assetbundle", ("m.material", """{ "shader": "Unlit" }"""));
        PackMap(1, static map => map.rc_fullstate_default_arr[0] = 0x10);
        PackMap(2);
    }

    private static HexShowHelper Overlays => HexShowHelper.instance;

    [Fact]
    public void Territory_FillsCells_AndDrawsBordersBetweenOwners()
    {
        OpenShown();
        Overlays.PushOneHexInfo(Row, Col, 1, 3, 0);
        Redraw();
        Assert.Equal((1, 6), (Count("HexShow"), Count("HexBorderShow")));
        var strip = MeshOf("HexBorderShow");
        Assert.All(strip.Uvs(0)[..24].ToArray(), static uv => Assert.True(uv is { X: 0 or 0.5f, Y: 0 or 0.3125f }));

        // Its corner in the middle of the strip lies on the hexagon.
        var cell = HexCoordinates.RCToWorld(Row, Col);
        Assert.Equal(cell.X + 1.375f, (strip.Vertices[0].X + strip.Vertices[2].X) / 2, 0.001f);

        // A neighbour of the same owner takes the edge between them away; another one gets a strip of his own.
        Overlays.PushOneHexInfo(Row + 1, Col, 2, 3, 0);
        Redraw();
        Assert.Equal((3, 10), (Count("HexShow"), Count("HexBorderShow")));
        Overlays.PushOneHexInfo(Row + 1, Col, 1, 4, 0);
        Redraw();
        Assert.Equal((2, 12), (Count("HexShow"), Count("HexBorderShow")));

        // Both strips of an edge between two owners show the texture's right side.
        Assert.Equal(2, Sides("HexBorderShow"));
        HexShowHelper.SetHexShowLuaControlIntAry((int)HexShowLuaControlCase.OldLogic, 1);
        Overlays.UpdateRender_OnlyNormal(90, 50, 120, 100, force: true);
        Assert.Equal(2, Sides("HexBorderShow"));
        Overlays.ForceRefrash_OnlySight();
        _game.Frames();
        HexShowHelper.SetHexShowLuaControlIntAry((int)HexShowLuaControlCase.OldLogic, 0);
        Assert.Equal(1, Sides("HexBorderShow"));
    }

    [Fact]
    public void Territory_InTheEditor_HasTheMinimapsColours_AlsoOnWater()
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
    public void Layers_DrawnAloneElsewhere_GoBackToTheWindow()
    {
        OpenShown();
        Overlays.PushOneHexInfo(Row, Col, 1, 3, 0);
        Overlays.UpdateRender_OnlyNormal(0, 0, 10, 10, force: false);
        Overlays.UpdateRender_OnlySight(0, 0, 10, 10, force: false);
        Assert.Equal((0, 100), (Count("HexBorderShow"), Count("HexSight")));
        Overlays.SetVisible(true);
        Overlays.SetSightVisible(true);
        Assert.Equal(100, Count("HexSight"));
        Overlays.SetSightVisible(false);
        Assert.Null(SceneObject.Find("HexSight"));
        Overlays.SetSightVisible(true);
        Assert.Equal((6, 30 * 50), (Count("HexBorderShow"), Count("HexSight")));
    }

    [Fact]
    public void Territory_WithColoursThatDontExist_IsDrawnAsNobodys()
    {
        OpenShown();
        Overlays.PushOneHexInfo(Row, Col, 2, 13, 200);
        Redraw();
        Assert.Equal((2, 6), (Count("HexShow"), Count("HexBorderShow")));
        Assert.True(HasLogged("The map's overlays have no colour 13"));
        Assert.Equal(0.06f, MeshOf("HexShow").Colors[0].W);
    }

    [Fact]
    public void Territory_OfAWholeMap_IsDrawnWhereItIsInView()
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
    public void Territory_OfClearColours_HasNoPieces()
    {
        OpenShown();
        HexShowHelper.SetHexShowColorDefine("hex_color", 5, 1, 1, 1, 0);
        HexShowHelper.SetHexShowColorDefine("hex_border_color", 5, 1, 1, 1, 0);
        Overlays.PushOneHexInfo(Row, Col, 1, 5, 0);
        Redraw();
        Assert.Equal((0, 0), (Count("HexShow"), Count("HexBorderShow")));
    }

    [Fact]
    public void Territory_FromTables_StaysAsItWasWhenTheyAreWrong()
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
    public void Cells_PushedBeforeTheFirstOpening_StayUntilTheMapChanges()
    {
        Overlays.PushOneHexInfo(Row, Col, 1, 3, 0);
        OpenShown();
        Assert.Equal(1, Count("HexShow"));

        OpenReady(2);
        Look();
        _game.Frames();
        Assert.Equal(0, Count("HexShow"));
        Overlays.PushOneHexInfo(Row, Col, 1, 3, 0);
        Redraw();
        Assert.Equal(6, Count("HexBorderShow"));

        // A map after the end of the last one has overlays again.
        Overlays.PushOneHexInfo(Row, Col, 1, 3, 0);
        Scene.Destroy();
        Overlays.PushOneHexInfo(Row, Col + 1, 1, 3, 0);
        OpenReady();
        Look();

        // Their materials come in any order.
        _game.FramesUntil(static () => MeshOf("HexSight").Triangles.Length > 0
            && RendererOf("HexShow").SharedMaterial != null && RendererOf("HexBorderShow").SharedMaterial != null);
        _game.Frames();
        Assert.Equal(1, Count("HexShow"));
    }

    [Fact]
    public void Sight_IsDrawnForChangesOnly_ThoughTerritoryIsHidden()
    {
        OpenShown();
        Overlays.SetVisible(false);
        Redraw();
        Assert.Equal(30 * 50, Count("HexSight"));
        MeshOf("HexSight").Clear();
        Redraw();
        Assert.Equal(0, Count("HexSight"));

        Overlays.PushOneSightInfo(Row, Col, true);
        _game.Frames();
        Assert.Equal(30 * 50 - 1, Count("HexSight"));
        Overlays.SetCustomSight(Row, Col, 1);
        Assert.Equal(30 * 50 - 7, Count("HexSight"));
        Overlays.ClearCustomSight();
        Assert.Equal(30 * 50 - 1, Count("HexSight"));

        // Scripts may ask for more than there is.
        Overlays.UpdateRender(-2, 50, 10, 100, force: false);
        Assert.Equal(12 * 50, Count("HexSight"));
    }

    [Fact]
    public void Sight_TellsWhereItsEdgeMayCutCorners()
    {
        OpenShown();
        Overlays.PushOneSightInfo(Row, Col, true);
        Redraw();
        AssertCuts(Row, Col, 12);

        // A cell that is covered alone has its corners to itself; those around its neighbours lead elsewhere.
        foreach (var cell in HexNeighbors.GetRangeRC(Row, Col, 3, 0))
            Overlays.PushOneSightInfo(cell.x, cell.y, cell != new Vector2i(Row, Col));
        Redraw();
        AssertCuts(Row, Col, 6);

        // Between two owners it reaches outwards.
        Overlays.PushOneHexInfo(Row + 1, Col, 0, 3, 0);
        Redraw();
        AssertCuts(Row, Col, 4);

        Overlays.ClearHexInfo();
        Redraw();
        AssertCuts(Row, Col, 6);
    }

    [Fact]
    public void Fog_HasEdgesTowardsOpenCells()
    {
        OpenShown();
        Overlays.PushOneFogInfo(Row, Col, true);
        Overlays.SetFogVisible(true);
        Assert.Equal((1, 6), (Count("HexFog"), Count("HexFogBord")));

        // All corners go outwards by a fifth of their distance.
        var center = HexCoordinates.RCToWorld(Row, Col);
        var strip = MeshOf("HexFogBord");
        Assert.Equal(1.2f * Vector3.Distance(center, strip.Vertices[0]), Vector3.Distance(center, strip.Vertices[2]), 0.001f);

        Overlays.PushOneFogInfo(Row + 1, Col, true);
        Redraw();
        Assert.Equal((2, 10), (Count("HexFog"), Count("HexFogBord")));

        // Larger ones become thinner over some cells.
        foreach (var cell in HexNeighbors.GetRangeRC(Row, Col, 4, 0))
            Overlays.PushOneFogInfo(cell.x, cell.y, true);
        Redraw();
        var thickness = MeshOf("HexFog").Uvs(0).ToArray().Select(static uv => uv.Y).Distinct().ToArray();
        Assert.Equal((0, 1), (thickness.Min(), thickness.Max()));
        Assert.True(thickness.Length > 3);
    }

    [Fact]
    public void Highlight_OutlinesItsGroup_AndBreathes()
    {
        OpenShown();
        Scene.ShowHexHighLight(Row, Col, null);
        _game.Frames();
        Assert.Equal(6, Count("HexHighLight"));
        Overlays.ShowHighLight(Row, Col, null, true);
        _game.Frames();
        Assert.Equal(7, Count("HexHighLight"));
        Overlays.ShowHighLightRange(Row, Col, 1);
        _game.Frames();

        // Besides the edges there is what closes the outline where it turns inwards.
        Assert.Equal(7 + 18 + 8, Count("HexHighLight"));

        var node = SceneObject.Find("HexHighLight")!.Transform;
        var center = HexCoordinates.RCToWorld(Row, Col);
        Assert.Equal((center.X, center.Z), (node.Position.X, node.Position.Z));
        var sizes = new List<float>();
        for (var i = 0; i < 130; i++)
        {
            _game.Frames();
            sizes.Add(node.LocalScale.X);
        }

        Assert.Equal(1, sizes.Min(), 0.002f);
        Assert.Equal(1.03f, sizes.Max(), 0.002f);
        Overlays.ClearHighLight();
        Assert.Null(SceneObject.Find("HexHighLight"));

        // Nothing of it is seen before the next one is drawn.
        Scene.ShowHexHighLight(Row, Col, null);
        Assert.Equal(0, Count("HexHighLight"));
        _game.Frames();
        Assert.Equal(6, Count("HexHighLight"));
    }

    [Theory]
    [InlineData(1, 2, 1, 4, 6 + 5)]     // the higher friend is outlined against the lower one
    [InlineData(1, 3, 0, 1, 6 + 5)]     // a friend against an enemy
    [InlineData(0, 1, 0, 2, 5 + 5)]     // enemies are one area
    [InlineData(1, 9, 1, 1, 6 + 5)]     // a level that does not exist is drawn, too
    public void Buffs_AreOutlinedAgainstWeakerOnes(byte relation, byte level, byte other, byte otherLevel, int edges)
    {
        OpenShown();
        var cell = GridSceneDefine.GetDataIDByRC(Row, Col);
        Scene.AddHexBuff(Row, Col, 0, level, relation);
        Scene.AddHexBuff(Row + 1, Col, 0, otherLevel, other);
        _game.Frames();
        Assert.Equal(edges, Count("HexBuff"));

        // Nothing of those that were hidden is seen before the next drawing.
        Scene.ClearBuff();
        Scene.RemoveHexBuff(cell);
        Assert.Equal(0, Count("HexBuff"));
        _game.Frames();
        Assert.Equal(6, Count("HexBuff"));
    }

    private static Mesh MeshOf(string layer) => RendererOf(layer).Mesh!;

    private static MeshRenderer RendererOf(string layer)
    {
        var container = SceneObject.Find("Container")!.Transform;
        for (var i = 0; i < container.ChildCount; i++)
        {
            if (container.GetChild(i).Name == layer)
                return container.GetChild(i).SceneObject.GetComponent<MeshRenderer>()!;
        }

        throw new InvalidOperationException("There is no layer " + layer);
    }

    /// <summary>The pieces that are drawn: triangles without an area don't count.</summary>
    private static int Count(string layer)
    {
        var triangles = MeshOf(layer).Triangles;
        var corners = layer is "HexSight" or "HexFog" ? 12 : 6;
        var count = 0;
        for (var i = 0; i < triangles.Length; i += corners)
            count += triangles[i] != triangles[i + 1] ? 1 : 0;
        return count;
    }

    /// <summary>Asserts how many corners of the mask may be cut towards the middle of a cell.</summary>
    private static void AssertCuts(int row, int col, int count)
    {
        var mask = MeshOf("HexSight");
        var middle = HexCoordinates.RCToWorld(row, col);
        var found = 0;
        for (var i = 0; i < mask.Vertices.Length; i++)
        {
            var cut = new Vector3(mask.Uvs(0)[i].X, 0, mask.Uvs(0)[i].Y);
            found += cut != Vector3.Zero && Vector3.Distance(mask.Vertices[i] + cut, middle with { Y = 0 }) < 0.01f ? 1 : 0;
        }

        Assert.Equal(count, found);
    }

    /// <summary>The strips that show the right half of the texture.</summary>
    private static int Sides(string layer)
    {
        var mesh = MeshOf(layer);
        return Enumerable.Range(0, Count(layer)).Count(strip => mesh.Uvs(0)[strip * 4 + 1].X == 1);
    }

    private static void Look() => Scene.SetPos(new Vector3(240, 0, 400), false);

    private void OpenShown()
    {
        Overlays.SetVisible(true);
        OpenReady();
        Look();

        // Their materials come in any order.
        _game.FramesUntil(static () => MeshOf("HexSight").Triangles.Length > 0
            && RendererOf("HexShow").SharedMaterial != null && RendererOf("HexBorderShow").SharedMaterial != null);
        Redraw();
    }

    private void Redraw()
    {
        Overlays.ForceRefrash();
        _game.Frames();
    }
}
