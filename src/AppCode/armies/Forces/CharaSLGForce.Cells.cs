using GameEngine.Utils;

namespace GameEngine.CharaSLG;

// Reserves squares of the ground for attacking armies, so that they don't overlap.
public abstract partial class CharaSLGForce
{
    private const int None = -1;

    private int _stopCell = None;
    private int _destCell = None;
    private int _lastCheckedCell = None;

    /// <summary>
    /// The <see cref="RepulsionMoveHelper.Round"/> in which the squares were reserved. Reservations expire when the round changes.
    /// </summary>
    private int _cellRound;

    /// <summary>A disposed army must not reserve squares, because nothing would release them.</summary>
    private bool ReservesCells => RepulsionMoveHelper.enable_repulsion && gameObject != null;

    /// <summary>Reserves a square for an attack. Returns the destination, or the center of a nearby square if it is occupied.</summary>
    public Vector3 CheckDestRepulsion(Vector3 dest)
    {
        if (!ReservesCells || _formation != FORM_TYPE.FORM_ATTACK)
            return dest;

        DropExpiredCells();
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

    private void ReserveStopCell()
    {
        if (!ReservesCells)
            return;

        DropExpiredCells();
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
        DropExpiredCells();
        Release(ref _stopCell, RepulsionMoveHelper.STOP_RC_VALUE);
        Release(ref _destCell, RepulsionMoveHelper.DEST_RC_VALUE);
    }

    private void DropExpiredCells()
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
