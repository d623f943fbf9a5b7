using System.Runtime.InteropServices;

namespace GameEngine.CharaSLG;

/// <summary>The shader properties of all instances of a model, with a list for each property.</summary>
internal sealed class InstanceProperties
{
    private readonly List<float> _texIndices = [];
    private readonly List<float> _startIndices = [];
    private readonly List<float> _frameCounts = [];
    private readonly List<float> _fps = [];
    private readonly List<float> _initTimes = [];
    private readonly List<float> _loopFlags = [];
    private readonly List<float> _speeds = [];
    private readonly List<float> _alphas = [];
    private readonly List<float> _noDnFlags = [];
    private readonly List<Vector4> _startVecs = [];
    private readonly List<Vector4> _stepVecs = [];
    private bool _isChanged;

    public PropertyBlock Block { get; } = new();

    public void SetCount(int count)
    {
        foreach (var list in (ReadOnlySpan<List<float>>)
            [_texIndices, _startIndices, _frameCounts, _fps, _initTimes, _loopFlags, _speeds, _alphas, _noDnFlags])
            CollectionsMarshal.SetCount(list, count);
        CollectionsMarshal.SetCount(_startVecs, count);
        CollectionsMarshal.SetCount(_stepVecs, count);
    }

    public void SetInstance(int index, in UnitShaderData values)
    {
        _texIndices[index] = values.TexIndex;
        _startIndices[index] = values.StartIndex;
        _frameCounts[index] = values.FrameCount;
        _fps[index] = values.Fps;
        _initTimes[index] = values.InitTime;
        _loopFlags[index] = values.IsLoop;
        _speeds[index] = values.Speed;
        _alphas[index] = values.Alpha;
        _noDnFlags[index] = values.NoDNFlag;
        _startVecs[index] = values.StartVec;
        _stepVecs[index] = values.StepVec;
        _isChanged = true;
    }

    /// <summary>Updates <see cref="Block"/> if any value has changed.</summary>
    public void Apply()
    {
        if (!_isChanged)
            return;

        _isChanged = false;
        Apply(UnitShaderData.TexIndexId, _texIndices);
        Apply(UnitShaderData.StartIndexId, _startIndices);
        Apply(UnitShaderData.FrameCountId, _frameCounts);
        Apply(UnitShaderData.FpsId, _fps);
        Apply(UnitShaderData.InitTimeId, _initTimes);
        Apply(UnitShaderData.IsLoopId, _loopFlags);
        Apply(UnitShaderData.SpeedId, _speeds);
        Apply(UnitShaderData.AlphaId, _alphas);
        Apply(UnitShaderData.NoDnFlagId, _noDnFlags);
        Block.SetVectors(UnitShaderData.StartVecId, CollectionsMarshal.AsSpan(_startVecs));
        Block.SetVectors(UnitShaderData.StepVecId, CollectionsMarshal.AsSpan(_stepVecs));
    }

    private void Apply(int property, List<float> values) => Block.SetFloats(property, CollectionsMarshal.AsSpan(values));
}
