namespace GameEngine.CharaSLG;

/// <summary>The shader properties of a unit.</summary>
internal struct UnitShaderData
{
    public static readonly int TextureIndexId = Shader.PropertyId("_TexIndex");
    public static readonly int StartFrameId = Shader.PropertyId("_StartIndex");
    public static readonly int FrameCountId = Shader.PropertyId("_Frame");
    public static readonly int FpsId = Shader.PropertyId("_FPS");
    public static readonly int ClipStartTimeId = Shader.PropertyId("_InitTime");
    public static readonly int IsLoopId = Shader.PropertyId("_IsLoop");
    public static readonly int SpeedId = Shader.PropertyId("_Speed");
    public static readonly int AlphaId = Shader.PropertyId("_Alpha");
    public static readonly int IgnoresDayNightId = Shader.PropertyId("_NoDNFlag");
    public static readonly int BakedPositionOffsetId = Shader.PropertyId("_StartVec");
    public static readonly int BakedPositionScaleId = Shader.PropertyId("_StepVec");

    public float TextureIndex;
    public float StartFrame;
    public float FrameCount;
    public float Fps;

    /// <summary>The start of the clip, in seconds since the scene was loaded.</summary>
    public float ClipStartTime;

    public float IsLoop;
    public float Speed;
    public float Alpha;

    /// <summary>1 if the unit darkens less than the land at night.</summary>
    public float IgnoresDayNight;

    public Vector4 BakedPositionOffset;
    public Vector4 BakedPositionScale;

    /// <summary>Sets a clip together with its start time. Changing only the time would restart the previous clip.</summary>
    public void SetClip(SLGAniData clip, float startTime)
    {
        ClipStartTime = startTime;
        StartFrame = clip.start_index;
        FrameCount = clip.frame;
        Fps = clip.fps;
        IsLoop = clip.is_loop ? 1 : 0;
        BakedPositionOffset = new Vector4(clip.startVec, 0);
        BakedPositionScale = new Vector4(clip.stepVec, 0);
    }

    public readonly void WriteTo(PropertyBlock block)
    {
        block.SetFloat(TextureIndexId, TextureIndex);
        block.SetFloat(StartFrameId, StartFrame);
        block.SetFloat(FrameCountId, FrameCount);
        block.SetFloat(FpsId, Fps);
        block.SetFloat(ClipStartTimeId, ClipStartTime);
        block.SetFloat(IsLoopId, IsLoop);
        block.SetFloat(SpeedId, Speed);
        block.SetFloat(AlphaId, Alpha);
        block.SetFloat(IgnoresDayNightId, IgnoresDayNight);
        block.SetVector(BakedPositionOffsetId, BakedPositionOffset);
        block.SetVector(BakedPositionScaleId, BakedPositionScale);
    }
}
