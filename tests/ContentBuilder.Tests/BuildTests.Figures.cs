namespace ContentBuilder.Tests;

// Animated figures.
public sealed partial class BuildTests
{
    private const string SoldierFile = "Model/Man.assetbundle/Man.figure";

    /// <summary>
    /// Figures are animated either by their bones, or by the GPU with a vertex animation texture. Both must look the same.
    /// </summary>
    [Theory]
    [InlineData("walk", 0.25f, 2.7f)]
    [InlineData("die", 0.9f, 0.5f)]
    public void Build_AnimatesFigureIdentically_WithBonesAndFrames(string clip, float time, float height)
    {
        WriteFigure();
        Write("Mind.assetbundle/Mind.controller", $$"""{ "clips": ["Model/Man:Man_bones.glb/{{clip}}"], "states": { "{{clip}}": {} } }""");
        Write("Doll.assetbundle/Doll.object", """{ "model": "Model/Man:Man_bones.glb", "components": { "Animator": { "controller": "Mind:Mind" } } }""");
        Assert.Equal((0, ""), Build());

        using var game = new TestGame();
        _ = (Open("Model/Figure"), Open("Mind"));
        var bundle = Open("Model/Man");
        var doll = Open("Doll").Load<SceneObject>("Doll")!.Instantiate();
        var skin = doll.GetInChildren<SkinnedRenderer>()!;
        var mesh = skin.Mesh!;
        Assert.InRange(mesh.Vertices.Length, 100, 300);

        var row = ClipRow.Read(Open("Data/Clips").Load<TextAsset>("Clips")!.Bytes, 7)[clip];
        Assert.Equal((24, clip == "walk", clip == "die"), (row.FramesPerSecond, row.Loops, row.Stays));
        var frame = (int)(time * row.Frames);
        var toBones = Array.ConvertAll(skin.Bones, static bone => bone.WorldToLocal);
        doll.GetComponent<Animator>()!.Play(clip, frame / (row.Loops ? row.Frames : row.Frames - 1f));
        doll.GetComponent<Animator>()!.Advance(0);

        var frames = bundle.Load<Texture2D>("Man_frames")!;
        for (var i = 0; i < mesh.Vertices.Length; i++)
        {
            var position = Vector3.Zero;
            for (var bone = 0; bone < 4; bone++)
            {
                var index = (int)mesh.BoneIndices[i][bone];
                position += mesh.BoneWeights[i][bone]
                    * Vector3.Transform(mesh.Vertices[i], toBones[index] * skin.Bones[index].LocalToWorld);
            }

            Assert.InRange(position.Y, -0.2f, height);
            var texel = (row.FirstFrame + frame) * frames.Width + i * 2;
            var (high, low) = (frames.Pixels[texel], frames.Pixels[texel + 1]);
            var baked = row.Start + row.Step * new Vector3(high.r << 8 | low.r, high.g << 8 | low.g, high.b << 8 | low.b);
            Assert.InRange(Vector3.Distance(position, baked), 0, 0.03f);
        }
    }

    [Fact]
    public void Build_SimplifiedFigure_KeepsOutline()
    {
        WriteFigure();
        Assert.Equal((0, ""), Build());
        using var game = new TestGame();
        var bundle = Open("Model/Man");
        var (full, simplified) = (bundle.Load<Mesh>("Man_body")!, bundle.Load<Mesh>("Man_far")!);

        // Both meshes use the same animation texture, so they need the same vertices. The simplified one may lose the tip of the spear.
        Assert.Equal(full.Vertices.Length, simplified.Vertices.Length);
        Assert.InRange(simplified.Triangles.Length, 1, full.Triangles.Length / 3);
        Assert.InRange(Vector3.Distance(full.Bounds.Min, simplified.Bounds.Min), 0, 0.06f);
        Assert.InRange(Vector3.Distance(full.Bounds.Max, simplified.Bounds.Max), 0, 0.35f);
    }

    [Fact]
    public void Build_SingleFigure_ContainsOnlyBones()
    {
        Write("Model/Boss.assetbundle/Giant.figure", """{ "figure": "Soldier", "isSingle": true }""");
        Assert.Equal((0, ""), Build());
        using var game = new TestGame();
        Assert.Equal(["Giant_bones.glb"], Open("Model/Boss").AssetNames);
    }

    private void WriteFigure()
    {
        Write(SoldierFile, """{ "figure": "Soldier" }""");
        Write("Model/Figure.assetbundle/Colors.draw", """{ "drawing": "Palette" }""");
        Write("Model/Figure.assetbundle/Figure.shader", "#name Figure\n#texture _MainTex\n#texture _Frames\n#float _Armies\n#fragment\nvoid main() { }\n");
        Write("Data/Clips.assetbundle/Clips.clips", $$"""[ { "model": 7, "figure": "../../{{SoldierFile}}", "shadow": "Round" } ]""");
    }
}
