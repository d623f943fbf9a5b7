using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>A point at which an effect is played while it is in view.</summary>
public sealed class BigMap3DEffectPoint : BigMap3DBasePoint
{
    /// <summary>Name of the effect, or empty.</summary>
    public string effect = "";

    public override bool IsKeyPoint() => false;

    internal override void Read(DataReader reader)
    {
        base.Read(reader);
        effect = reader.ReadString();
    }

    internal override void Write(BinaryWriter writer)
    {
        base.Write(writer);
        writer.WriteText(effect);
    }

    internal override void Read(XmlElement element)
    {
        base.Read(element);
        effect = XMLUtils.getNodeAttributeStr(element, "effect", "");
    }

    internal override void Write(XmlElement element)
    {
        base.Write(element);
        XMLUtils.setNodeAttributeStr(element, "effect", effect);
    }
}
