/// <summary>The type of an action in a UI timeline.</summary>
[LuaVisible]
public enum UIAnimationType
{
    Position = 0,
    Scale = 1,

    /// <summary>Shows or hides the object.</summary>
    Active = 2,
    Alpha = 3,
    CanvasAlpha = 4,

    /// <summary>Calls the scripts to play an effect.</summary>
    UIEffect = 5,
    Rotation = 6,

    /// <summary>Calls a script function.</summary>
    CustomFunction = 7,
    Size = 8,
    FillAmount = 9,

    /// <summary>Moves the texture of a raw image within its rectangle.</summary>
    UV = 10,
}
