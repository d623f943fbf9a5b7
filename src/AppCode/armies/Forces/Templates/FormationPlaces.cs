namespace GameEngine.GameData;

internal static class FormationPlaces
{
    public static bool ContainsGroupOutside(this Span<ForcePosData> places, int groups)
    {
        foreach (var place in places)
        {
            if (place.group < 0 || place.group >= groups)
                return true;
        }

        return false;
    }
}
