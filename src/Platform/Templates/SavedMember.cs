using System.Reflection;

namespace Platform;

/// <summary>A field or property that templates store.</summary>
internal sealed class SavedMember(MemberInfo member)
{
    public string Name => Info.Name;

    public MemberInfo Info { get; } = member;

    public Type Type { get; } = member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;

    /// <summary>Whether the property has no setter. Reading and copying fill its existing object instead of replacing it.</summary>
    public bool IsReadOnly { get; } = member is PropertyInfo { CanWrite: false };

    public object? Get(object owner) => Info is FieldInfo field ? field.GetValue(owner) : ((PropertyInfo)Info).GetValue(owner);

    public void Set(object owner, object? value)
    {
        if (Info is FieldInfo field)
            field.SetValue(owner, value);
        else
            ((PropertyInfo)Info).SetValue(owner, value);
    }
}
