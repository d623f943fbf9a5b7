/*
 * Deserializes a JSON file into the subclass of T that one of its properties names. Read uses
 * options that SerializerOptions builds once per T, with the subclasses found by reflection. If
 * parsing fails, DescribeUnknownClass reads the file again to see whether the class name is the
 * cause, and the error becomes a BuildException with the path.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Artwork;

/// <summary>Reads files that name a class and set its properties, such as { "drawing": "Button", "width": 120 }.</summary>
internal static class ArtFile
{
    /// <param name="classProperty">The JSON property that names the class, which must derive from <typeparamref name="T"/>.</param>
    public static T Read<T>(string path, string classProperty)
    {
        try
        {
            return ContentJson.Deserialize<T>(File.ReadAllBytes(path), SerializerOptions<T>.GetOrCreate(classProperty));
        }
        catch (Exception error) when (error is JsonException or NotSupportedException)
        {
            throw new BuildException(path, DescribeUnknownClass<T>(path, classProperty) ?? error.Message);
        }
    }

    /// <summary>Returns an error that lists the known classes; null if the file names one of them or can't be read.</summary>
    private static string? DescribeUnknownClass<T>(string path, string classProperty)
    {
        try
        {
            var json = ContentJson.Deserialize<JsonObject>(File.ReadAllBytes(path), JsonSerializerOptions.Default);
            // A missing property gives a null name, which is not among the known ones, so it is
            // reported with the same list.
            var name = json[classProperty]?.ToString();
            var known = FindSubclasses<T>().Select(static found => found.Name).Order(StringComparer.Ordinal).ToArray();
            return known.Contains(name) ? null : $"\"{classProperty}\" must be one of {string.Join(", ", known)}";
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    /// <summary>
    /// Includes indirect subclasses, but only those in the assembly of T.
    /// </summary>
    private static IEnumerable<Type> FindSubclasses<T>() =>
        typeof(T).Assembly.GetTypes().Where(static found => found.IsSubclassOf(typeof(T)) && !found.IsAbstract);

    private static class SerializerOptions<T>
    {
        private static JsonSerializerOptions? s_options;

        /// <summary>
        /// Each T has its own cached options, and they keep the classProperty of the first call, so
        /// all calls for one T must pass the same name. The class property may stand anywhere in
        /// the object, and a misspelled property is an error.
        /// </summary>
        public static JsonSerializerOptions GetOrCreate(string classProperty) => s_options ??= new(JsonSerializerDefaults.Web)
        {
            AllowOutOfOrderMetadataProperties = true,
            UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
            Converters = { new SKColorConverter(), new JsonStringEnumConverter(allowIntegerValues: false) },
            TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { type => AddSubclasses(type, classProperty) } },
        };

        private static void AddSubclasses(JsonTypeInfo type, string classProperty)
        {
            // The modifier runs for the types of nested properties too, but only T itself is
            // chosen by name.
            if (type.Type != typeof(T))
                return;

            type.PolymorphismOptions = new JsonPolymorphismOptions { TypeDiscriminatorPropertyName = classProperty };
            // The simple class name is the value in the file, so it must be unique among the
            // subclasses of T.
            foreach (var derived in FindSubclasses<T>())
                type.PolymorphismOptions.DerivedTypes.Add(new JsonDerivedType(derived, derived.Name));
        }
    }
}
