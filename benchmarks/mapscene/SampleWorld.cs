/*
 * Builds a temporary asset folder with a generated map, starts a headless engine on it and drives
 * the grid scene frame by frame. The constructor packs the files first, since the engine is
 * created on that folder, then adds the updaters and the camera and runs frames until the scene
 * reports that it is open. After that, MoveTo or RunFrame advance the world. The scene and its
 * managers are reached through static instances, so this state is shared by the whole process.
 * Dispose ends the scene before the engine and deletes the folder last.
 */
using GameEngine.SceneNS;
using Plugins.Utils;

namespace Bench.mapscene;

/// <summary>A full map of 1000 × 1000 cells, in an engine without rendering. Each block has 20 trees and mountains.</summary>
internal sealed class SampleWorld : IDisposable
{
    private const int Size = 1000;
    /// <summary>
    /// Taken from the scene's own constant, so that the blocks generated here have the size that
    /// the scene uses for its objects.
    /// </summary>
    private const int BlockSize = GridSceneDefine.obj_update_rc;
    private const int ObjectsPerBlock = 20;
    /// <summary>
    /// Bounds both the sub_type values in CreateMap and the object files in PackObjects, so each
    /// generated number from 1 to 6 has a file.
    /// </summary>
    private const int ShapeCount = 6;

    /// <summary>
    /// The GUID gives each instance its own folder, so Dispose can delete it recursively without
    /// touching another run.
    /// </summary>
    private readonly string _folder = Path.Combine(Path.GetTempPath(), "vorhal-bench", Guid.NewGuid().ToString("N"));
    private readonly Engine _engine;
    private readonly Camera _camera;

    public SampleWorld()
    {
        PackAll();
        _engine = new Engine(new EngineOptions { Window = new HeadlessWindow(1920, 1080), Folders = new AppFolders(_folder, _folder, _folder) });
        SampleContent.SetEmptyVersionLists();
        // These components do per-frame work, so they must exist before Open starts to run frames.
        new SceneObject("Steps").AddComponent<ResourceUpdater>().AddComponent<SceneUpdater>();
        _camera = new SceneObject("Camera").AddComponent<Camera>();
        ScreenResizeHelper.Init();
        Open();
    }

    public static GridScene Scene => GridScene.instance;

    /// <summary>Moves the camera to a position and runs a frame.</summary>
    public void MoveTo(Vector3 position)
    {
        Scene.SetPos(position, false);
        _camera.Transform.EulerAngles = new Vector3(Scene.CalcCameraAngle(), 0, 0);
        // Places the camera so that it looks at a point 50 units in x and 10 in z from the
        // position, from the distance that the scene calculates. The angles must be set first,
        // because Forward depends on them.
        _camera.Transform.Position = position + new Vector3(50, 0, 10) - _camera.Transform.Forward * Scene.CalcCameraDist();
        RunFrame();
    }

    public void RunFrame() => _engine.RunFrame();

    public void Dispose()
    {
        Scene.Destroy();
        _engine.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    private void Open()
    {
        var isReady = false;
        Scene.Open(0, 0, () => isReady = true);
        // Opening progresses while frames run, so the loop pumps the engine until the callback
        // sets the flag. The overlays are filled only after that.
        while (!isReady)
            RunFrame();
        ShowOverlays();
    }

    /// <summary>
    /// The territories of four owners are diagonal stripes. Every third diagonal of blocks is visible, and every fifth one has fog.
    /// </summary>
    private static void ShowOverlays()
    {
        var overlays = HexShowHelper.instance;
        overlays.SetVisible(true);
        overlays.SetFogVisible(true);
        for (var row = 0; row < Size; row++)
        {
            for (var col = 0; col < Size; col++)
            {
                // Index of the block's diagonal. Cell (45, 0) and cell (0, 45) get the same value,
                // and diagonals 0, 15, 30 and so on are both visible and fogged.
                var block = row / BlockSize + col / BlockSize;
                // The owner changes after 13 steps of row + col and runs from 1 to 4: a sum of 30
                // gives 30 / 13 = 2 and owner 3, and a sum of 52 is back at owner 1.
                overlays.PushOneHexInfo(row, col, 2, (byte)(1 + (row + col) / 13 % 4), 0);
                overlays.PushOneSightInfo(row, col, block % 3 == 0);
                overlays.PushOneFogInfo(row, col, block % 5 == 0);
            }
        }

        overlays.ShowHighLightRange(500, 500, 3);
        Scene.AddHexBuff(505, 505, 4, 2, 1);
    }

    private void PackAll()
    {
        var map = CreateMap();
        ReadOnlySpan<string> parts = ["Render", "Logic", "Res"];
        // The index is also the part number for WriteFullData, so the order of the names must
        // match its numbering.
        for (var part = 0; part < parts.Length; part++)
            Pack("Data/GridScene/GridSceneParamData_" + parts[part], ("map.bytes", map.WriteFullData(part)));
        Pack("Data/GridScene/GridSceneParamData_Template", ("none.bytes", new GridTemplateDataMgr().WriteFullData()));
        foreach (var material in (ReadOnlySpan<string>)["single", "multi", "water", "weather"])
            Pack("scene/GridScene/mat/grid_terrain_mat_" + material, ("m.material", """{ "shader": "Lit" }"""));
        foreach (var material in (ReadOnlySpan<string>)["mat", "border_mat", "mat_hl", "mat_buff", "mat_sight", "mat_fog", "mat_fog_bord"])
            Pack("scene/GridScene/mat/hex_" + material, ("m.material", """{ "shader": "Unlit" }"""));
        foreach (var kind in (ReadOnlySpan<string>)["river", "trees_spring", "mountain_spring"])
            PackObjects("scene/GridScene/asset_package/asset_" + kind);
    }

    private static GridSceneData CreateMap()
    {
        // The fixed seed repeats the same map in each run, which keeps measurements comparable.
        var random = new Random(1);
        var map = new GridSceneData();
        map.InitDefault(Size);
        for (var i = 0; i < Size * Size; i++)
        {
            // Six in ten cells get the code 15, three get 15 with 37 in the second byte (9487),
            // and one gets 111 with 67 there (17263).
            var layers = random.Next(10) switch { < 6 => 15u, < 9 => 15u | 37u << 8, _ => 111u | 67u << 8 };
            map.SetRenderData(i / Size, i % Size, GridLayerData.CreateByUZipCode(layers));
        }

        // Counts whole blocks. The integer division leaves cells beyond the last whole block
        // without objects.
        for (var block = 0; block < Size / BlockSize * (Size / BlockSize); block++)
        {
            var (row, col) = (block / (Size / BlockSize), block % (Size / BlockSize));
            // The spread runs the query at once, so the random calls happen in block order. Next
            // excludes its upper bound: path_type is 1 or 2. Columns become x and rows become z,
            // and the random fraction keeps an object inside its own block.
            map.grid_rcobj_dic[GridSceneDefine.GetDataIDByRC(row, col)] = [.. Enumerable.Range(0, ObjectsPerBlock).Select(_ => new GridObjData
            {
                path_type = (byte)random.Next(1, 3),
                sub_type = (byte)random.Next(1, ShapeCount + 1),
                pos = new Vector3(col + random.NextSingle(), 0, row + random.NextSingle()) * BlockSize * GridSceneDefine.GRID_SIZE,
            })];
        }

        return map;
    }

    private void PackObjects(string path)
    {
        // The shapes share this one triangle, so the objects cost little geometry.
        var files = new List<(string, object)> { ("body.obj", "v 0 0 0\nv 4 0 0\nv 0 4 0\nf 1 2 3\n") };
        for (var shape = 1; shape <= ShapeCount; shape++)
            files.Add(($"{shape}_0.object", """{ "components": { "MeshRenderer": { "mesh": "body" } } }"""));
        // Gives the quoted names "1_0" to "6_0", separated by commas, for the JSON array below.
        var names = string.Join(", ", Enumerable.Range(1, ShapeCount).Select(static shape => $"\"{shape}_0\""));
        files.Add(("list.object", $$"""{ "components": { "AssetList": { "list": [{{names}}] } } }"""));
        Pack(path, [.. files]);
    }

    private void Pack(string path, params (string Name, object Content)[] files) => SampleContent.Pack(_folder, path, files);

    /// <summary>
    /// Advances the scene's managers from the engine's step, so that RunFrame is enough to update
    /// them too. The scale is the one that gets the frame's time.
    /// </summary>
    private sealed class SceneUpdater : Component, IStep
    {
        void IStep.Step(in FrameTime time)
        {
            HexShowHelper.instance.Update();
            GridTemplateItemMgr.instance.Update();
            GridSceneScale.instance.Update(time.DeltaTime);
        }
    }
}
