using System.Runtime.InteropServices;
using System.Text.Json.Nodes;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;

namespace Platform.Tests.Models;

public sealed class ModelTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Model_Loads_WithObjectsMaterialsAndTwoUvSets()
    {
        var bundle = Open(("flag.glb", MakeFlag()),
            ("cloth.material", """{ "shader": "Unlit", "queue": 2400 }"""),
            ("pole.object", """{ "model": "flag.glb", "components": { "AssetList": { "list": ["flag.glb"] } } }"""),
            ("mesh.object", """{ "components": { "MeshRenderer": { "mesh": "flag.glb/banner" } } }"""));

        var flag = bundle.Load<SceneObject>("pole")!.Transform.Find("mast/flag")!;
        Assert.Equal(new Vector3(-1, 2, 3), flag.LocalPosition);
        var renderer = flag.SceneObject.GetComponent<MeshRenderer>()!;
        var mesh = renderer.Mesh!;
        Assert.Equal([new(-1, 0, 0), new(0, 1, 0), new(0, 0, 1), new(-1, 0, 0), new(0, 1, 0), new(0, 0, 1)], mesh.Vertices.ToArray());
        Assert.Equal([0, 2, 1, 3, 5, 4], mesh.Triangles.ToArray());
        Assert.Equal((new Vector2(0.25f, 0.75f), new Vector2(0.5f, 1)), (mesh.GetUvs(0)[0], mesh.GetUvs(1)[0]));
        Assert.Equal((2, 6), (mesh.SubmeshCount, mesh.Normals.Length));

        // One material is in the bundle, the other one in the model file.
        Assert.Same(bundle.Load<Platform.Material>("cloth"), renderer.SharedMaterials[0]);
        Assert.Equal(2400, renderer.SharedMaterials[0]!.RenderQueue);
        var own = renderer.SharedMaterials[1]!;
        Assert.Equal((new Vector4(1, 0, 0, 1), 2), (own.Properties.GetVector(Shader.PropertyId("_Color")), own.MainTexture!.Width));
        Assert.Same(mesh, bundle.Load<SceneObject>("mesh")!.GetComponent<MeshRenderer>()!.Mesh);

        var wave = bundle.Load<AnimationClip>("flag.glb/wave")!;
        Assert.Equal((2, false, "Flap"), (wave.Duration, wave.Loops, Assert.Single(wave.Events).MethodName));
        Assert.Empty(_game.Messages);
    }

    [Fact]
    public void DamagedModel_LogsOneError()
    {
        var file = MakeFlag();
        file.AsSpan(40, 60).Clear();
        Assert.Null(Open(("flag.glb", file)).Load("flag"));
        Assert.Single(_game.Messages);
    }

    [Fact]
    public void ModelWithUnreadableImage_LogsError_ButIsUsable()
    {
        var file = MakeFlag();
        file.AsSpan(file.AsSpan().IndexOf("IDAT"u8), 4).Clear();
        Assert.NotNull(Open(("flag.glb", file)).Load("flag"));
        Assert.Contains("flag.glb: material gold: its image is not a valid PNG or JPEG", Assert.Single(_game.Messages).Text);
    }

    private static Bundle Open(params (string, object)[] files) => Bundle.Open(TestBundle.Pack("flags", files), "flags")!;

    /// <summary>A mast with a flag of two triangles in the same position, each with its own material.</summary>
    private static byte[] MakeFlag()
    {
        var file = ModelRoot.CreateModel();
        var flag = file.UseScene(0).CreateNode("mast").CreateNode("flag");
        flag.LocalMatrix = Matrix4x4.CreateTranslation(1, 2, 3);
        flag.Mesh = file.CreateMesh("banner");
        var cloth = file.CreateMaterial("cloth");
        var gold = file.CreateMaterial("gold");
        gold.InitializePBRMetallicRoughness();
        var color = gold.FindChannel("BaseColor")!.Value;
        color.Color = new Vector4(1, 0, 0, 1);
        color.SetTexture(0, file.UseImage(new MemoryImage(TestBundle.CreateImage(2, 2))));
        foreach (var material in new[] { cloth, gold })
        {
            var primitive = flag.Mesh.CreatePrimitive();
            primitive.Material = material;
            Write(primitive, "POSITION", DimensionType.VEC3, new Vector3(1, 0, 0), new Vector3(0, 1, 0), new Vector3(0, 0, 1));
            Write(primitive, "TEXCOORD_0", DimensionType.VEC2, new Vector2(0.25f, 0.25f), default, default);
            Write(primitive, "TEXCOORD_1", DimensionType.VEC2, new Vector2(0.5f, 0), default, default);
        }

        var wave = file.CreateAnimation("wave");
        wave.CreateTranslationChannel(flag.VisualParent, new Dictionary<float, Vector3> { [0] = default, [2] = Vector3.UnitY });
        wave.Extras = JsonNode.Parse("""{ "loops": false, "events": [{ "time": 1, "method": "Flap" }] }""");
        return file.WriteGLB().ToArray();
    }

    private static void Write<T>(MeshPrimitive primitive, string name, DimensionType dimensions, params T[] values) where T : unmanaged
    {
        var file = primitive.LogicalParent.LogicalParent;
        var accessor = file.CreateAccessor();
        var bytes = MemoryMarshal.AsBytes<T>(values).ToArray();
        accessor.SetVertexData(file.UseBufferView(bytes, 0, null, 0, BufferMode.ARRAY_BUFFER), 0, values.Length, new AttributeFormat(dimensions, EncodingType.FLOAT));
        primitive.SetVertexAccessor(name, accessor);
    }
}
