/// <summary>Behavior of content that is moved past its end.</summary>
[LuaVisible]
public enum MovementType
{
    Unrestricted,

    /// <summary>The content follows with resistance and springs back.</summary>
    Elastic,
    Clamped,
}
