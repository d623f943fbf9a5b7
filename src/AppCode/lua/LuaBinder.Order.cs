// The order in which types are registered. Types that aren't listed here come last.
internal static partial class LuaBinder
{
    /// <summary>Stands for all remaining types of a module, in the order of their IDs.</summary>
    private const string All = "*";

    private static readonly (string Module, string Names)[] s_order =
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
}
