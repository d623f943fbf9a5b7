using System.Runtime.InteropServices;

namespace GameEngine.CharaSLG;

/// <summary>The shader properties of all instances of a model, with a list for each property.</summary>
internal sealed class FigureLists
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

    public void Set(int index, in FigureValues values)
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
        Apply(FigureValues.TexIndexId, _texIndex);
        Apply(FigureValues.StartIndexId, _startIndex);
        Apply(FigureValues.FrameId, _frame);
        Apply(FigureValues.FpsId, _fps);
        Apply(FigureValues.InitTimeId, _initTime);
        Apply(FigureValues.IsLoopId, _isLoop);
        Apply(FigureValues.SpeedId, _speed);
        Apply(FigureValues.AlphaId, _alpha);
        Apply(FigureValues.NoDnFlagId, _noDnFlag);
        Block.SetVectors(FigureValues.StartVecId, CollectionsMarshal.AsSpan(_startVec));
        Block.SetVectors(FigureValues.StepVecId, CollectionsMarshal.AsSpan(_stepVec));
    }

    private void Apply(int property, List<float> values) => Block.SetFloats(property, CollectionsMarshal.AsSpan(values));
}
