using System.Runtime.InteropServices;

namespace GameEngine.CharaSLG;

/// <summary>The values of all figures of a crowd, a list for each of the shader's properties.</summary>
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

    public void Set(int order, in FigureValues values)
    {
        _texIndex[order] = values.TexIndex;
        _startIndex[order] = values.StartIndex;
        _frame[order] = values.Frame;
        _fps[order] = values.Fps;
        _initTime[order] = values.InitTime;
        _isLoop[order] = values.IsLoop;
        _speed[order] = values.Speed;
        _alpha[order] = values.Alpha;
        _noDnFlag[order] = values.NoDNFlag;
        _startVec[order] = values.StartVec;
        _stepVec[order] = values.StepVec;
        _isChanged = true;
    }

    /// <summary>Hands over what has changed since the last picture.</summary>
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
