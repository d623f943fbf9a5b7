using GameEngine.SceneNS;
using GameEngine.Utils;

namespace AppCode.Tests.mapdata;

public class TemplatePreviewTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly Preview _preview = new();

    public TemplatePreviewTests()
    {
        ITemplatePreview.Current = _preview;
        TimeHelper.Update();        // random numbers depend on the seconds since the start
    }

    public void Dispose()
    {
        ITemplatePreview.Current = null;
        RandomUtils.InitSeed(0);
        _game.Dispose();
    }

    [Fact]
    public void PreviewEffects_FollowTheirPositions()
    {
        var effects = new GT_EffectData();
        effects.AddNode(5);
        effects.AddNode(2);
        Assert.Equal([2, 5], effects.node_dic.Keys);

        var action = effects.node_dic[5].act;
        action.SetBindCenter(new Vector3(10, 0, 0), 0);
        effects.AddEffectInst(5, Vector3.UnitX, new Vector3(11, 0, 0));
        effects.AddEffectInst(5, Vector3.UnitZ, new Vector3(10, 0, 1));
        effects.AddEffectInst(-1, Vector3.UnitZ, Vector3.Zero);
        effects.MoveEffect(5, action.eff_list[0], new Vector3(12, 9, 3));
        Assert.Equal((new Vector3(2, 0, 3), new Vector3(12, 0, 3)), (action.eff_list[0].postion, _preview.Effects[0].Position));
        Assert.Equal("Ddt_flag_1", _preview.Effects[0].Root.Transform.GetChild(0).SceneObject.Name);

        action.SetEffName("Fire");
        Assert.Equal(["Fire", "Fire"], _preview.Effects.Select(static effect => effect.Name));
        effects.RemoveEffectInst(5, "Fire_1");
        Assert.Equal((1, 1), (action.inst_num, _preview.Effects.Count));
        action.ChangeEffectScale(action.eff_list[0], new Vector3(3));
        Assert.Equal((new Vector3(3), new Vector3(3)), (action.eff_list[0].scale, _preview.Effects[0].Scale));
        action.RemoveInst(0);
        Assert.Equal((0, 0), (action.inst_num, _preview.Effects.Count));

        effects.AddEffectInst(5, Vector3.UnitX, Vector3.Zero);
        effects.ChangeNodeOrder(5, 1);
        Assert.Equal([(1, 1), (2, 2)], effects.node_dic.Select(static node => (node.Key, node.Value.order)));
        effects.RemoveNode(1);
        Assert.Empty(_preview.Effects);

        // Files can contain the effects in any order.
        effects.node_dic = new() { [7] = new EFF_NODE(7), [3] = new EFF_NODE(3) };
        effects.RemoveNode(5);
        Assert.Equal([3, 7], effects.node_dic.Keys);
    }

    [Theory]
    [InlineData(true, 2, 1)]
    [InlineData(false, 2, 0)]
    [InlineData(false, 2)]
    public void CheckConditionVaild_ChecksDaylight(bool isMet, int level, params int[] daylight)
    {
        _preview.TimeOfDay = 1;
        var group = new EFF_Condition();
        group.AddConditionNode();
        group.SetConditionParams(0, (int)Condition_Type.画面等级, [level]);
        group.AddConditionNode();
        group.SetConditionParams(1, (int)Condition_Type.昼夜, [.. daylight]);
        Assert.Equal(isMet, group.CheckConditionVaild());
    }

    [Fact]
    public void Character_WalksFromPointToPoint()
    {
        var characters = new GT_CharaData();
        characters.AddAction(new Vector3(100, 0, 0), 3);
        var walk = characters.action_dic[3];
        walk.template_scale = 1;
        for (var i = 0; i < 3; i++)
            characters.AddPoint(3, new Vector3(i, 0, 0));
        walk.act_list.Add(new CharaAct { act_type = Action_Type.随机移动, param_list = [0, 15] });

        characters.AllInit();
        characters.AllAction();
        Assert.Equal((10003, new Vector3(100, 0, 0)), (_preview.Uid, _preview.Character!.Position));
        Assert.Equal(6, _preview.Effects.Count);

        // The XML file stores the number of groups separately.
        characters.action_num = 0;
        characters.DoAction();
        Assert.Equal(Vector3.Zero, _preview.Character.Goal);
        characters.action_num = 1;
        Assert.Equal([1, 1, 2, 0, 1], Walk(5));

        // The highest random number selects the last point.
        RandomUtils.InitSeed(53);
        characters.AddPoint(3, new Vector3(3, 0, 0));
        Assert.Equal([3], Walk(1));
        characters.AllClear();
        Assert.Empty(_preview.Effects);
        Assert.Null(_preview.Character);

        IEnumerable<float> Walk(int steps)
        {
            for (var i = 0; i < steps; i++)
            {
                characters.DoAction();
                yield return _preview.Character!.Goal.X - 100;
                _preview.Character.Position = _preview.Character.Goal;
            }
        }
    }

    [Fact]
    public void FlagEffects_FollowMovedAndRemovedPoints()
    {
        var walk = new Chara_Action(0) { city_center = new Vector3(100, 0, 0) };
        for (var i = 0; i < 3; i++)
            walk.AddPoint(new Vector3(i, 0, 0));
        walk.ChangePoint(1, new Vector3(5, 0, 0));
        walk.RemovePoint(0);
        Assert.Equal([105, 102], _preview.Effects.Select(static flag => flag.Position.X));

        walk.InitAni();
        walk.SetPlayTrigger(true);
        walk.PlayAni();
        Assert.Equal(102, _preview.Character!.Goal.X);
    }

    [Theory]
    [InlineData(Action_Type.停留, null)]
    [InlineData(Action_Type.语音气泡框, null)]
    [InlineData(Action_Type.改变动作, "attack")]
    public void Character_ContinuesWalking_TwoSecondsAfterAction(Action_Type type, string? animation)
    {
        var act = new CharaAct { act_type = type, param_list = [0, 15] };
        var walk = new Chara_Action(0) { point_list = [Vector3.Zero, Vector3.UnitX, new Vector3(2, 0, 0)], act_list = [act] };
        walk.RandomPoint();
        walk.InitAni();
        walk.SetPlayTrigger(true);
        _preview.Character!.Position = Vector3.UnitX;
        walk.PlayAni();
        Assert.Equal(animation, _preview.Character.Animation);

        act.act_type = Action_Type.随机移动;
        foreach (var (seconds, isWalking) in ((double, bool)[])[(1.9, false), (0.1, true)])
        {
            _game.Time.Advance(seconds);
            _game.RunFrames();
            TimeHelper.Update();
            walk.PlayAni();
            Assert.Equal(isWalking, _preview.Character.Goal.X == 2);
        }
    }

    /// <summary>The seeds produce the random numbers 0, 8 and 15, out of 15.</summary>
    [Theory]
    [InlineData(8, 0, 5, 5, 5)]
    [InlineData(4, 1, 5, 5, 5)]
    [InlineData(53, 2, 5, 5, 5)]
    [InlineData(53, 0, 5, 5)]
    public void RandomAction_RespectsWeights(int seed, int expected, params int[] weights)
    {
        RandomUtils.InitSeed(seed);
        var walk = new Chara_Action(0) { act_list = [.. weights.Select(static weight => new CharaAct { param_list = [0, weight] })] };
        Assert.Equal(expected, walk.RandomAction());
    }

    [Theory]
    [InlineData(true, 7, 8)]
    [InlineData(false, 8, 8)]
    [InlineData(false, 20, -10)]
    public void CheckParamWeightsIsValid_LimitsSumOfWeights(bool isValid, params int[] weights)
    {
        var walk = new Chara_Action(0) { act_list = [.. weights.Select(static weight => new CharaAct { param_list = [0, weight] })] };
        Assert.Equal(isValid, walk.CheckParamWeightsIsValid());
    }

    private sealed class Preview : ITemplatePreview
    {
        public int TimeOfDay { get; set; }

        public List<Effect> Effects { get; } = [];

        public Walker? Character { get; private set; }

        public long Uid { get; private set; }

        public IPreviewEffect AddEffect(string effect)
        {
            var added = new Effect(this, effect);
            Effects.Add(added);
            return added;
        }

        public IPreviewCharacter AddCharacter(long uid)
        {
            Uid = uid;
            return Character = new Walker(this);
        }

        public sealed class Effect(Preview preview, string name) : IPreviewEffect
        {
            public string Name => name;

            public SceneObject Root { get; } = new();

            public Vector3 Position { get; private set; }

            public Vector3 Scale { get; private set; }

            public void SetPosition(Vector3 position) => Position = position;

            public void SetScale(Vector3 scale) => Scale = scale;

            public void Remove() => preview.Effects.Remove(this);
        }

        public sealed class Walker(Preview preview) : IPreviewCharacter
        {
            public Vector3 Position { get; set; }

            public Vector3 Goal { get; private set; }

            public string? Animation { get; private set; }

            public void Place(Vector3 position, Vector3 facing) => Position = position;

            public void SetScale(float scale)
            {
            }

            public void SetSpeed(float speed)
            {
            }

            public void WalkTo(Vector3 position) => Goal = position;

            public void Stop()
            {
            }

            public void Play(string animation) => Animation = animation;

            public void Remove() => preview.Character = null;
        }
    }
}
