namespace GameEngine.SceneNS;

public sealed partial class GridSceneData
{
    /// <summary>A large foundation on the map. The gates of its template are the areas of the building.</summary>
    public sealed class GridDaBaDiJiData : GatedPlace
    {
        public int template_id;

        /// <summary>0 if no event is bound.</summary>
        public int bind_event_id;

        public GridDaBaDiJiData(int temp_id, int rc)
        {
            template_id = temp_id;
            rc_index = rc;
        }

        private GridTemplateData? Template => GridTemplateDataMgr.instance.GetData(template_id);

        public int GetBindEventID() => bind_event_id;

        public void SetBindEventID(int event_id) => bind_event_id = event_id;

        /// <summary>Copies the areas from the template. Returns false if there is no template or it has no gates.</summary>
        public bool RegenSplit() => TakeGates(Template);

        /// <summary>Returns the cells of each area in the current template; null if there are no areas.</summary>
        public List<int>[]? GetAreaList() => RegenSplit() ? split_owns_array : null;

        /// <summary>Returns the cells of the first two areas. If there is only one area, the second list is empty.</summary>
        public List<int>[]? GetLogicAreaList() =>
            GetAreaList() is { } areas ? [areas[0], areas.Length > 1 ? areas[1] : []] : null;

        /// <summary>Gets the center of an area; (0, 0) if the area doesn't exist.</summary>
        public void GetAreaCenterRC(int area_index, out int r, out int c)
        {
            var area = Template?.logic_data.Gates.ElementAtOrDefault(area_index);
            var center = area == null ? default : area.CentreAround(Cell);
            (r, c) = (center.x, center.y);
        }

        /// <summary>
        /// Places the template on the foundation's cell. The template then returns the roles of the surrounding map cells.
        /// </summary>
        internal GT_LogicData? PlaceTemplate()
        {
            var logic = Template?.logic_data;
            logic?.city_show_rc = Cell;
            return logic;
        }
    }
}
