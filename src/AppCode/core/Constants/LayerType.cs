using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace GameEngine.Utils;

/// <summary>The names of the layers. "starSoulScene", "starSoulUI" and "holidom" aren't registered, since nothing uses them.</summary>
[LuaVisible]
public static class LayerType
{
    public const string LAYER_DEFAULT = "Default";
    public const string LAYER_HERO = "hero";
    public const string LAYER_MAIN_ROLE = "mainRole";
    public const string LAYER_MONSTER = "monster";
    public const string LAYER_SCENE = "scene";
    public const string LAYER_GROUND = "Ground";
    public const string LAYER_BOUND = "Bound";
    public const string LAYER_WALKABLE = "Walkable";
    public const string LAYER_BLOCKWALL = "blockWall";
    public const string LAYER_DROPITEM = "dropItem";
    public const string LAYER_IGNOREMON = "ignoreMon";
    public const string LAYER_GRONDEL = "GRONDEL";
    public const string LAYER_MAP_SHADOW = "MapShadow";
    public const string LAYER_UI = "UI";
    public const string LAYER_UI_LOW = "LowUI";
    public const string LAYER_UI_MIDDLE = "MiddleUI";
    public const string LAYER_UI_TOP = "TopUI";
    public const string LAYER_UI_MIDDLEP = "MiddleUIP";
    public const string LAYER_UI_0 = "UI_0";
    public const string LAYER_TIPLAYER = "tipLayer";
    public const string LAYER_NOVICE_GUIDER = "NoviceGuider";
    public const string LAYER_UIEFFECT = "UIEffect";
    public const string LAYER_STARSOULSCENE = "starSoulScene";
    public const string LAYER_STARSOULUI = "starSoulUI";
    public const string LAYER_AROBJECT = "ARObject";
    public const string LAYER_ARGROUND = "ARGround";
    public const string LAYER_HOLIDOM = "holidom";
    public const string LAYER_REMOTE = "remote";
    public const string LAYER_UI_2 = "UI_2";
    public const string MODEL_LAYER = "Model";
    public const string MAPOBJECT_LAYER = "MapObject";
    public const string HEXGRID_LAYER = "HexGrid";
    public const string LAYER_STORYMODEL = "storyModel";
    public const string LAYER_SLICE_SCENE = "SliceScene";

    /// <summary>The layer of the plane that receives touches in 3D scenes.</summary>
    private const string TouchPlaneLayer = "T4M";

    /// <summary>A mask with the layer's bit. An unknown name yields the mask of the last layer.</summary>
    public static int GetLayerMask(string layerName) => 1 << Layers.IndexOf(layerName);

    /// <summary>Registers the layers before any game code looks one up.</summary>
    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "Scenes, tests and the content builder need the same numbers.")]
    internal static void RegisterLayers()
    {
        ReadOnlySpan<string> names =
        [
            LAYER_DEFAULT, LAYER_HERO, LAYER_MAIN_ROLE, LAYER_MONSTER, LAYER_SCENE, LAYER_UI, LAYER_GROUND, LAYER_BOUND,
            LAYER_WALKABLE, LAYER_BLOCKWALL, LAYER_DROPITEM, LAYER_IGNOREMON, LAYER_GRONDEL, LAYER_MAP_SHADOW,
            LAYER_UI_LOW, LAYER_UI_MIDDLE, LAYER_UI_TOP, LAYER_UI_MIDDLEP, LAYER_UI_0, LAYER_UI_2, LAYER_TIPLAYER,
            LAYER_NOVICE_GUIDER, LAYER_UIEFFECT, LAYER_AROBJECT, LAYER_ARGROUND, LAYER_REMOTE, MODEL_LAYER,
            MAPOBJECT_LAYER, HEXGRID_LAYER, LAYER_STORYMODEL, LAYER_SLICE_SCENE, TouchPlaneLayer,
        ];
        for (var layer = 0; layer < names.Length; layer++)
            Layers.SetName(layer, names[layer]);
    }
}
