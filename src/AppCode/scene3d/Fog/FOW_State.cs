namespace GameEngine.SceneNS;

/// <summary>Who owns a fog's buffers, and what is to be shown next.</summary>
public enum FOW_State
{
    /// <summary>The picture fades; nothing is pending.</summary>
    Blending = 0,

    /// <summary>The buffers are being computed.</summary>
    NeedUpdate = 1,
    UpdateTexture0 = 2,
    UpdateTexture1 = 3,
}
