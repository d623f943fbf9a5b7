namespace GameEngine.CharaSLG;

/// <summary>The shader properties of a unit.</summary>
internal struct UnitShaderData
{
    public static readonly int TexIndexId = Shader.PropertyId("_TexIndex");
    public static readonly int StartIndexId = Shader.PropertyId("_StartIndex");
    public static readonly int FrameCountId = Shader.PropertyId("_Frame");
    public static readonly int FpsId = Shader.PropertyId("_FPS");
    public static readonly int InitTimeId = Shader.PropertyId("_InitTime");
    public static readonly int IsLoopId = Shader.PropertyId("_IsLoop");
    public static readonly int SpeedId = Shader.PropertyId("_Speed");
    public static readonly int AlphaId = Shader.PropertyId("_Alpha");
    public static readonly int NoDnFlagId = Shader.PropertyId("_NoDNFlag");
    public static readonly int StartVecId = Shader.PropertyId("_StartVec");
    public static readonly int StepVecId = Shader.PropertyId("_StepVec");

    public float TexIndex;
    public float StartIndex;
    public float FrameCount;
    public float Fps;

    /// <summary>The start of the clip, in seconds since the scene was loaded.</summary>
    public float InitTime;

    public float IsLoop;
    public float Speed;
    public float Alpha;

    /// <summary>1 if day and night don't affect the unit's color.</summary>
    public float NoDNFlag;

    public Vector4 StartVec;
    public Vector4 StepVec;

    /// <summary>Sets a clip together with its start time. Changing only the time would restart the previous clip.</summary>
    public void SetClip(SLGAniData clip, float initTime)
    {
        InitTime = initTime;
        StartIndex = clip.start_index;
        FrameCount = clip.frame;
        Fps = clip.fps;
        IsLoop = clip.is_loop ? 1 : 0;
        StartVec = new Vector4(clip.startVec, 0);
        StepVec = new Vector4(clip.stepVec, 0);
    }

    public readonly void WriteTo(PropertyBlock block)
    {
        block.SetFloat(TexIndexId, TexIndex);
        block.SetFloat(StartIndexId, StartIndex);
        block.SetFloat(FrameCountId, FrameCount);
        block.SetFloat(FpsId, Fps);
        block.SetFloat(InitTimeId, InitTime);
        block.SetFloat(IsLoopId, IsLoop);
        block.SetFloat(SpeedId, Speed);
        block.SetFloat(AlphaId, Alpha);
        block.SetFloat(NoDnFlagId, NoDNFlag);
        block.SetVector(StartVecId, StartVec);
        block.SetVector(StepVecId, StepVec);
    }
}
