using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace AppCode.Generators.Analyzers;

/// <summary>Reports null checks such as "?." on engine objects. Unlike ==, they don't treat a destroyed object as null.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class EngineObjectNullCheckAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor s_rule = new(
        "NULL001",
        "A null check that misses destroyed objects",
        "'{0}' doesn't treat a destroyed {1} as null; write {2} instead",
        "Correctness",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    private static readonly ImmutableArray<OperationKind> s_nullCheckOperations =
    [
        OperationKind.ConditionalAccess,
        OperationKind.Coalesce,
        OperationKind.CoalesceAssignment,
        OperationKind.ConstantPattern,
        OperationKind.RecursivePattern,
    ];

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [s_rule];

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(static start =>
        {
            var engineObject = start.Compilation.GetTypeByMetadataName("Platform.EngineObject");
            if (engineObject != null)
                start.RegisterOperationAction(operation => CheckOperation(operation, engineObject), s_nullCheckOperations);
        });
    }

    private static void CheckOperation(OperationAnalysisContext context, INamedTypeSymbol engineObjectType)
    {
        var (tested, text, instead) = context.Operation switch
        {
            IConditionalAccessOperation access =>
                (access.Operation.Type, "?.", "'if (x != null)' or 'x != null ? x.Member : …'"),
            ICoalesceOperation coalesce =>
                (coalesce.Value.Type, "??", "'x != null ? x : …'"),
            ICoalesceAssignmentOperation assignment =>
                (assignment.Target.Type, "??=", "'if (x == null) x = …'"),
            IConstantPatternOperation { Value.ConstantValue: { HasValue: true, Value: null } } constant =>
                (constant.InputType, "is null", "'x == null' or 'x != null'"),
            IRecursivePatternOperation pattern when IsNotNullPattern(pattern) =>
                (pattern.InputType, "is { }", "'x != null'"),
            _ => default,
        };

        if (tested != null && DerivesFrom(tested, engineObjectType))
            context.ReportDiagnostic(Diagnostic.Create(s_rule, context.Operation.Syntax.GetLocation(), text, tested.Name, instead));
    }

    private static bool IsNotNullPattern(IRecursivePatternOperation pattern) =>
        pattern.PropertySubpatterns.IsEmpty && pattern.DeconstructionSubpatterns.IsEmpty
        && SymbolEqualityComparer.Default.Equals(pattern.MatchedType, pattern.InputType);

    private static bool DerivesFrom(ITypeSymbol type, INamedTypeSymbol baseType)
    {
        if (type is ITypeParameterSymbol parameter)
            return parameter.ConstraintTypes.Any(constraint => DerivesFrom(constraint, baseType));

        for (var current = type; current != null; current = current.BaseType)
        {
            if (SymbolEqualityComparer.Default.Equals(current, baseType))
                return true;
        }

        return false;
    }
}
