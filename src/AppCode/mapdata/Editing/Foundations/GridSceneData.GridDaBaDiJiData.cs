namespace GameEngine.SceneNS;

public sealed partial class GridSceneData
{
    /// <summary>A large foundation on the map: a template whose gates are the areas of a building.</summary>
    public sealed class GridDaBaDiJiData : GatedPlace
    {
        public int template_id;

        /// <summary>0 for none.</summary>
        public int bind_event_id;

        public GridDaBaDiJiData(int temp_id, int rc)
        {
            template_id = temp_id;
            rc_index = rc;
        }

        private GridTemplateData? Template => GridTemplateDataMgr.instance.GetData(template_id);

        public int GetBindEventID() => bind_event_id;

        public void SetBindEventID(int event_id) => bind_event_id = event_id;

        /// <summary>Takes the areas from the template; false when there is none or it has no gates.</summary>
        public bool RegenSplit() => TakeGates(Template);

        /// <summary>The cells of each area as the template has them now; none without areas.</summary>
        public List<int>[]? GetAreaList() => RegenSplit() ? split_owns_array : null;

        /// <summary>The first two areas; the second is empty when there is only one.</summary>
        public List<int>[]? GetLogicAreaList() =>
            GetAreaList() is { } areas ? [areas[0], areas.Length > 1 ? areas[1] : []] : null;

        /// <summary>The cell in the middle of an area; (0, 0) when there is no such area.</summary>
        public void GetAreaCenterRC(int area_index, out int r, out int c)
        {
            var area = Template?.logic_data.Gates.ElementAtOrDefault(area_index);
            var centre = area == null ? default : area.CentreAround(Cell);
            (r, c) = (centre.x, centre.y);
        }

        /// <summary>Puts the template on the foundation's cell, so that it tells the roles of the cells around it.</summary>
        internal GT_LogicData? PlaceTemplate()
        {
            var logic = Template?.logic_data;
            logic?.city_show_rc = Cell;
            return logic;
        }
    }
}
