using System.Linq.Expressions;

namespace Platform;

/// <summary>Creates objects of one type and copies their stored members. The code is compiled on first use.</summary>
internal sealed class TypeCopier
{
    private static readonly Dictionary<Type, TypeCopier> s_copiers = [];

    private TypeCopier(Type type)
    {
        CreateInstance = Expression.Lambda<Func<object>>(Expression.Convert(Expression.New(type), typeof(object))).Compile();
        CopyMembers = CompileCopyAction(type);
    }

    public Func<object> CreateInstance { get; }

    public CopyAction CopyMembers { get; }

    /// <summary>Main thread only.</summary>
    public static TypeCopier Get(Type type)
    {
        if (!s_copiers.TryGetValue(type, out var copier))
            s_copiers[type] = copier = new TypeCopier(type);
        return copier;
    }

    private static CopyAction CompileCopyAction(Type type)
    {
        var from = Expression.Parameter(typeof(object));
        var to = Expression.Parameter(typeof(object));
        var map = Expression.Parameter(typeof(CopyMap));
        var steps = new List<Expression>();
        foreach (var member in SavedTypes.GetMembers(type))
        {
            var (source, target) = (CreateMemberAccess(from, type, member), CreateMemberAccess(to, type, member));
            steps.Add(member.IsReadOnly
                ? Expression.Call(((Action<object, object, CopyMap>)FillCopy).Method, source, target, map)
                : Expression.Assign(target, CreateCopyExpression(source, member.Type, map)));
        }

        steps.Add(Expression.Empty());
        return Expression.Lambda<CopyAction>(Expression.Block(steps), from, to, map).Compile();
    }

    private static void FillCopy(object from, object to, CopyMap map) => Get(from.GetType()).CopyMembers(from, to, map);

    private static MemberExpression CreateMemberAccess(Expression owner, Type type, SavedMember member)
    {
        // Expression.Unbox refers to the boxed struct itself. Expression.Convert would change a copy.
        var typed = type.IsValueType ? Expression.Unbox(owner, type) : Expression.Convert(owner, member.Info.DeclaringType!);
        return Expression.MakeMemberAccess(typed, member.Info);
    }

    private static Expression CreateCopyExpression(Expression value, Type type, Expression map)
    {
        if (SavedTypes.GetKind(type) == SavedKind.Plain)
            return value;

        var copier = typeof(ValueCopier<>).MakeGenericType(type).GetField(nameof(ValueCopier<>.Copy))!;
        return Expression.Invoke(Expression.Field(null, copier), value, map);
    }

    public delegate void CopyAction(object from, object to, CopyMap map);
}
