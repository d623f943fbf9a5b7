using GameEngine.Utils;

namespace GameEngine.CharaSLG;

// The squares of the ground that an attacking army takes for itself.
public abstract partial class CharaSLGForce
{
    private const int None = -1;

    private int _stopCell = None;
    private int _destCell = None;
    private int _lastCheckedCell = None;

    /// <summary>When the squares were taken; after a later switch they are others'.</summary>
    private int _cellRound;

    /// <summary>An army that is gone takes none, since nobody would give them back.</summary>
    private bool TakesCells => RepulsionMoveHelper.enable_repulsion && gameObject != null;

    /// <summary>Takes a square for an attack, and answers where to go: another place when that one is taken.</summary>
    public Vector3 CheckDestRepulsion(Vector3 dest)
    {
        if (!TakesCells || _formation != FORM_TYPE.FORM_ATTACK)
            return dest;

        ForgetOldCells();
        var cell = RepulsionMoveHelper.GetRC(dest);
        if (cell == _lastCheckedCell)
            return _destCell != None && _destCell != cell ? RepulsionMoveHelper.GetRCPos(_destCell) : dest;

        _lastCheckedCell = cell;
        if (cell == _destCell)
            return dest;

        ReleaseCells();
        _destCell = RepulsionMoveHelper.GetMinRCUID(cell, _uid);
        RepulsionMoveHelper.AddRCValue(_destCell, RepulsionMoveHelper.DEST_RC_VALUE);
        if (_destCell == cell)
            return dest;

        GameLogger.Error("------CheckMinRC {2} {3}: org_rc:{0} min_rc:{1}", cell, _destCell, _uid, dest);
        return RepulsionMoveHelper.GetRCPos(_destCell);
    }

    private void TakeStopCell()
    {
        if (!TakesCells)
            return;

        ForgetOldCells();
        var cell = RepulsionMoveHelper.GetRC(_position);
        if (_stopCell != cell)
        {
            Release(ref _stopCell, RepulsionMoveHelper.STOP_RC_VALUE);
            if (_formation == FORM_TYPE.FORM_ATTACK)
            {
                _stopCell = cell;
                RepulsionMoveHelper.AddRCValue(cell, RepulsionMoveHelper.STOP_RC_VALUE);
            }
        }

        Release(ref _destCell, RepulsionMoveHelper.DEST_RC_VALUE);
        _lastCheckedCell = None;
    }

    private void ReleaseCells()
    {
        ForgetOldCells();
        Release(ref _stopCell, RepulsionMoveHelper.STOP_RC_VALUE);
        Release(ref _destCell, RepulsionMoveHelper.DEST_RC_VALUE);
    }

    private void ForgetOldCells()
    {
        if (_cellRound == RepulsionMoveHelper.Round)
            return;

        _cellRound = RepulsionMoveHelper.Round;
        _stopCell = _destCell = _lastCheckedCell = None;
    }

    private static void Release(ref int cell, int value)
    {
        if (cell != None)
            RepulsionMoveHelper.DecRCValue(cell, value);
        cell = None;
    }
}
