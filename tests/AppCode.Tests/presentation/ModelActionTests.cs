using AppCode.Tests.lua;
using GameEngine.GameData;

namespace AppCode.Tests.presentation;

public sealed class ModelActionTests : ScriptTest
{
    [Fact]
    public void ModelActions_AreReadFromScripts_SortedById()
    {
        Package["anim.lua"] = "anim = { Config = { [3] = 'run', [1] = 'idle' } }";
        var helper = new ToolConfigHelper();
        helper.SetCurSelectModel(7);
        Assert.Equal([1, 3], helper.cur_model_act_id_array!);
        Assert.Equal(["idle", "run"], helper.cur_model_act_name_array!);

        Package["anim.lua"] = "anim = nil";
        helper.SetCurSelectModel(8);
        Assert.Null(helper.cur_model_act_id_array);
    }
}
