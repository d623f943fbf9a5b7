namespace Platform;

public sealed partial class RenderSystem
{
    private static readonly int s_mainTexture = Shader.PropertyId("_MainTex");

    private readonly Material _copyMaterial = new(Shader.Find("Copy"));
    private readonly PropertyBlock _copyBlock = new();
    private readonly Mesh _fullQuad = MakeFullQuad();

    /// <summary>Fills a render texture with another texture, optionally drawn with a material.</summary>
    /// <param name="source">Sets the material's "_MainTex". Null keeps the material's own texture.</param>
    /// <param name="target">May be the source itself. Null is the active render texture, or the window if there is none.</param>
    /// <param name="pass">Index of the material's pass. -1 draws all passes.</param>
    public void Copy(Texture? source, RenderTexture? target, Material? material = null, int pass = -1)
    {
        var into = target != null ? target : RenderTexture.Active != null ? RenderTexture.Active : Screen;
        if (source == into)
        {
            // A GPU can't sample a texture while it draws into it.
            var copy = Pool.Take(into.Width, into.Height, 1);
            Copy(source, copy);
            Copy(copy, into, material, pass);
            Pool.Add(copy);
            return;
        }

        Device.SetTarget(into, isFlat: true);
        SetFlatView(1, 1, into);
        _copyBlock.Clear();
        if (source != null)
            _copyBlock.SetTexture(s_mainTexture, source);

        var usedMaterial = material == null ? _copyMaterial : material;
        var passes = usedMaterial.DrawnShader.Passes;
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
                    Material = usedMaterial.Properties,
                    World = Matrix4x4.Identity,
                    IsFlat = true,
                });
            }
        }
    }

    /// <summary>Sets a 2D view in which a rectangle from (0, 0) to the given size fills the target.</summary>
    internal void SetFlatView(float width, float height, RenderTexture target)
    {
        // Large enough that UI elements which are rotated in 3D aren't clipped.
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
