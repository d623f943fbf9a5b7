namespace GameEngine.CharaSLG;

// Units that die, are thrown back or revive.
public abstract partial class TroopForce
{
    /// <summary>How long dead units stay visible, in seconds.</summary>
    private const float CorpseLifetime = 2;

    /// <summary>Duration of the flight when a unit is thrown back, in seconds.</summary>
    private const float KnockbackDuration = 0.3f;

    private const int MaxDeathKnockbackAngle = 55;

    /// <summary>The strength from 0 to 1 that was set last. It is applied again when the army is shown.</summary>
    private protected float _percent = 1;

    /// <summary>The number of living units, which come first in <c>_allUnits</c>.</summary>
    private protected int _livingUnitCount;

    /// <summary>The maximum sideways angle, in degrees, at which units are thrown back, with and without a clip.</summary>
    private protected abstract (int WithClip, int WithoutClip) MaxKnockbackAngles { get; }

    public override void setPercentDieFly(float percent, bool play_die_ani, float min_dist, float max_dist)
    {
        _percent = Math.Min(percent, 1);
        if (!_isVisible)
            return;

        var shown = GetUnitCount(_percent);
        for (var i = shown; i < _livingUnitCount; i++)
            Kill(_allUnits[i], play_die_ani, min_dist, max_dist);
        for (var i = _livingUnitCount; i < shown; i++)
            Revive(_allUnits[i]);
        _livingUnitCount = shown;
    }

    public override void SetVisible(bool flag)
    {
        if (flag == _isVisible)
            return;

        _isVisible = flag;
        _livingUnitCount = flag ? GetUnitCountWhenShown() : _livingUnitCount;
        for (var i = 0; i < _allUnits.Count; i++)
        {
            var info = _allUnits[i];
            if (flag && i < _livingUnitCount)
            {
                Revive(info);
                continue;
            }

            info.is_die |= flag;
            info.unit.SetActive(false);
        }
    }

    public override void hitFly(float min_dist, float max_dist) => KnockBackUnits(min_dist, max_dist, MaxKnockbackAngles.WithClip, "dizzy");

    public override void hitFlyWithoutAni(float min_dist, float max_dist) =>
        KnockBackUnits(min_dist, max_dist, MaxKnockbackAngles.WithoutClip, null);

    public override int getLivingUnit()
    {
        var living = 0;
        foreach (var info in ActiveUnits)
            living += info.is_die ? 0 : 1;
        return living;
    }

    private protected virtual int GetUnitCountWhenShown() => GetUnitCount(_percent);

    /// <summary>The number of units that are alive at a given strength. There is at least one if the strength is above 0.</summary>
    private protected int GetUnitCount(float percent)
    {
        var units = percent * CharaSLGSetting.Instance.UNIT_FORCE_MAX_PERCENT * Count;
        return Math.Clamp((int)MathF.Ceiling(units), 0, Count);
    }

    /// <summary>Sets the number of active units and hides the others. The army keeps its strength.</summary>
    /// <param name="count">0 activates all units. Negative numbers are ignored.</param>
    private protected void SetActiveUnitCount(int count)
    {
        if (count < 0)
            return;

        _requestedUnitCount = count;
        Count = count == 0 ? _allUnits.Count : Math.Min(count, _allUnits.Count);
        for (var i = Count; i < _allUnits.Count; i++)
            Kill(_allUnits[i], showDeath: false, 0, 0);
        _livingUnitCount = Math.Min(_livingUnitCount, Count);
        setPercent(_percent, false);
    }

    private protected override void UpdateHide()
    {
        if (!_isVisible)
            return;

        var now = Engine.Current.Clock.Time;
        foreach (var info in ActiveUnits)
        {
            if (info.fly_time > 0)
            {
                var rate = (now - info.fly_time) / KnockbackDuration;
                if (rate < 1)
                    info.unit.localPosition = Vector3.Lerp(info.fly_src, info.fly_dest, Math.Max(rate, 0));
                else
                    info.fly_time = 0;
            }

            if (info.hide_time > 0 && now > info.hide_time)
            {
                info.unit.SetActive(false);
                info.hide_time = 0;
            }
        }
    }

    private protected void Revive(UnitInfo info)
    {
        info.unit.SetActive(true);
        info.is_die = false;
        info.hide_time = info.fly_time = 0;
        Halt(info);
        PlayThenStand(info, "stand");
        info.unit.localPosition = GetSlotPosition(info);
        info.unit.SetDesRotation(GetUnitRotation(info), 0);
    }

    private protected void Kill(UnitInfo info, bool showDeath, float minDistance, float maxDistance)
    {
        info.is_die = true;
        Halt(info);
        if (!showDeath)
        {
            info.hide_time = 0;
            info.unit.SetActive(false);
            return;
        }

        info.hide_time = Engine.Current.Clock.Time + CorpseLifetime;
        KnockBack(info, minDistance, maxDistance, MaxDeathKnockbackAngle);
        PlayThenStand(info, "die");
    }

    private protected virtual void KnockBackUnits(float minDistance, float maxDistance, int maxAngle, string? clipName)
    {
        if (!_isVisible)
            return;

        for (var i = 0; i < _livingUnitCount; i++)
        {
            var info = _allUnits[i];
            Halt(info);
            KnockBack(info, minDistance, maxDistance, maxAngle);
            if (clipName != null)
                PlayThenStand(info, clipName);
        }
    }

    private protected static void KnockBack(UnitInfo info, float minDistance, float maxDistance, int maxAngle)
    {
        var (angle, distance) = minDistance == 0 && maxDistance == 0
            ? (0, 0)
            : (Random.Range(-maxAngle, maxAngle), Random.Range(minDistance, maxDistance));
        info.fly_time = Engine.Current.Clock.Time;
        info.fly_src = info.unit.localPosition;
        info.fly_dest = info.unit.GetBackPos(distance, angle);
    }
}
