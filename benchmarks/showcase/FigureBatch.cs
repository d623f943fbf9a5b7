/*
 * Collects the data of many figures and draws them with two instanced calls per frame, one for the
 * shadows and one for the bodies. Create loads both meshes and the clip table, so a batch must
 * come from there before it steps. Add appends one entry to each list, and Step passes the lists
 * on as arrays, where the same index stands for the same figure.
 */
using TestTools;

namespace Bench.Showcase;

/// <summary>Instanced figures of one model with their shadows. The GPU animates them.</summary>
internal sealed class FigureBatch : Component, IStep
{
    /// <summary>
    /// The order must match the values that Add writes, since both are joined by index.
    /// </summary>
    private static readonly string[] s_floatNames = ["_TexIndex", "_StartIndex", "_Frame", "_InitTime", "_IsLoop", "_Speed"];

    private readonly List<Matrix4x4> _transforms = [];
    private readonly List<float>[] _values = [.. s_floatNames.Select(static _ => new List<float>())];
    private readonly List<Vector4> _starts = [];
    private readonly List<Vector4> _steps = [];
    private readonly PropertyBlock _block = new();
    private MeshRenderer _body = null!;
    private MeshRenderer _shadow = null!;

    public Dictionary<string, ClipRow> Clips { get; private set; } = [];

    public static FigureBatch Create(int model)
    {
        var batch = new SceneObject("batch").AddComponent<FigureBatch>();
        batch._body = Showcase.Load<SceneObject>($"Model/Normal/{model}/{model}:{model}").GetComponent<MeshRenderer>()!;
        batch._shadow = Showcase.Load<SceneObject>("Model/Shadow/Yingzi_01:Yingzi_01").GetComponent<MeshRenderer>()!;
        batch.Clips = ClipRow.Read(Showcase.Load<TextAsset>("Data/SLGAni/SLGAniParamData:SLGAniParamData").Bytes, model);
        return batch;
    }

    /// <param name="time">The time in the clip, from 0 to 1.</param>
    /// <param name="speed">0 freezes the figure.</param>
    public void Add(Vector3 position, float rotation, string clip, float time, int army, float scale = 1, float speed = 1)
    {
        var row = Clips[clip];
        var frame = (int)(time * row.Frames);
        _transforms.Add(Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(Quaternion.AroundY(rotation)) * Matrix4x4.CreateTranslation(position));
        // A moving figure gets a negative start time, as if its clip had begun earlier: at time
        // 0.5, a clip with 30 frames at 15 frames per second starts at -1. A frozen figure instead
        // gets a clip of a single frame, the chosen one, without loop or speed.
        float[] values = speed > 0
            ? [army, row.FirstFrame, row.Frames, -frame / (float)row.FramesPerSecond, row.Loops ? 1 : 0, speed]
            : [army, row.FirstFrame + frame, 1, 0, 0, 0];
        for (var i = 0; i < values.Length; i++)
            _values[i].Add(values[i]);
        _starts.Add(new Vector4(row.Start, 0));
        _steps.Add(new Vector4(row.Step, 0));
    }

    public void Step(in FrameTime time)
    {
        for (var i = 0; i < s_floatNames.Length; i++)
            _block.SetFloats(Shader.PropertyId(s_floatNames[i]), _values[i].ToArray());
        _block.SetVectors(Shader.PropertyId("_StartVec"), _starts.ToArray());
        _block.SetVectors(Shader.PropertyId("_StepVec"), _steps.ToArray());
        // The shadows share the transforms of the bodies but get no property block, since they are
        // not animated.
        Engine.Current.Graphics.DrawInstanced(_shadow.Mesh!, _shadow.SharedMaterial, _transforms.ToArray());
        Engine.Current.Graphics.DrawInstanced(_body.Mesh!, _body.SharedMaterial, _transforms.ToArray(), _block);
    }
}
