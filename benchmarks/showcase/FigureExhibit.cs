namespace Bench.Showcase;

/// <summary>A soldier who walks on his bones, and behind him 1,000 whom the card moves.</summary>
internal sealed class FigureExhibit : Component, IStep
{
    private const int Columns = 40;
    private const string Soldier = "Model/Normal/10001/10001";
    private const string Shadow = "Model/Shadow/Yingzi_01:Yingzi_01";

    private readonly Matrix4x4[] _places = new Matrix4x4[RenderSystem.MostInstances];
    private readonly PropertyBlock _values = new();
    private Mesh? _mesh;
    private Material? _material;
    private MeshRenderer? _shadow;

    public static void Build()
    {
        new SceneObject("crowd").AddComponent<FigureExhibit>();
        var walker = Showcase.Load<Model>(Soldier + ":10001_bones");
        var root = new SceneObject("walker", new Transform(), isTemplate: true);
        walker.Build(root.Transform);
        var soldier = root.Instantiate();
        soldier.Transform.Position = new Vector3(-2, 0, -5);
        soldier.Transform.EulerAngles = new Vector3(0, 200, 0);
        Showcase.Load<SceneObject>(Shadow).Instantiate(parent: soldier.Transform);
        var animator = soldier.AddComponent<Animator>();
        animator.Controller = new AnimatorController(
            [.. walker.Clips.Where(static clip => clip.Name == "walk")], [new ControllerState("walk", 0, -1, -1, -1, 0, 0)], [], []);
    }

    public void Step(in FrameTime time)
    {
        Engine.Current.Graphics.DrawInstanced(_shadow!.Mesh!, _shadow.SharedMaterial, _places);
        Engine.Current.Graphics.DrawInstanced(_mesh!, _material, _places, _values);
    }

    protected internal override void OnCreated()
    {
        var body = Showcase.Load<SceneObject>(Soldier + ":10001").GetComponent<MeshRenderer>()!;
        (_mesh, _material) = (body.Mesh, body.SharedMaterial);
        _shadow = Showcase.Load<SceneObject>(Shadow).GetComponent<MeshRenderer>();

        var clips = TestTools.ClipRow.Read(Showcase.Load<TextAsset>("Data/SLGAni/SLGAniParamData:SLGAniParamData").Bytes);
        string[] names = ["walk", "stand", "run", "attack2", "skill3"];
        var rows = Enumerable.Range(0, _places.Length).Select(i => clips[names[i / 200]]).ToArray();
        SetFloats("_TexIndex", i => i / 4 % 4);
        SetFloats("_StartIndex", i => rows[i].FirstFrame);
        SetFloats("_Frame", i => rows[i].Frames);
        SetFloats("_InitTime", i => -i * 0.37f);
        _values.SetVectors(Shader.PropertyId("_StartVec"), [.. rows.Select(static row => new Vector4(row.Start, 0))]);
        _values.SetVectors(Shader.PropertyId("_StepVec"), [.. rows.Select(static row => new Vector4(row.Step, 0))]);
        for (var i = 0; i < _places.Length; i++)
            _places[i] = Matrix4x4.CreateRotationY(MathF.PI) * Matrix4x4.CreateTranslation((i % Columns - (Columns - 1) / 2f) * 1.1f, 0, i / Columns * 1.5f);
    }

    private void SetFloats(string name, Func<int, float> value) =>
        _values.SetFloats(Shader.PropertyId(name), [.. Enumerable.Range(0, _places.Length).Select(value)]);
}
