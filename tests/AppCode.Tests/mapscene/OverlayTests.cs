using GameEngine.SceneNS;

namespace AppCode.Tests.mapscene;

/// <summary>Sight, fog, highlights and areas of effect.</summary>
public sealed class OverlayTests : OverlayTest
{
    [Fact]
    public void OverlaysUpdatedElsewhere_ReturnToView_WhenShownAgain()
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
    public void OverlayCells_SetBeforeOpening_AreKept_UntilMapChanges()
    {
        Overlays.PushOneHexInfo(Row, Col, 1, 3, 0);
        OpenShown();
        Assert.Equal(1, Count("HexShow"));

        Overlays.PushOneSightInfo(Row, Col, true);
        Overlays.PushOneFogInfo(Row, Col, true);
        Overlays.SetFogVisible(true);
        Scene.AddHexBuff(Row, Col, 0, 1, 1);
        Scene.ShowHexHighLight(Row, Col);
        Redraw();
        Assert.Equal([1, 1, 6, 6, 30 * 50 - 1], Counts());
        OpenReady(2);
        ShowTestArea();
        _game.RunFrames();
        Assert.Equal([0, 0, 0, 0, 30 * 50], Counts());
        Overlays.PushOneHexInfo(Row, Col, 1, 3, 0);
        Redraw();
        Assert.Equal(6, Count("HexBorderShow"));

        // After the scene has been destroyed, the next map has overlays again.
        Overlays.PushOneHexInfo(Row, Col, 1, 3, 0);
        Scene.Destroy();
        Overlays.PushOneHexInfo(Row, Col + 1, 1, 3, 0);
        OpenReady();
        ShowTestArea();

        // The materials are loaded in any order.
        _game.RunFramesUntil(static () => MeshOf("HexSight").Triangles.Length > 0
            && RendererOf("HexShow").SharedMaterial != null && RendererOf("HexBorderShow").SharedMaterial != null);
        _game.RunFrames();
        Assert.Equal(1, Count("HexShow"));

        static int[] Counts() =>
            [Count("HexShow"), Count("HexFog"), Count("HexBuff"), Count("HexHighLight"), Count("HexSight")];
    }

    [Fact]
    public void Destroy_ReleasesAllLoadedResources()
    {
        Pack("scene/weather.assetbundle", ("regions.png", EmptyPng));
        Scene.SetSeason(0, false);
        OpenShown();
        Scene.OpenWeather("scene/weather.assetbundle", "scene/weather.assetbundle", 25, () => _events.Add("weather"));
        _game.RunFramesUntil(() => _events.Count == 1);
        Scene.Destroy();
        Manager.Clearup();
        Assert.Equal("", Manager.LogPoolState());
    }

    [Fact]
    public void SightOverlay_IsRedrawnOnlyForChanges_WhenTerritoryIsHidden()
    {
        OpenShown();
        Overlays.SetVisible(false);
        Redraw();
        Assert.Equal(30 * 50, Count("HexSight"));
        MeshOf("HexSight").Clear();
        Redraw();
        Assert.Equal(0, Count("HexSight"));

        Overlays.PushOneSightInfo(Row, Col, true);
        _game.RunFrames();
        Assert.Equal(30 * 50 - 1, Count("HexSight"));
        Overlays.SetCustomSight(Row, Col, 1);
        Assert.Equal(30 * 50 - 7, Count("HexSight"));
        Overlays.ClearCustomSight();
        Assert.Equal(30 * 50 - 1, Count("HexSight"));

        // Scripts can pass a range that extends beyond the map.
        Overlays.UpdateRender(-2, 50, 10, 100, force: false);
        Assert.Equal(12 * 50, Count("HexSight"));
    }

    [Fact]
    public void SightOverlay_MarksCornersThatCanBeRounded()
    {
        OpenShown();
        Overlays.PushOneSightInfo(Row, Col, true);
        Redraw();
        AssertCuts(Row, Col, 12);

        // If only this cell is covered, only its own six vertices point to its center.
        foreach (var cell in HexNeighbors.GetRangeRC(Row, Col, 3, 0))
            Overlays.PushOneSightInfo(cell.x, cell.y, cell != new Vector2i(Row, Col));
        Redraw();
        AssertCuts(Row, Col, 6);

        // Between two owners, the vertices point outwards.
        Overlays.PushOneHexInfo(Row + 1, Col, 0, 3, 0);
        Redraw();
        AssertCuts(Row, Col, 4);

        Overlays.ClearHexInfo();
        Redraw();
        AssertCuts(Row, Col, 6);
    }

    [Fact]
    public void FogOverlay_HasEdges_TowardsOpenCells()
    {
        OpenShown();
        Overlays.PushOneFogInfo(Row, Col, true);
        Overlays.SetFogVisible(true);
        Assert.Equal((1, 6), (Count("HexFog"), Count("HexFogBord")));

        // The outer vertices are 20 percent farther from the center.
        var center = HexCoordinates.RCToWorld(Row, Col);
        var strip = MeshOf("HexFogBord");
        Assert.Equal(1.2f * Vector3.Distance(center, strip.Vertices[0]), Vector3.Distance(center, strip.Vertices[2]), 0.001f);

        Overlays.PushOneFogInfo(Row + 1, Col, true);
        Redraw();
        Assert.Equal((2, 10), (Count("HexFog"), Count("HexFogBord")));

        // Larger areas of fog fade out over several cells.
        foreach (var cell in HexNeighbors.GetRangeRC(Row, Col, 4, 0))
            Overlays.PushOneFogInfo(cell.x, cell.y, true);
        Redraw();
        var thickness = MeshOf("HexFog").GetUvs(0).ToArray().Select(static uv => uv.Y).Distinct().ToArray();
        Assert.Equal((0, 1), (thickness.Min(), thickness.Max()));
        Assert.True(thickness.Length > 3);

        // The fog is only opaque where three cells without an open side meet.
        Assert.Equal(3 * 6 * 3 * 3, MeshOf("HexFog").GetUvs(0).ToArray().Count(static uv => uv.Y == 0));
    }

    [Fact]
    public void Highlight_OutlinesGroup_AndPulses()
    {
        OpenShown();
        Scene.ShowHexHighLight(Row, Col, null);
        _game.RunFrames();
        Assert.Equal(6, Count("HexHighLight"));
        Overlays.ShowHighLight(Row, Col, null, true);
        _game.RunFrames();
        Assert.Equal(7, Count("HexHighLight"));
        Overlays.ShowHighLightRange(Row, Col, 1);
        _game.RunFrames();

        // Besides the edges, there are shapes that close the outline at concave corners.
        Assert.Equal(7 + 18 + 8, Count("HexHighLight"));

        var node = SceneObject.Find("HexHighLight")!.Transform;
        var center = HexCoordinates.RCToWorld(Row, Col);
        Assert.Equal((center.X, center.Z), (node.Position.X, node.Position.Z));
        var sizes = new List<float>();
        for (var i = 0; i < 130; i++)
        {
            _game.RunFrames();
            sizes.Add(node.LocalScale.X);
        }

        Assert.Equal(1, sizes.Min(), 0.002f);
        Assert.Equal(1.03f, sizes.Max(), 0.002f);
        Overlays.ClearHighLight();
        Assert.Null(SceneObject.Find("HexHighLight"));

        // The previous highlight must not be visible before the next one is drawn.
        Scene.ShowHexHighLight(Row, Col, null);
        Assert.Equal(0, Count("HexHighLight"));
        _game.RunFrames();
        Assert.Equal(6, Count("HexHighLight"));
    }

    [Fact]
    public void ResourceHighlight_FillsRangeOrViewableCells()
    {
        OpenShown();
        Scene.ShowResHexHighLightRange(Row, Col, 1);
        _game.RunFrames();
        Assert.Equal(7 + 18 + 8, Count("ResHexHighLight"));
        Scene.ShowResHexHightLightViewable(Row, Col, 8, 6);
        _game.RunFrames();
        HexNeighbors.GetViewableCamera(Row, Col, 8, 6, out var cells);
        Assert.Equal(cells, MeshOf("ResHexHighLight").Colors.ToArray().Count(static color => color.W == 0.1f) / 4);
        Scene.ClearResHexHighLight();
        Assert.Null(SceneObject.Find("ResHexHighLight"));
    }

    [Theory]
    [InlineData(1, 2, 1, 4, 6 + 5, 0.8f)]       // the higher friend is outlined against the lower one
    [InlineData(1, 3, 0, 1, 6 + 5, 0.411f)]     // a friend against an enemy
    [InlineData(0, 1, 0, 2, 5 + 5, 0.411f)]     // enemies are one area
    [InlineData(1, 9, 1, 1, 6 + 5, 0.411f)]     // a level that does not exist is drawn, too
    public void BuffCells_AreOutlined_AgainstWeakerBuffs(
        byte relation, byte level, byte other, byte otherLevel, int edges, float otherGreen)
    {
        OpenShown();
        var cell = GridSceneDefine.GetDataIDByRC(Row, Col);
        Scene.AddHexBuff(Row, Col, 0, level, relation);
        Scene.AddHexBuff(Row + 1, Col, 0, otherLevel, other);
        _game.RunFrames();
        Assert.Equal(edges, Count("HexBuff"));

        // There is no outline between equal buffs.
        Scene.UpdateHexBuff(cell, otherLevel, other);
        _game.RunFrames();
        Assert.Equal(5 + 5, Count("HexBuff"));

        // Hidden cells must not reappear before the next update.
        Scene.ClearBuff();
        Scene.RemoveHexBuff(cell);
        Assert.Equal(0, Count("HexBuff"));
        _game.RunFrames();
        Assert.Equal((6, otherGreen), (Count("HexBuff"), MeshOf("HexBuff").Colors[0].Y));
    }

    /// <summary>Asserts how many vertices of the mask point to the center of a cell, where the material can round its corners.</summary>
    private static void AssertCuts(int row, int col, int count)
    {
        var mask = MeshOf("HexSight");
        var center = HexCoordinates.RCToWorld(row, col);
        var found = 0;
        for (var i = 0; i < mask.Vertices.Length; i++)
        {
            var cut = new Vector3(mask.GetUvs(0)[i].X, 0, mask.GetUvs(0)[i].Y);
            found += cut != Vector3.Zero && Vector3.Distance(mask.Vertices[i] + cut, center with { Y = 0 }) < 0.01f ? 1 : 0;
        }

        Assert.Equal(count, found);
    }
}
