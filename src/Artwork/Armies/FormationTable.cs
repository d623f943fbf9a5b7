/*
 * Converts a JSON list of army kinds into the bytes of the SLGFORCE_DATA table. Write parses the
 * list and has CreateTemplate build one record per kind, which then writes itself. Each record
 * holds the soldier positions from Formation.Arrange for every formation.
 */
using System.Text.Json;
using GameEngine.CharaSLG;
using GameEngine.GameData;

namespace Artwork.Armies;

/// <summary>The game's table of formations. A ".formations" file lists the types of armies.</summary>
internal static class FormationTable
{
    public const string Extension = ".formations";

    /// <summary>
    /// A kind without an id, name, models or general is rejected instead of getting 0 or null.
    /// Parameters with defaults, such as Spacing, may be absent.
    /// </summary>
    private static readonly JsonSerializerOptions s_jsonOptions = new(JsonSerializerOptions.Web)
    {
        RespectRequiredConstructorParameters = true,
    };

    public static byte[] Write(string path)
    {
        var kinds = ContentJson.Deserialize<ArmyKind[]>(File.ReadAllBytes(path), s_jsonOptions);
        return DataFile.Write("SLGFORCE_DATA", 1, writer =>
            writer.WriteList(kinds, static (to, kind) => ((IStoredRecord)CreateTemplate(kind)).Write(to)));
    }

    private static SLGForceData CreateTemplate(ArmyKind kind)
    {
        // Models[0] requires at least one group. Groups of 6 and 4 soldiers give a unit_count of
        // 10 in every formation.
        var data = new SLGForceData
        {
            id = kind.Id,
            desc = kind.Name,
            show_model = kind.Models[0].Model,
            show_general_model = kind.General,
            model_type_count = kind.Models.Length,
            model_id_arr = [.. kind.Models.Select(static model => model.Model)],
            unit_type_count = [.. kind.Models.Select(static model => RepeatForEachFormation(model.Count))],
            unit_count = RepeatForEachFormation(kind.Count),
            max_group = RepeatForEachFormation(1),
        };
        for (var form = 0; form < SLGForceData.FORM_COUNT; form++)
        {
            data.forms.Add(Formation.Arrange((FORM_TYPE)form, kind));
            data.CalcFormInfo(form);
        }

        return data;
    }

    private static int[] RepeatForEachFormation(int count) => [.. Enumerable.Repeat(count, SLGForceData.FORM_COUNT)];
}
