using System.Runtime.InteropServices;

namespace GameEngine.CharaSLG;

/// <summary>The shader properties of all instances of a model, with a list for each property.</summary>
internal sealed class InstanceProperties
{
    private readonly List<float> _textureIndices = [];
    private readonly List<float> _startFrames = [];
    private readonly List<float> _frameCounts = [];
    private readonly List<float> _fps = [];
    private readonly List<float> _clipStartTimes = [];
    private readonly List<float> _loopFlags = [];
    private readonly List<float> _speeds = [];
    private readonly List<float> _alphas = [];
    private readonly List<float> _ignoreDayNightFlags = [];
    private readonly List<Vector4> _bakedPositionOffsets = [];
    private readonly List<Vector4> _bakedPositionScales = [];
    private bool _haveValuesChanged;

    public PropertyBlock Block { get; } = new();

    public void SetInstanceCount(int count)
    {
        foreach (var list in (ReadOnlySpan<List<float>>)
            [_textureIndices, _startFrames, _frameCounts, _fps, _clipStartTimes, _loopFlags, _speeds, _alphas, _ignoreDayNightFlags])
            CollectionsMarshal.SetCount(list, count);
        CollectionsMarshal.SetCount(_bakedPositionOffsets, count);
        CollectionsMarshal.SetCount(_bakedPositionScales, count);
    }

    public void SetInstance(int index, in UnitShaderData values)
    {
        _textureIndices[index] = values.TextureIndex;
        _startFrames[index] = values.StartFrame;
        _frameCounts[index] = values.FrameCount;
        _fps[index] = values.Fps;
        _clipStartTimes[index] = values.ClipStartTime;
        _loopFlags[index] = values.IsLoop;
        _speeds[index] = values.Speed;
        _alphas[index] = values.Alpha;
        _ignoreDayNightFlags[index] = values.IgnoresDayNight;
        _bakedPositionOffsets[index] = values.BakedPositionOffset;
        _bakedPositionScales[index] = values.BakedPositionScale;
        _haveValuesChanged = true;
    }

    /// <summary>Updates <see cref="Block"/> if any value has changed.</summary>
    public void UpdateBlock()
    {
        if (!_haveValuesChanged)
            return;

        _haveValuesChanged = false;
        UpdateBlock(UnitShaderData.TextureIndexId, _textureIndices);
        UpdateBlock(UnitShaderData.StartFrameId, _startFrames);
        UpdateBlock(UnitShaderData.FrameCountId, _frameCounts);
        UpdateBlock(UnitShaderData.FpsId, _fps);
        UpdateBlock(UnitShaderData.ClipStartTimeId, _clipStartTimes);
        UpdateBlock(UnitShaderData.IsLoopId, _loopFlags);
        UpdateBlock(UnitShaderData.SpeedId, _speeds);
        UpdateBlock(UnitShaderData.AlphaId, _alphas);
        UpdateBlock(UnitShaderData.IgnoresDayNightId, _ignoreDayNightFlags);
        Block.SetVectors(UnitShaderData.BakedPositionOffsetId, CollectionsMarshal.AsSpan(_bakedPositionOffsets));
        Block.SetVectors(UnitShaderData.BakedPositionScaleId, CollectionsMarshal.AsSpan(_bakedPositionScales));
    }

    private void UpdateBlock(int propertyId, List<float> values) => Block.SetFloats(propertyId, CollectionsMarshal.AsSpan(values));
}
