namespace Platform;

public sealed partial class RenderSystem
{
    private static readonly int s_mainTexture = Shader.PropertyId("_MainTex");

    private readonly Material _copyMaterial = new(Shader.Find("Copy"));
    private readonly PropertyBlock _copyBlock = new();
    private readonly Mesh _fullQuad = MakeFullQuad();

    /// <summary>Covers a whole render texture with another texture, or with what a material makes of it.</summary>
    /// <param name="source">The material's "_MainTex"; none leaves it as it is.</param>
    /// <param name="target">May be the source; none is the active render texture, or the window.</param>
    /// <param name="pass">The number of the material's pass; -1 draws all.</param>
    public void Copy(Texture? source, RenderTexture? target, Material? material = null, int pass = -1)
    {
        var into = target != null ? target : RenderTexture.Active != null ? RenderTexture.Active : Screen;
        if (source == into)
        {
            // No card can read what it is drawing.
            var between = Pool.Take(into.Width, into.Height, 1);
            Copy(source, between);
            Copy(between, into, material, pass);
            Pool.Add(between);
            return;
        }

        Device.SetTarget(into, isFlat: true);
        SetFlatView(1, 1, into);
        _copyBlock.Clear();
        if (source != null)
            _copyBlock.SetTexture(s_mainTexture, source);

        var drawn = material == null ? _copyMaterial : material;
        var passes = drawn.DrawnShader.Passes;
        for (var i = 0; i < passes.Length; i++)
        {
            if (pass < 0 || pass == i)
            {
                Device.Draw(new DrawCall
                {
                    Mesh = _fullQuad,
                    IndexCount = _fullQuad.Triangles.Length,
                    Pass = passes[i],
                    Block = _copyBlock,
                    Material = drawn.Properties,
                    World = Matrix4x4.Identity,
                    IsFlat = true,
                });
            }
        }
    }

    /// <summary>Lets a rectangle from (0, 0) fill the target.</summary>
    internal void SetFlatView(float width, float height, RenderTexture target)
    {
        // Things that turn or lean keep their depth between the planes.
        const float depth = 100_000;
        var view = new ViewValues
        {
            View = Matrix4x4.Identity,
            ViewProjection = new Matrix4x4(
                2 / width, 0, 0, 0,
                0, 2 / height, 0, 0,
                0, 0, 1 / depth, 0,
                -1, -1, 0, 1),
        };
        Fill(ref view, target);
        Device.SetView(view);
    }

    private static Mesh MakeFullQuad()
    {
        var mesh = new Mesh { Name = "whole picture" };
        mesh.SetVertices([Vector3.Zero, Vector3.UnitY, new Vector3(1, 1, 0), Vector3.UnitX]);
        mesh.SetUvs(0, [Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX]);
        mesh.SetTriangles([0, 1, 2, 0, 2, 3]);
        return mesh;
    }
}
