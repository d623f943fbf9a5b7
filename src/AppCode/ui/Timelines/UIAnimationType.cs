/// <summary>What an action of a screen's timeline changes.</summary>
[LuaVisible]
public enum UIAnimationType
{
    Position = 0,
    Scale = 1,

    /// <summary>Shows or hides the object.</summary>
    Active = 2,
    Alpha = 3,
    CanvasAlpha = 4,

    /// <summary>Lets the scripts play an effect.</summary>
    UIEffect = 5,
    Rotation = 6,

    /// <summary>Calls a function of the scripts.</summary>
    CustomFunction = 7,
    Size = 8,
    FillAmount = 9,

    /// <summary>Moves a picture within its frame.</summary>
    UV = 10,
}
