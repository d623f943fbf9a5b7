namespace GameEngine.SceneNS;

/// <summary>The state of a fog: which thread uses its buffers, and which texture is updated next.</summary>
public enum FOW_State
{
    /// <summary>The main thread blends between the textures. Nothing is pending.</summary>
    Blending = 0,

    /// <summary>The worker calculates the buffers.</summary>
    NeedUpdate = 1,
    UpdateTexture0 = 2,
    UpdateTexture1 = 3,
}
