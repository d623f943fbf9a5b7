namespace Platform.Tests.Rendering;

/// <summary>Renders images and checks their pixels.</summary>
public class DrawingTests
{
    private const int Center = RenderedGame.Size / 2;
    private static readonly Color s_red = new(1, 0, 0);
    private static readonly Color s_green = new(0, 1, 0);

    [Fact]
    public void LateShader_IsStillCompiled()
    {
        using var game = new RenderedGame();
        var square = game.AddSquare(Color.White);
        for (var i = 0; i < 700; i++)
            game.Engine.RunFrame();

        square.SharedMaterial!.Shader = new Shader("late", "#fragment\nvoid main() { pixel = vec4(abs(sin(0.0)), max(0.0, 1.0), 0, 1); }");

        game.Draw().Shows(32, 32, new(0, 255, 0));
        Assert.Empty(game.Messages);
    }

    [Fact]
    public void RenderedMesh_FreesItsArrays_ButCanStillBeRead()
    {
        const string square = "v -1 -1 0 0 1 0\nv 1 -1 0 0 1 0\nv 1 1 0 0 1 0\nv -1 1 0 0 1 0\nf 1 2 3 4\n";
        var dust = string.Concat(Enumerable.Repeat("v 0 0 0\nf -1 -1 -1\n", 50_000));
        using var game = new RenderedGame();
        var renderer = game.AddSquare(Color.White);
        var bundle = Bundle.Open(TestBundle.Pack("shapes", ("square.obj", square + dust)), "shapes")!;
        var before = GC.GetTotalMemory(forceFullCollection: true);
        var mesh = renderer.Mesh = bundle.Load<Mesh>("square")!;
        game.Draw().Shows(Center, Center, new(0, 255, 0));
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, 1 << 20);

        mesh.SetColors([.. Enumerable.Repeat(Vector4.One, 50_004)]);
        game.Draw().Shows(Center, Center, new(255, 255, 255));
        Assert.Equal((new Vector3(1, 1, 0), new Vector3(0, 0, -1)), (mesh.Vertices[2], mesh.Normals[2]));
        Assert.Equal([0, 2, 1, 0, 3, 2], mesh.Triangles[..6]);
        Assert.Empty(game.Messages);
    }

    [Fact]
    public void Texture_IsUpright_AndOnlyVisibleFromFront()
    {
        using var game = new RenderedGame();
        var texture = new Texture2D(2, 2) { Filter = TextureFilter.Point };
        texture.SetPixels([new(255, 0, 0), new(0, 255, 0), new(0, 0, 255), new(255, 255, 255)]);
        texture.Apply();
        var square = game.AddSquare(Color.White);
        square.Material!.MainTexture = texture;

        var image = game.Draw();
        image.Shows(5, 5, new(255, 0, 0));
        image.Shows(58, 5, new(0, 255, 0));
        image.Shows(5, 58, new(0, 0, 255));
        image.Shows(58, 58, new(255, 255, 255));

        square.Transform.EulerAngles = new Vector3(0, 180, 0);
        game.Draw().Shows(5, 5, new(0, 0, 0));
        Assert.Empty(game.Messages);
    }

    [Fact]
    public void MirroredMeshes_ShowTheirFronts()
    {
        using var game = new RenderedGame();
        var square = game.AddSquare(s_red);
        square.Transform.LocalScale = new Vector3(-1, 1, 1);
        game.Draw().Shows(Center, Center, new(255, 0, 0));

        square.Enabled = false;
        game.Engine.Graphics.DrawInstanced(square.Mesh!, square.SharedMaterial, [Matrix4x4.CreateScale(1, -1, 1)]);
        game.Draw().Shows(Center, Center, new(255, 0, 0));
    }

    [Fact]
    public void TransparentObjects_AreBlendedBackToFront()
    {
        using var game = new RenderedGame();
        game.AddSquare(s_red with { a = 0.5f }, z: 1, "Unlit/Transparent");
        game.AddSquare(s_green with { a = 0.5f }, z: 5, "Unlit/Transparent");
        game.AddSquare(Color.White, z: 8);

        // White, covered by half-transparent green, then by half-transparent red.
        game.Draw().Shows(Center, Center, new(191, 127, 63));
    }

    [Fact]
    public void QueueAndSortingOrder_OverrideDistance()
    {
        using var game = new RenderedGame();
        var near = game.AddSquare(s_red, z: 1, "Unlit/Transparent");
        var far = game.AddSquare(s_green, z: 5, "Unlit/Transparent");
        game.Draw().Shows(Center, Center, new(255, 0, 0));

        far.SharedMaterial!.RenderQueue = 3001;
        game.Draw().Shows(Center, Center, new(0, 255, 0));

        near.SortingOrder = 1;
        game.Draw().Shows(Center, Center, new(255, 0, 0));

        SortingLayers.SetNames("Default", "Above");
        far.SortingLayer = "Above";
        game.Draw().Shows(Center, Center, new(0, 255, 0));
        SortingLayers.SetNames();
    }

    [Fact]
    public void ObjectsAtSameDistance_KeepTheirOrder()
    {
        using var game = new RenderedGame();
        for (var i = 0; i < 40; i++)
            game.AddSquare(i < 39 ? s_red : s_green, z: 1, "Unlit/Transparent");

        for (var i = 0; i < 20; i++)
        {
            game.AddSquare(s_red, z: 2 + i * 0.7f % 3, "Unlit/Transparent");
            game.Draw().Shows(Center, Center, new(0, 255, 0));
        }
    }

    [Fact]
    public void Mesh_IsNotRendered_WhenVerticesAreMissing()
    {
        using var game = new RenderedGame();
        var square = game.AddSquare(s_red);
        game.Draw().Shows(Center, Center, new(255, 0, 0));

        square.Mesh!.SetVertices([Vector3.Zero]);

        game.Draw().Shows(Center, Center, new(0, 0, 0));
    }

    [Fact]
    public void Light_IsAddedInLinearSpace()
    {
        using var game = new RenderedGame();
        game.Engine.Graphics.Environment.AmbientIntensity = 0;
        new SceneObject("sun of the scene before").AddComponent<Sun>().Transform.Forward = -Vector3.UnitZ;
        new SceneObject("sun").AddComponent<Sun>().Intensity = 0.5f;
        game.AddSquare(Color.White, shader: "Lit");

        // Half the light is 188 in sRGB, not 128.
        game.Draw().Shows(Center, Center, new(188, 188, 188));
    }

    [Theory]
    [InlineData(1, 0.3f, 1)]
    [InlineData(-1, 0.3f, 2)]
    [InlineData(1, 1, 0)]
    public void Light_MatchesSurface_WhenScaleIsUneven(float x, float y, float z)
    {
        using var game = new RenderedGame();
        game.Engine.Graphics.Environment.AmbientIntensity = 0;
        new SceneObject("sun").AddComponent<Sun>().Transform.Forward = new Vector3(-0.3f, -1, 0.5f);

        // A slope that is rotated inside a scaled parent, which shears it.
        var slope = RenderedGame.MakeSquare(1);
        slope.SetVertices([new(-1, -1, -1), new(-1, 1, 1), new(1, 1, 1), new(1, -1, -1)]);
        slope.ComputeNormals();
        var root = new SceneObject("root");
        var parent = new SceneObject("parent").Transform;
        parent.SetParent(root.Transform);
        var renderers = new[] { game.AddSquare(Color.White, shader: "Lit"), game.AddSquare(Color.White, shader: "Lit") };
        foreach (var renderer in renderers)
        {
            (renderer.Mesh, renderer.SharedMaterial) = (slope, renderers[0].SharedMaterial);
            renderer.Transform.EulerAngles = new Vector3(0, 0, 30);
            renderer.Transform.SetParent(parent);
        }

        parent.LocalScale = new Vector3(x, y, z);
        var world = renderers[0].Transform.LocalToWorld;
        var normal = Vector3.Normalize(Vector3.Cross(Vector3.TransformNormal(new(0, 1, 1), world), Vector3.TransformNormal(Vector3.UnitX, world)));
        var flat = game.AddSquare(Color.White, z: -5, shader: "Lit");
        flat.Mesh!.SetNormals([.. Enumerable.Repeat(normal.Z < 0 ? normal : -normal, 4)]);
        Color32 expected = game.Draw().GetPixel(Center, Center);
        flat.Enabled = false;
        Assert.InRange(expected.g, 50, 250);

        game.Draw().Shows(Center, Center, expected);

        StaticBatching.Combine(root);
        Assert.NotNull(renderers[0].Batch);
        game.Draw().Shows(Center, Center, expected);

        root.SetActive(false);
        game.Engine.Graphics.DrawInstanced(slope, flat.SharedMaterial, [world]);
        game.Draw().Shows(Center, Center, expected);

        slope.SetSkin([.. new Vector4[4]], [.. Enumerable.Repeat(Vector4.UnitX, 4)], [Matrix4x4.Identity]);
        var skinned = new SceneObject("skinned").AddComponent<SkinnedRenderer>();
        (skinned.Mesh, skinned.SharedMaterial, skinned.Bones) = (slope, flat.SharedMaterial, [renderers[0].Transform]);
        game.Draw().Shows(Center, Center, expected);
        Assert.Empty(game.Messages);
    }

    [Fact]
    public void LinearFog_HidesByDistance()
    {
        using var game = new RenderedGame();
        game.Camera.IsOrthographic = false;
        var environment = game.Engine.Graphics.Environment;
        (environment.HasFog, environment.FogColor, environment.FogStart, environment.FogEnd) = (true, Color.White, 10, 20);
        var square = game.AddSquare(Color.Black);
        game.Draw().Shows(Center, Center, new(0, 0, 0));

        square.Transform.Position = new Vector3(0, 0, 5);
        game.Draw().Shows(Center, Center, new(127, 127, 127));

        square.Transform.Position = new Vector3(0, 0, 12);
        game.Draw().Shows(Center, Center, new(255, 255, 255));

        game.Camera.IsOrthographic = true;
        game.Draw().Shows(Center, Center, new(0, 0, 0));
    }

    [Fact]
    public void Particles_AreClipped_ByMaskLimits()
    {
        using var game = new RenderedGame();
        game.AddSquare(Color.White, shader: "Particles/Blended").SharedMaterial!.SetFloat("_MinX", 0);
        var image = game.Draw();
        image.Shows(Center / 2, Center, new(0, 0, 0));
        image.Shows(Center + Center / 2, Center, new(255, 255, 255));
    }

    [Fact]
    public void Skybox_IsBehindEverything_AndCameraCanOverrideIt()
    {
        using var game = new RenderedGame();
        game.Engine.Graphics.Environment.Skybox = MakeSky("1, 0, 0");
        game.Camera.ShowsSkybox = true;
        game.AddSquare(Color.White, halfSize: 0.5f);
        var image = game.Draw();
        image.Shows(4, 4, new(255, 0, 0));
        image.Shows(Center, Center, new(255, 255, 255));

        game.Camera.AddComponent<Skybox>().Material = MakeSky("0, 0, 1");
        game.Draw().Shows(4, 4, new(0, 0, 255));

        static Material MakeSky(string color) => new(new Shader("sky", $$"""
            #queue 2500
            #cull none
            #depthTest lessOrEqual
            #depthWrite off
            #vertex
            void main() { gl_Position = vec4(aPosition.xy, 1, 1); }
            #fragment
            void main() { pixel = vec4({{color}}, 1); }
            """));
    }

    [Fact]
    public void Instances_UseTheirOwnValues_OrThoseOfMaterial()
    {
        using var game = new RenderedGame();
        var shader = new Shader("figures", """
            #instanced float _Bright 1
            #instanced vector _Tint 1 1 1 1
            #vertex
            flat out vec4 tint;
            void main()
            {
                tint = _Tint * _Bright;
                gl_Position = ToClipSpace(aPosition);
            }
            #fragment
            flat in vec4 tint;
            void main() { pixel = vec4(tint.rgb, 1); }
            """);
        var material = new Material(shader);
        material.SetVector("_Tint", new Vector4(0, 0, 1, 1));
        var mesh = RenderedGame.MakeSquare(0.2f);
        ReadOnlySpan<Matrix4x4> matrices = [Matrix4x4.CreateTranslation(-0.5f, 0, 0), Matrix4x4.CreateTranslation(0.5f, 0, 0)];
        var block = new PropertyBlock();
        block.SetFloats(Shader.PropertyId("_Bright"), [1, 0.5f]);

        game.Engine.Graphics.DrawInstanced(mesh, material, matrices, block);
        var image = game.Draw();
        image.Shows(16, Center, new(0, 0, 255));
        image.Shows(48, Center, new(0, 0, 127));
        image.Shows(Center, Center, new(0, 0, 0));

        block.SetVectors(Shader.PropertyId("_Tint"), [new(1, 0, 0, 1), new(0, 1, 0, 1)]);
        game.Engine.Graphics.DrawInstanced(mesh, material, matrices, block);
        image = game.Draw();
        image.Shows(16, Center, new(255, 0, 0));
        image.Shows(48, Center, new(0, 127, 0));

        game.Camera.CullingMask = ~1;
        game.Engine.Graphics.DrawInstanced(mesh, material, matrices, block);
        game.Draw().Shows(16, Center, new(0, 0, 0));
        game.Camera.CullingMask = -1;

        // DrawInstanced only applies to a single frame.
        game.Draw().Shows(16, Center, new(0, 0, 0));
        Assert.Empty(game.Messages);
    }

    [Theory]
    [InlineData(1.4f, 1, 9)]
    [InlineData(4, 8, 9)]
    [InlineData(1.4f, 1, float.NaN)]
    public void Instances_AreRendered_WhenAnyIsVisible(float x, float size, float otherX)
    {
        using var game = new RenderedGame();
        var matrix = Matrix4x4.CreateScale(size) * Matrix4x4.CreateTranslation(x, 0, 0);
        game.Engine.Graphics.DrawInstanced(RenderedGame.MakeSquare(0.5f), new Material(Shader.Find("Unlit")),
            [Matrix4x4.CreateTranslation(otherX, 0, 0), matrix]);
        game.Draw().Shows(RenderedGame.Size - 2, Center, new(255, 255, 255));
    }

    [Fact]
    public void SkinnedMesh_FollowsItsBones_WithAnyShader()
    {
        using var game = new RenderedGame();
        var mesh = RenderedGame.MakeSquare(0.5f);

        // The left edge is weighted to the second bone, which moves it to the center.
        mesh.SetBones([.. Enumerable.Repeat(new Vector4(0, 1, 0, 0), 4)], [new(0, 1, 0, 0), new(0, 1, 0, 0), new(1, 0, 0, 0), new(1, 0, 0, 0)]);
        var renderer = new SceneObject("skinned").AddComponent<TwoBoneRenderer>();
        renderer.Mesh = mesh;
        renderer.SharedMaterial = new Material(Shader.Find("Unlit"));

        var image = game.Draw();

        image.Shows(20, Center, new(0, 0, 0));
        image.Shows(40, Center, new(255, 255, 255));
        Assert.Empty(game.Messages);
    }

    [Fact]
    public void ShaderArray_UsesValuesOfPropertyBlock_ThenMaterial_ThenZeros()
    {
        using var game = new RenderedGame();
        var square = game.AddSquare(Color.White);
        square.SharedMaterial = new Material(new Shader("array", """
            #float _Parts[3]
            #fragment
            void main() { pixel = vec4(_Parts[0], _Parts[1], _Parts[2], 1); }
            """));
        square.SharedMaterial.Properties.SetFloats(Shader.PropertyId("_Parts"), [0, 1, 1]);
        game.Draw().Shows(Center, Center, new(0, 255, 255));

        var block = new PropertyBlock();
        block.SetFloats(Shader.PropertyId("_Parts"), [1]);
        square.PropertyBlock = block;

        game.Draw().Shows(Center, Center, new(255, 0, 0));
        Assert.Empty(game.Messages);
    }

    [Fact]
    public void MaterialWithoutShader_IsMagenta_AndLoggedOnce()
    {
        using var game = new RenderedGame();
        game.AddSquare(Color.White).SharedMaterial = new Material((Shader?)null) { Name = "lost" };

        game.Draw();
        game.Draw().Shows(Center, Center, new(255, 0, 255));

        Assert.Equal("Material lost has no usable shader.", Assert.Single(game.Messages));
    }

    [Fact]
    public void InvalidShader_IsMagenta_AndNamesLine()
    {
        using var game = new RenderedGame();
        game.AddSquare(Color.White).SharedMaterial = new Material(new Shader("wrong", "#fragment\nvoid main()\n{\n    pixel = nothing;\n}"));

        game.Draw().Shows(Center, Center, new(255, 0, 255));

        Assert.StartsWith("Shader wrong, line 4: ", Assert.Single(game.Messages));
    }

    [Fact]
    public void ResizedWindow_IsFilledImmediately()
    {
        using var game = new RenderedGame();
        game.AddSquare(s_red, halfSize: 5);
        game.Draw();

        game.Window.Resize(100, 40, fullScreen: false);
        var image = game.Draw();

        Assert.Equal((100, 40), (image.Width, image.Height));
        image.Shows(0, 0, new(255, 0, 0));
        image.Shows(99, 39, new(255, 0, 0));
    }

    private sealed class TwoBoneRenderer : Renderer
    {
        private readonly Matrix4x4[] _bones = [Matrix4x4.Identity, Matrix4x4.CreateTranslation(0.5f, 0, 0)];

        public Mesh? Mesh { get; set; }

        public override Bounds WorldBounds => Mesh!.Bounds;

        internal override void CollectDraws(Camera camera, DrawQueue queue) =>
            queue.Add(this, Mesh!, 0, Mesh!.Triangles.Length, SharedMaterial, Matrix4x4.Identity).BoneMatrices = _bones;
    }
}
