using System.Collections.Concurrent;
using System.Reflection;
using System.Xml;
using GameEngine.SceneNS;

namespace GameEngine.Utils;

// Reads and writes whole objects, with an attribute for each public property.
public static partial class XMLUtils
{
    private static readonly ConcurrentDictionary<Type, PropertyInfo[]> s_properties = new();
    private static readonly object s_unknown = new();

    /// <param name="xml">Unused.</param>
    public static void setNodeAttributeByClass(object class_obj, XmlDocument? xml, XmlElement node)
    {
        foreach (var property in PropertiesOf(class_obj))
        {
            var name = property.Name;
            switch (property.GetValue(class_obj))
            {
                case int value:
                    setNodeAttributeInt(node, name, value);
                    break;
                case byte value:
                    setNodeAttributeByte(node, name, value);
                    break;
                case string value:
                    setNodeAttributeStr(node, name, value);
                    break;
                case float value:
                    setNodeAttributeFloat(node, name, value);
                    break;
                case bool value:
                    setNodeAttributeBool(node, name, value);
                    break;
                case Vector2i value:
                    setNodeAttributeVector2i(node, name, value);
                    break;
                case Vector3i value:
                    setNodeAttributeVector3i(node, name, value);
                    break;
                case Vector2 value:
                    setNodeAttributeVector2(node, name, value);
                    break;
                case Vector3 value:
                    setNodeAttributeVector3(node, name, value);
                    break;
                case Vector4 value:
                    setNodeAttributeVector4(node, name, value);
                    break;
                case null when property.PropertyType == typeof(string):
                    setNodeAttributeStr(node, name, "");
                    break;
                default:
                    ReportUnknown(name);
                    break;
            }
        }
    }

    /// <summary>Reads an object's properties. Without an attribute, vectors become zero; other properties keep their value.</summary>
    public static void getNodeAttributeByClass(object class_obj, XmlElement node)
    {
        foreach (var property in PropertiesOf(class_obj))
        {
            var name = property.Name;
            object? read = property.GetValue(class_obj) switch
            {
                int value => getNodeAttributeInt(node, name, value),
                byte value => getNodeAttributeByte(node, name, value),
                string value => getNodeAttributeStr(node, name, value),
                float value => getNodeAttributeFloat(node, name, value),
                bool value => getNodeAttributeBool(node, name, value),
                Vector2i => getNodeAttributeVector2i(node, name, Vector2i.zero),
                Vector3i => getNodeAttributeVector3i(node, name, Vector3i.zero),
                Vector2 => getNodeAttributeVector2(node, name, Vector2.Zero),
                Vector3 => getNodeAttributeVector3(node, name, Vector3.Zero),
                Vector4 => getNodeAttributeVector4(node, name, Vector4.Zero),
                null when property.PropertyType == typeof(string) => Find(node, name),
                _ => s_unknown,
            };
            if (ReferenceEquals(read, s_unknown))
                ReportUnknown(name);
            else
                property.SetValue(class_obj, read);
        }
    }

    private static PropertyInfo[] PropertiesOf(object record) =>
        s_properties.GetOrAdd(record.GetType(), static type => type.GetProperties(BindingFlags.Instance | BindingFlags.Public));

    private static void ReportUnknown(string property) => GameLogger.Error("不支持的数据类型:{0}", property);
}
