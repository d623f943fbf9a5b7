namespace GameEngine.GameData;

internal static class FormationSlotExtensions
{
    public static bool HasGroupOutOfRange(this Span<ForcePosData> slots, int groups)
    {
        foreach (var slot in slots)
        {
            if (slot.group < 0 || slot.group >= groups)
                return true;
        }

        return false;
    }
}
