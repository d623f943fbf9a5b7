using System.Collections;
using GameEngine.Utils;
using LuaInterface.Binding;

/// <summary>Registers the types that scripts can use. The order is always the same.</summary>
internal static class LuaBinder
{
    /// <summary>Stands for all remaining types of a module, in the order of their IDs.</summary>
    private const string All = "*";

    /// <summary>The types to register first, in this order. All others follow.</summary>
    private static readonly (string Module, string Names)[] s_registrationOrder =
    [
        ("", "USpriteMgr Global CanvasDepth Dropclick Dropdrag UGoodsButton ScrollViewDrag SliderDrag UScrollRect UGUITools"
            + " UEventListener UIImageAnimationFace UIImageAnimation TextGradient DropdownEx UIAnimationHelper"
            + " GameObjectHelper UpdateBindMgr LanguageDefine AreaVersionDefine BattleObjectTweenPos BoxLine CircleLine"
            + " DNLightMgr FileReader FileWriter FlyText FlyTextMgr FlyTweenAlpha FlyTweenPosition FlyTweenScale"
            + " GameExtensions GameLoadingView GameObjectExtensions ITBatch Launcher LineRenderHelper LineType LuaScriptMgr"
            + " MarchLineDotted MarchPathLineHelper MoveToWithSpd PathFinderMgr PathLine RectMaskEx RectTransformHelper"
            + " RequestUrlHelper RichText SkeletonMgr SkeletonObj TimeUtils ToolGizmo UICountryCode UIDrawCardScrollHelper"
            + " UIDrawerTexture UIFollowTarget UIImage6EdgeHelper UIMask UIMinimapHelper UIMonoEventListener"
            + " UIRawImageLoopGroup UIResLoadMgr UITextureCamera UITextureCameraMgr LineBase FlyTrackTween MarchLineBase"
            + " UIImagePolygon"),
        ("Platform", All),
        ("", "UButton UAccelerateButton"),
        ("Plugins.Utils", "WWWHelper BaseNativeProxy MD5Hash ApmSystem LogRespondData ScreenResizeHelper FileUtils"),
        ("Plugins.Utils.WWWHelper", "ResType OnLoadSucceed OnLoadFailed OnProgress CustomRequestDelegate"
            + " CustomGetContentDelegate OnLoadCDNFailed OnLoadHttpSucceed"),
        ("Plugins.Utils.BaseNativeProxy", "showConfirmCallback"),
        ("Plugins.Utils.ScreenResizeHelper", "OnScreenResize"),
        ("Plugins.Utils.LogRespondData", "SimLogRespond"),
        ("Plugins.Base", "BaseCoroutineHelper"),
        ("Plugins.Base.BaseLogger", "LogMsgCallback"),
        ("Plugins.Common", "UrlList DriverConfig"),
        ("Plugins.UI", "CommonBG"),
        ("GameEngine.Utils", "CoroutineHelper GameDefine SerializerUtils RandomUtils BezierMgr CameraUtils CStringUtils"
            + " EventDispatcher FileHelper GameCameraType GameLogger JavaMrg LayerType MathUtils OrientationManager"
            + " PhoneUtil ProjShadowHelper TouchSceneHelper TouchUIHelper TransformUtils UniqueIDHelper"),
        ("GameEngine.Utils.JavaMrg", "EndTalkCallFunc EndPlayMusicCallFunc JavaCallback"),
        ("GameEngine.Utils.TouchSceneHelper", "TouchStartFunc TouchUpdateFunc TouchClickFunc TouchUpFunc Touch2StartFunc"
            + " Touch2UpdateFunc"),
        ("GameEngine.Utils.TransformUtils", "EndLuaFunction"),
        ("GameEngine.Utils.Downloader", "OnDownloaded OnDownloadFailed OnDownloadProgress OnHttpDownloaded"),
        ("GameEngine.Dev", "NativeProxy DeviceInfo"),
        ("GameEngine.CharaSLG", "RenderInfoHelper CharaSLGSetting CharaSLGComplexForce CharaSLGForce CharaSLGForceMgr"
            + " CharaSLGGeneralForce CharaSLGUnitForce FORM_TYPE SLGBossModelPool SLGCharaDefine SLGUnitModelPool"),
        ("GameEngine.CharaSLG.CharaSLGForce", "EndWayCallBack"),
        ("GameEngine.ResNS", "ShaderMgr LoadGoItem LoadPriority LoadResult LoadTextureItem LoadTimelineItem LuaResMgr"
            + " ResItem ResManager ResSetFinished"),
        ("GameEngine.ResNS.ResManager", "LoadFinished SimLoadFinished SimLoadWithParamFinished SimABLoadFinished"),
        ("GameEngine.EffectNS", "EFF_MGR_TYPE Effect EffectMgr EffectObjPool EffectResType"),
        ("GameEngine.EffectNS.EffectMgr", "LuaLoadEffectCallFunc"),
        ("GameEngine.EffectNS.Effect", "LoadEffectCallFunc"),
        ("GameEngine.FBattle", "BattleObjectC"),
        ("GameEngine.GameData", "CharaSLGForceDataMgr ParamDataBase SLGForceData TradeBaseData TradeCityData TradeDataMgr"
            + " TradeLinkData"),
        ("GameEngine.GameUse", "UIFollowTargetMgr"),
        ("GameEngine.GuideNS", "GuideData GuideDataMgr GuideStepData StepParamData"),
        ("GameEngine.Net", "SocketClient NetMsgCallFunc"),
        ("GameEngine.PostProcessing", "PostProcessingUtils"),
        ("GameEngine.SceneNS", "BaseScene3D BigMap3D FOBManager FOWManager FOWRevealer GridMinimapHelper GridObjLoadItem"
            + " GridScene GridTemplateItem GridTemplateItemMgr HexCoordinates HexGridDynamicWeightInfo HexGridWeightMgr"
            + " HexNeighbors HexPathFinder HexShowHelper MainCityScene PathType SearchPathType LoadScene3DCB NodeChangeFunc"
            + " BattleStartFunc GridObjChangeFunc GridResDataPush ViewRefrashFunc"),
        ("GameEngine.SceneNS.BigMap3DPathFinder", "CheckCityPassFunc"),
        ("GameEngine.SoundNS", "SoundInstance SoundManager"),
        ("GameEngine.StoryNS", "StoryData StoryDataMgr StoryNodeData StoryTimeLineData"),
        ("GameEngine.UpdateSys", "DLCManager GameTPHelper GameUpdater"),
        ("GameEngine.Video", "VideoItemUtils"),
        ("System", All),
        ("DropdownEx", "DropdownEvent"),
        ("LuaFramework", "LuaArgType LuaArgData CLuaComponent LuaManager"),
        ("LanguageDefine", "LanguageType GetLanguageResPathFunc"),
        ("AreaVersionDefine", "AreaVersionType"),
        ("LuaMon", "LuaMon RunFun"),
        ("Test", "LuaCallQaHelper"),
        ("WebView", "WebViewHelper"),
        ("WordFilter", "FWFilterAdapter WordFilter"),
        ("UEventListener", "VoidDelegate"),
        ("UpdateBindMgr", "LateUpdateHandler"),
        ("RichText", "LinkImageOnClickDelegate"),
        ("SkeletonObj", "LoadSkeletonCall"),
        ("UIFollowTarget", "ActiveChange"),
        ("UIMonoEventListener", "MonoEvent"),
    ];

    private static Coroutine? s_bindCoroutine;
    private static Action? s_onBound;

    /// <summary>Registers all types. With a callback, this happens in a coroutine, which then invokes the callback.</summary>
    public static void Bind(LuaState L, Action? bindcallback)
    {
        if (bindcallback == null)
        {
            BindNoAsync(L);
            return;
        }

        CoroutineMgr.instance.StopCoroutines(s_bindCoroutine);
        s_onBound = bindcallback;
        s_bindCoroutine = CoroutineMgr.instance.StartCorountine(BindAsync(L));
    }

    public static void BindNoAsync(LuaState L)
    {
        var start = Engine.Current.Clock.RealSeconds;
        AddTypes(L);
        GameConsole.Log($"Register lua type cost time: {Engine.Current.Clock.RealSeconds - start}");
    }

    public static IEnumerator BindAsync(LuaState L)
    {
        var start = Engine.Current.Clock.RealSeconds;
        BindNoAsync(L);
        if (s_onBound != null)
        {
            GameConsole.Log($"Register lua callback call time: {Engine.Current.Clock.RealSeconds - start}");
            s_onBound();
        }

        yield return true;
    }

    /// <summary>Adds the listed types, then all others. Types that scripts have to load with "require" come last.</summary>
    private static void AddTypes(LuaState L)
    {
        var isAdded = new bool[LuaTypes.All.Count];
        foreach (var (module, names) in s_registrationOrder)
        {
            if (names == All)
            {
                AddAll(module);
                continue;
            }

            foreach (var name in names.Split(' '))
                AddNamed(module.Length == 0 ? name : $"{module}.{name}");
        }

        for (var id = 0; id < isAdded.Length; id++)
        {
            if (!LuaTypes.All[id].NeedsRequire)
                Add(id);
        }

        for (var id = 0; id < isAdded.Length; id++)
            Add(id);

        void AddAll(string module)
        {
            for (var id = 0; id < isAdded.Length; id++)
            {
                if (LuaTypes.All[id] is { NeedsRequire: false } type && type.Module == module)
                    Add(id);
            }
        }

        void AddNamed(string fullName)
        {
            var id = LuaTypes.FindId(fullName);
            if (id < 0)
                throw new InvalidOperationException($"Scripts look for {fullName}, but no visible type has this name.");
            Add(id);
        }

        void Add(int id)
        {
            if (isAdded[id])
                return;

            isAdded[id] = true;
            L.AddType(id);
        }
    }
}
