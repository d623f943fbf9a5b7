using GameEngine.GameData;

namespace GameEngine.CharaSLG;

// The places of the formation by their groups, which act together.
public abstract partial class CrowdForce
{
    private protected readonly List<List<ForcePosData>> _placesByGroup = [];

    /// <summary>Groups the present formation, in an order that chance changes a little.</summary>
    private protected virtual void Group(bool sortsFigures)
    {
        TakePlaces();
        StartGroups(_template!.max_group[(int)_formation]);
        for (var i = 0; i < _allUnits.Count; i++)
        {
            var place = Places[i];
            place.id = i;
            place.sort = place.dist + Random.Range(30, 300);
            if (sortsFigures)
                _allUnits[i].sort = place.sort;
            if (place.group < _placesByGroup.Count)
                _placesByGroup[place.group].Add(place);
        }

        foreach (var group in _placesByGroup)
            group.Sort(static (a, b) => a.sort.CompareTo(b.sort));
        if (sortsFigures)
            _allUnits.Sort(static (a, b) => a.sort.CompareTo(b.sort));
    }

    /// <summary>Forgets what the groups were about to do.</summary>
    private protected void StartGroups(int groups)
    {
        _placesByGroup.Clear();
        for (var i = 0; i < groups; i++)
            _placesByGroup.Add([]);
        _orders = new GroupActInfo[groups];
    }
}
