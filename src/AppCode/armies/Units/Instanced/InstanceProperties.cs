using System.Runtime.InteropServices;

namespace GameEngine.CharaSLG;

/// <summary>The shader properties of all instances of a model, with a list for each property.</summary>
internal sealed class InstanceProperties
{
    private readonly List<float> _texIndex = [];
    private readonly List<float> _startIndex = [];
    private readonly List<float> _frame = [];
    private readonly List<float> _fps = [];
    private readonly List<float> _initTime = [];
    private readonly List<float> _isLoop = [];
    private readonly List<float> _speed = [];
    private readonly List<float> _alpha = [];
    private readonly List<float> _noDnFlag = [];
    private readonly List<Vector4> _startVec = [];
    private readonly List<Vector4> _stepVec = [];
    private bool _isChanged;

    public PropertyBlock Block { get; } = new();

    public void SetCount(int count)
    {
        foreach (var list in (ReadOnlySpan<List<float>>)[_texIndex, _startIndex, _frame, _fps, _initTime, _isLoop, _speed, _alpha, _noDnFlag])
            CollectionsMarshal.SetCount(list, count);
        CollectionsMarshal.SetCount(_startVec, count);
        CollectionsMarshal.SetCount(_stepVec, count);
    }

    public void Set(int index, in UnitShaderData values)
    {
        _texIndex[index] = values.TexIndex;
        _startIndex[index] = values.StartIndex;
        _frame[index] = values.Frame;
        _fps[index] = values.Fps;
        _initTime[index] = values.InitTime;
        _isLoop[index] = values.IsLoop;
        _speed[index] = values.Speed;
        _alpha[index] = values.Alpha;
        _noDnFlag[index] = values.NoDNFlag;
        _startVec[index] = values.StartVec;
        _stepVec[index] = values.StepVec;
        _isChanged = true;
    }

    /// <summary>Updates <see cref="Block"/> if any value has changed.</summary>
    public void Apply()
    {
        if (!_isChanged)
            return;

        _isChanged = false;
        Apply(UnitShaderData.TexIndexId, _texIndex);
        Apply(UnitShaderData.StartIndexId, _startIndex);
        Apply(UnitShaderData.FrameId, _frame);
        Apply(UnitShaderData.FpsId, _fps);
        Apply(UnitShaderData.InitTimeId, _initTime);
        Apply(UnitShaderData.IsLoopId, _isLoop);
        Apply(UnitShaderData.SpeedId, _speed);
        Apply(UnitShaderData.AlphaId, _alpha);
        Apply(UnitShaderData.NoDnFlagId, _noDnFlag);
        Block.SetVectors(UnitShaderData.StartVecId, CollectionsMarshal.AsSpan(_startVec));
        Block.SetVectors(UnitShaderData.StepVecId, CollectionsMarshal.AsSpan(_stepVec));
    }

    private void Apply(int property, List<float> values) => Block.SetFloats(property, CollectionsMarshal.AsSpan(values));
}
