/// <summary>What happens to content that is moved past its end.</summary>
[LuaVisible]
public enum MovementType
{
    Unrestricted,

    /// <summary>It follows stiffly and springs back.</summary>
    Elastic,
    Clamped,
}
