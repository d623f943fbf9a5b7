using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>The squares of the ground that an attacking army takes for itself.</summary>
public abstract partial class CharaSLGForce
{
    private const int None = -1;

    private int _stop_rc = None;
    private int _dest_rc = None;
    private int _last_check_rc = None;

    /// <summary>When the squares were taken; after a later switch they are others'.</summary>
    private int _cellRound;

    /// <summary>An army that is gone takes none, since nobody would give them back.</summary>
    private bool TakesCells => RepulsionMoveHelper.enable_repulsion && gameObject != null;

    /// <summary>Takes a square for an attack, and answers where to go: another place when that one is taken.</summary>
    public Vector3 CheckDestRepulsion(Vector3 dest)
    {
        if (!TakesCells || _form_type != FORM_TYPE.FORM_ATTACK)
            return dest;

        ForgetOldCells();
        var cell = RepulsionMoveHelper.GetRC(dest);
        if (cell == _last_check_rc)
            return _dest_rc != None && _dest_rc != cell ? RepulsionMoveHelper.GetRCPos(_dest_rc) : dest;

        _last_check_rc = cell;
        if (cell == _dest_rc)
            return dest;

        ReleaseCells();
        _dest_rc = RepulsionMoveHelper.GetMinRCUID(cell, _uid);
        RepulsionMoveHelper.AddRCValue(_dest_rc, RepulsionMoveHelper.DEST_RC_VALUE);
        if (_dest_rc == cell)
            return dest;

        GameLogger.Error("------CheckMinRC {2} {3}: org_rc:{0} min_rc:{1}", cell, _dest_rc, _uid, dest);
        return RepulsionMoveHelper.GetRCPos(_dest_rc);
    }

    private void TakeStopCell()
    {
        if (!TakesCells)
            return;

        ForgetOldCells();
        var cell = RepulsionMoveHelper.GetRC(_force_cur_pos);
        if (_stop_rc != cell)
        {
            Release(ref _stop_rc, RepulsionMoveHelper.STOP_RC_VALUE);
            if (_form_type == FORM_TYPE.FORM_ATTACK)
            {
                _stop_rc = cell;
                RepulsionMoveHelper.AddRCValue(cell, RepulsionMoveHelper.STOP_RC_VALUE);
            }
        }

        Release(ref _dest_rc, RepulsionMoveHelper.DEST_RC_VALUE);
        _last_check_rc = None;
    }

    private void ReleaseCells()
    {
        ForgetOldCells();
        Release(ref _stop_rc, RepulsionMoveHelper.STOP_RC_VALUE);
        Release(ref _dest_rc, RepulsionMoveHelper.DEST_RC_VALUE);
    }

    private void ForgetOldCells()
    {
        if (_cellRound == RepulsionMoveHelper.Round)
            return;

        _cellRound = RepulsionMoveHelper.Round;
        _stop_rc = _dest_rc = _last_check_rc = None;
    }

    private static void Release(ref int cell, int value)
    {
        if (cell != None)
            RepulsionMoveHelper.DecRCValue(cell, value);
        cell = None;
    }
}
