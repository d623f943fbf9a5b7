using GameEngine.GameData;

namespace GameEngine.CharaSLG;

// Slots are divided into groups, whose units act together.
public abstract partial class CrowdForce
{
    private protected readonly List<List<ForcePosData>> _slotsByGroup = [];

    /// <summary>Divides the slots into groups and sorts each group by the distance from the center, with some randomness.</summary>
    private protected virtual void Group(bool sortsUnits)
    {
        ApplySlots();
        StartGroups(_template!.max_group[(int)_formation]);
        for (var i = 0; i < _allUnits.Count; i++)
        {
            var slot = Places[i];
            slot.id = i;
            slot.sort = slot.dist + Random.Range(30, 300);
            if (sortsUnits)
                _allUnits[i].sort = slot.sort;
            if (slot.group < _slotsByGroup.Count)
                _slotsByGroup[slot.group].Add(slot);
        }

        foreach (var group in _slotsByGroup)
            group.Sort(static (a, b) => a.sort.CompareTo(b.sort));
        if (sortsUnits)
            _allUnits.Sort(static (a, b) => a.sort.CompareTo(b.sort));
    }

    /// <summary>Creates empty groups and cancels their pending actions.</summary>
    private protected void StartGroups(int groups)
    {
        _slotsByGroup.Clear();
        for (var i = 0; i < groups; i++)
            _slotsByGroup.Add([]);
        _orders = new GroupActInfo[groups];
    }
}
