namespace AppCode.Tests.core.Scripts;

/// <summary>Core services whose arguments and results are converted for scripts.</summary>
public sealed class ScriptSurfaceTests : IDisposable
{
    private const string Usings = """
        local Utils, Plugins = GameEngine.Utils, Plugins.Utils
        local function list(items) return table.concat(items:ToTable(), ' ') end

        """;

    private readonly TestGame _game = new();

    public ScriptSurfaceTests() => LuaScriptMgr.Instance.Start(null);

    public void Dispose()
    {
        LuaScriptMgr.SafeDestroy();
        _game.Dispose();
    }

    [Theory]
    [InlineData("return table.concat({ TimeUtils.GetDateTimeSplit(0) }, ' ')", "1970 1 1 8 0 0 4 1")]
    [InlineData("return list(Utils.MathUtils.SplitULONG(Utils.MathUtils.ConvertToULONG(4000000000, 2)))", "4000000000 2")]
    [InlineData("return Utils.CStringUtils.StringFormat('{1}-{0}', { 1, 'a' })", "a-1")]
    [InlineData("return list(Utils.CStringUtils.SplitWithString('a,,b', ','))", "a  b")]
    [InlineData("return Utils.CStringUtils.Trim(1234567890123456) .. Utils.CStringUtils.Trim(-2.5)", "1234567890123456-2.5")]
    [InlineData("return Plugins.MD5Hash.Get('abc')", "900150983cd24fb0d6963f7d28e17f72")]
    [InlineData("return Plugins.MD5Hash.Get('\\255\\0')", "e0e8bfafbb0689563b2fba789c97b3cc")]
    [InlineData("return Plugins.MD5Hash.Verify('\\255\\0', 'E0E8BFAFBB0689563B2FBA789C97B3CC')", true)]
    [InlineData("Utils.RandomUtils.InitSeed(0) return Utils.RandomUtils.GetRandom(0, 0) .. ' ' .. Utils.RandomUtils.GetRandomK(999, 1)", "13 14")]
    [InlineData("return Utils.UniqueIDHelper.New(5, 9, true):GetUniqueID()", 5.0)]
    [InlineData("return LanguageDefine.GetCurrentLanguage({ 1, 2 })", 1.0)]
    [InlineData("return Utils.GameDefine.PLATFORM_ANDROID and not Utils.GameDefine.IN_EDITOR", true)]
    [InlineData("""
        local path = Plugins.FileUtils.root .. '/f'
        local file = FileWriter.New(path)
        file:WriteInt(7)
        file:WriteBuffer('a\0b')
        file:Close()
        return #FileReader.ReadFile(path)
        """, 11.0)]
    [InlineData("""
        local received = ''
        local function onEvent(value) received = received .. value end
        local onEventWithTwo = System.Action_object_object(function(first, second) received = received .. second .. first end)
        for event, listener in pairs({ one = onEvent, two = onEventWithTwo }) do
            Utils.EventDispatcher.AddEventListener(event, listener)
        end
        Utils.EventDispatcher.TriggerEvent('one', 'x')
        Utils.EventDispatcher.TriggerEvent('two', 'z', 'y')
        Utils.EventDispatcher.RemoveEventListener('one', onEvent)
        Utils.EventDispatcher.RemoveEventListener('two', onEventWithTwo)
        Utils.EventDispatcher.TriggerEvent('one', 'unheard')
        local self = { name = 'me ' }
        Utils.EventDispatcher.AddEventLuaListener('e', function(self, value) received = received .. self.name .. value end, self)
        Utils.EventDispatcher.TriggerLuaEvent('e', 3)
        Utils.EventDispatcher.RemoveAllEventLuaListener()
        return received
        """, "xyzme 3")]
    [InlineData("""
        local received
        local function onEvent(text, level) received = text .. level end
        Utils.GameLogger.SetShowStackState(false)
        Utils.GameLogger.RegisterLogMsgCallBack(onEvent)
        Utils.GameLogger.Info('{0} of {1}', 1, 2)
        Utils.GameLogger.UnRegisterLogMsgCallBack(onEvent)
        Utils.GameLogger.Info('unheard')
        Utils.GameLogger.SetShowStackState(true)
        return received
        """, " [INFO]: 1 of 22")]
    [InlineData("""
        local seen
        local onClick = Utils.TouchSceneHelper.TouchClickFunc(function(gesture) seen = gesture.FingerIndex + gesture.Position.x end)
        onClick:Invoke(Platform.Gesture.New())
        return seen
        """, 0.0)]
    [InlineData("""
        local form = Platform.HttpForm.New()
        form:Add('count', 3)
        return Plugins.WWWHelper.OneWayPost('http://127.0.0.1/', form) ~= nil and Platform.HttpRequest.Get('a').Url
        """, "a")]
    [InlineData("""
        local form = Platform.HttpForm.New()
        form:Add('player', 1700000000000)
        form:Add('price', 1.5)
        return tostring(form.Fields[0]) .. tostring(form.Fields[1])
        """, "[player, 1700000000000][price, 1.5]")]
    public void Call_ConvertsArgumentsAndResultsForScripts(string script, object expected) =>
        Assert.Equal(expected, LuaScriptMgr.Instance.DoString(Usings + script)[0]);
}
