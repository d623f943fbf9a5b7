using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Artwork;

/// <summary>Reads files that name a class and set its properties, such as { "drawing": "Button", "width": 120 }.</summary>
internal static class ArtFile
{
    /// <param name="kind">The property with the name of the class, which must derive from <typeparamref name="T"/>.</param>
    public static T Read<T>(string path, string kind)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllBytes(path), Options<T>.For(kind))!;
        }
        catch (Exception error) when (error is JsonException or NotSupportedException)
        {
            throw new BuildException(path, DescribeUnknownClass<T>(path, kind) ?? error.Message);
        }
    }

    /// <summary>Returns an error that lists the known classes; null if the file names one of them or can't be read.</summary>
    private static string? DescribeUnknownClass<T>(string path, string kind)
    {
        try
        {
            var name = JsonNode.Parse(File.ReadAllBytes(path))?[kind]?.ToString();
            var known = FindClasses<T>().Select(static found => found.Name).Order(StringComparer.Ordinal).ToArray();
            return known.Contains(name) ? null : $"\"{kind}\" must be one of {string.Join(", ", known)}";
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    private static IEnumerable<Type> FindClasses<T>() =>
        typeof(T).Assembly.GetTypes().Where(static found => found.IsSubclassOf(typeof(T)) && !found.IsAbstract);

    private static class Options<T>
    {
        private static JsonSerializerOptions? s_value;

        public static JsonSerializerOptions For(string kind) => s_value ??= new(JsonSerializerDefaults.Web)
        {
            AllowOutOfOrderMetadataProperties = true,
            UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
            Converters = { new SKColorConverter(), new JsonStringEnumConverter() },
            TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { type => AddClasses(type, kind) } },
        };

        private static void AddClasses(JsonTypeInfo type, string kind)
        {
            if (type.Type != typeof(T))
                return;

            type.PolymorphismOptions = new JsonPolymorphismOptions { TypeDiscriminatorPropertyName = kind };
            foreach (var derived in FindClasses<T>())
                type.PolymorphismOptions.DerivedTypes.Add(new JsonDerivedType(derived, derived.Name));
        }
    }
}
