using GameEngine.GameData;

namespace GameEngine.SceneNS;

// Shows and hides parts of the chunks: small objects per cell, and whole layers for the map editor.
internal sealed partial class BigMap3DSceneHelper
{
    /// <summary>The names of objects on the ground contain this character; those of the ground itself don't.</summary>
    private const char ObjectMarker = '[';

    private readonly HashSet<int> _visibleCells = [];
    private bool _needsCellUpdate;

    public void SetRCObjVisible(int row, int col, bool visible)
    {
        var key = BigMap3DRCNode.GetRCIndex(row, col);
        _needsCellUpdate |= visible ? _visibleCells.Add(key) : _visibleCells.Remove(key);
    }

    public void HideAllRCObj()
    {
        _visibleCells.Clear();
        _needsCellUpdate = true;
    }

    /// <summary>Updates the visibility of small objects. Called once per frame.</summary>
    public void UpdateRCObj()
    {
        if (!_needsCellUpdate)
            return;

        _needsCellUpdate = false;
        foreach (var block in _blocks)
        {
            if (block.Object is not { ActiveSelf: true })
                continue;

            foreach (var (key, part) in block.Cells)
            {
                if (part != null && part.ActiveSelf != _visibleCells.Contains(key))
                    part.SetActive(!part.ActiveSelf);
            }
        }
    }

    /// <param name="child_state">One bit per child of the permanent chunk. Child 32 shares bit 0 with child 0, and so on.</param>
    public void SetStayVisible(int child_state)
    {
        var i = 0;
        foreach (var child in _permanentChunk?.Children ?? [])
            child.SetActive((child_state & 1 << i++) != 0);
    }

    public void SetTerrainVisible(bool is_visible) => SetVisible(is_visible, areThings: false);

    public void SetTerrainObjVisible(bool is_visible) => SetVisible(is_visible, areThings: true);

    private void SetVisible(bool isVisible, bool areThings)
    {
        foreach (var child in _blocks.SelectMany(static block => block.Children))
        {
            if (child.Name.Contains(ObjectMarker) == areThings)
                child.SetActive(isVisible);
        }
    }

    /// <summary>
    /// Finds the objects that are only shown while their cell is visible. The digits in an object's name are the cell's key.
    /// </summary>
    private static void CollectCells(MapPiece block)
    {
        if (!BigMap3DDataMgr.instance.baseInfo.use_rc_sub_obj
            || block.Object!.Transform.Find("obj_container/rc_contain") is not Transform container)
        {
            return;
        }

        for (var i = 0; i < container.ChildCount; i++)
        {
            var part = container.GetChild(i).SceneObject;
            if (int.TryParse(string.Concat(part.Name.Where(char.IsAsciiDigit)), out var key))
                block.Cells[key] = part;
        }
    }
}
