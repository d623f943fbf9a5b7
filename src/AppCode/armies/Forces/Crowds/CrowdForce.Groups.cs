using GameEngine.GameData;

namespace GameEngine.CharaSLG;

/// <summary>The places of the formation by their groups, which act together.</summary>
public abstract partial class CrowdForce
{
    private protected readonly List<List<ForcePosData>> _group_pos_list = [];

    /// <summary>Groups the present formation, in an order that chance changes a little.</summary>
    private protected virtual void Group(bool sortsFigures)
    {
        TakePlaces();
        StartGroups(_force_data!.max_group[(int)_form_type]);
        for (var i = 0; i < _unit_info_list.Count; i++)
        {
            var place = Places[i];
            place.id = i;
            place.sort = place.dist + Random.Range(30, 300);
            if (sortsFigures)
                _unit_info_list[i].sort = place.sort;
            if (place.group < _group_pos_list.Count)
                _group_pos_list[place.group].Add(place);
        }

        foreach (var group in _group_pos_list)
            group.Sort(static (a, b) => a.sort.CompareTo(b.sort));
        if (sortsFigures)
            _unit_info_list.Sort(static (a, b) => a.sort.CompareTo(b.sort));
    }

    /// <summary>Forgets what the groups were about to do.</summary>
    private protected void StartGroups(int groups)
    {
        _group_pos_list.Clear();
        for (var i = 0; i < groups; i++)
            _group_pos_list.Add([]);
        _orders = new GroupActInfo[groups];
    }
}
