namespace GameEngine.CharaSLG;

/// <summary>What a builder does next; nothing while he walks or works.</summary>
internal enum RoundStep
{
    Leave,
    Arrive,
    Busy,
}
