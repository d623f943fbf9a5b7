using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A position at which an action plays its effect.</summary>
public sealed class EFF
{
    private static readonly Vector3 s_colliderSize = new(2);

    public int inst_order;
    public string? effect_name;

    /// <summary>Relative to the action's center.</summary>
    public Vector3 postion;
    public Vector3 scale;


    private IPreviewEffect? _previewEffect;
    private SceneObject? _collider;

    /// <summary>The name of the collider that identifies the effect in the preview.</summary>
    public string real_name => $"{effect_name}_{inst_order}";

    internal static EFF CreateByFile(DataReader reader) => new()
    {
        inst_order = reader.ReadInt32(),
        effect_name = reader.ReadString(),
        postion = reader.ReadVector3(),
        scale = reader.ReadVector3(),
    };

    internal static EFF CreateByXml(XmlElement node) => new()
    {
        inst_order = XMLUtils.getNodeAttributeInt(node, "inst_order", 0),
        effect_name = XMLUtils.getNodeAttributeStr(node, "effect_name", ""),
        postion = XMLUtils.getNodeAttributeVector3(node, "postion", Vector3.Zero),
        scale = XMLUtils.getNodeAttributeVector3(node, "scale", Vector3.Zero),
    };

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(inst_order);
        writer.WriteText(effect_name);
        writer.Write(postion);
        writer.Write(scale);
    }

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "inst_order", inst_order);
        XMLUtils.setNodeAttributeStr(node, "effect_name", effect_name ?? "");
        XMLUtils.setNodeAttributeVector3(node, "postion", postion);
        XMLUtils.setNodeAttributeVector3(node, "scale", scale);
    }

    /// <summary>
    /// Plays the effect in the preview and adds a collider so that it can be selected. Does nothing if it is already playing.
    /// </summary>
    internal void Show(Vector3 position)
    {
        if (_previewEffect != null || ITemplatePreview.Current is not { } host || effect_name == null)
            return;

        _previewEffect = host.AddEffect(effect_name);
        _collider = new SceneObject(real_name) { Layer = Layers.IndexOf(LayerType.LAYER_GRONDEL) };
        _collider.AddComponent<BoxCollider>().Size = s_colliderSize;
        _collider.Transform.SetParent(_previewEffect.Root.Transform, false);
        _previewEffect.SetPosition(position);
        _previewEffect.SetScale(scale);
    }

    internal void MovePreview(Vector3 position) => _previewEffect?.SetPosition(position);

    internal void SetScale(Vector3 newScale)
    {
        scale = newScale;
        _previewEffect?.SetScale(newScale);
    }

    internal void Hide()
    {
        if (_collider != null)
            _collider.DestroyNow();
        _collider = null;
        _previewEffect?.Remove();
        _previewEffect = null;
    }
}
