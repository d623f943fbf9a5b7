using System.Text;

namespace Platform;

/// <summary>Creates the full source of a pass's shaders: shared functions and the pass's properties, followed by its own code.</summary>
internal static class GlslPreamble
{
    public const string ViewBlockName = "View";

    private const string CommonCode = """
        layout(std140) uniform View
        {
            mat4 _ViewProjection;
            mat4 _InverseViewProjection;
            mat4 _View;
            vec4 _CameraPosition;
            vec4 _SunDirection;
            vec4 _SunLight;
            vec4 _AmbientLight;
            vec4 _FogColor;
            vec4 _Fog;
            vec4 _Time;
            vec4 _Screen;
        };

        // Textures, colors and render targets are sRGB; lighting is computed in linear space.
        vec3 ToLinear(vec3 srgb) { return srgb * (srgb * (srgb * 0.305306011 + 0.682171111) + 0.012522878); }

        vec3 ToSrgb(vec3 linear)
        {
            linear = max(linear, vec3(0));
            return max(1.055 * pow(linear, vec3(0.416666667)) - 0.055, vec3(0));
        }

        // Linear sunlight and ambient light on a surface.
        vec3 Daylight(vec3 normal)
        {
            return _AmbientLight.rgb * (0.8 + 0.2 * normal.y) + _SunLight.rgb * max(dot(normal, _SunDirection.xyz), 0.0);
        }

        // Visibility through the fog, from 0 to 1.
        float FogVisibility(vec3 worldPosition)
        {
            float range = distance(worldPosition, _CameraPosition.xyz);
            if (_Fog.w < 0.5)
                return 1.0;
            if (_Fog.w < 1.5)
                return clamp((_Fog.y - range) / max(_Fog.y - _Fog.x, 0.0001), 0.0, 1.0);
            float thickness = range * _Fog.z;
            return exp(_Fog.w < 2.5 ? -thickness : -thickness * thickness);
        }

        // Converts a linear color to sRGB and applies fog.
        vec3 FinalColor(vec3 linear, vec3 worldPosition)
        {
            return mix(_FogColor.rgb, ToSrgb(linear), FogVisibility(worldPosition));
        }


        """;

    private const string CommonVertexCode = """
        #if defined(INSTANCED)
        mat4 WorldMatrix() { return transpose(mat4(aWorldX, aWorldY, aWorldZ, vec4(0, 0, 0, 1))); }
        vec3 ToWorld(vec3 position)
        {
            vec4 point = vec4(position, 1);
            return vec3(dot(aWorldX, point), dot(aWorldY, point), dot(aWorldZ, point));
        }
        #elif defined(SKINNED)
        // For each bone, the first three rows of the matrix from mesh space to world space.
        uniform vec4 _Bones[MAX_BONES * 3];
        mat4 WorldMatrix()
        {
            ivec4 rows = ivec4(aBoneIndices) * 3;
            vec4 x = vec4(0), y = vec4(0), z = vec4(0);
            for (int i = 0; i < 4; i++)
            {
                x += _Bones[rows[i]] * aBoneWeights[i];
                y += _Bones[rows[i] + 1] * aBoneWeights[i];
                z += _Bones[rows[i] + 2] * aBoneWeights[i];
            }
            return transpose(mat4(x, y, z, vec4(0, 0, 0, 1)));
        }
        vec3 ToWorld(vec3 position) { return (WorldMatrix() * vec4(position, 1)).xyz; }
        #else
        uniform mat4 _World;
        mat4 WorldMatrix() { return _World; }
        vec3 ToWorld(vec3 position) { return (_World * vec4(position, 1)).xyz; }
        #endif

        // From mesh space to world space. The result isn't normalized, but perpendicular to the surface even if the scale is uneven.
        vec3 NormalToWorld(vec3 normal)
        {
            // Cofactors point where the inverse transpose does, and also work for flattened objects. Mirroring reverses them.
            mat3 world = mat3(WorldMatrix());
            mat3 cofactors = mat3(cross(world[1], world[2]), cross(world[2], world[0]), cross(world[0], world[1]));
            return cofactors * (dot(world[0], cofactors[0]) < 0.0 ? -normal : normal);
        }

        // From mesh space to clip space.
        vec4 ToClipSpace(vec3 position) { return _ViewProjection * vec4(ToWorld(position), 1); }


        """;

    private const string DefaultVertexCode = """
        out vec3 worldPosition;
        out vec3 normal;
        out vec4 color;
        out vec2 uv;
        out vec2 uv1;

        void main()
        {
            worldPosition = ToWorld(aPosition);
            normal = NormalToWorld(aNormal);
            color = aColor;
            uv = aUv * _MainTex_ST.xy + _MainTex_ST.zw;
            uv1 = aUv1;
            gl_Position = _ViewProjection * vec4(worldPosition, 1);
        }
        """;

    private const string CommonFragmentCode = """
        out vec4 pixel;

        // Linear light on a surface. Lightmaps store half of it so that it can be above 1.
        #ifdef BAKED
        uniform sampler2D _Lightmap;
        uniform vec4 _LightmapScaleOffset;
        vec3 LightAt(vec2 bakedUv, vec3 normal)
        {
            return ToLinear(texture(_Lightmap, bakedUv * _LightmapScaleOffset.xy + _LightmapScaleOffset.zw).rgb) * 2.0;
        }
        #else
        vec3 LightAt(vec2 bakedUv, vec3 normal) { return Daylight(normal); }
        #endif


        """;

    private const string DefaultFragmentInputs = """
        in vec3 worldPosition;
        in vec3 normal;
        in vec4 color;
        in vec2 uv;
        in vec2 uv1;

        """;

    private const string MaskedMain = """

        #undef main
        uniform sampler2D _Mask;
        uniform vec4 _MaskScaleOffset;
        void main()
        {
            DrawUnmasked();
            float visibility = texture(_Mask, gl_FragCoord.xy * _MaskScaleOffset.xy + _MaskScaleOffset.zw).a;

        """;

    public static string CreateVertexShaderSource(ShaderPass pass, ShaderVariant variant)
    {
        var text = CreateHeader(variant);
        var isInstanced = variant.HasFlag(ShaderVariant.Instanced);
        AppendInputs(text, VertexAttributes.Standard);
        if (isInstanced)
            AppendInputs(text, VertexAttributes.InstanceMatrix);
        else if (variant.HasFlag(ShaderVariant.Skinned))
            AppendInputs(text, [VertexAttributes.BoneIndices, VertexAttributes.BoneWeights]);
        text.Append(CommonVertexCode);
        foreach (var property in pass.Properties)
        {
            if (!property.IsInstanced || !isInstanced)
                AppendProperty(text, property);
        }

        if (isInstanced)
            AppendInstancedProperties(text, InstanceLayout.Create(pass));
        AppendMainTextureDefault(text, pass);
        return text.Append(pass.VertexCode ?? DefaultVertexCode).ToString();
    }

    public static string CreateFragmentShaderSource(ShaderPass pass, ShaderVariant variant)
    {
        var text = CreateHeader(variant).Append(CommonFragmentCode);
        foreach (var property in pass.Properties)
        {
            // Only the vertex program can read values per instance.
            if (!property.IsInstanced)
                AppendProperty(text, property);
        }

        AppendMainTextureDefault(text, pass);
        if (pass.VertexCode == null)
            text.Append(DefaultFragmentInputs);
        if (!variant.HasFlag(ShaderVariant.Masked))
            return text.Append(pass.FragmentCode).ToString();

        text.Append("#define main DrawUnmasked\n").Append(pass.FragmentCode);
        return text.Append(MaskedMain).Append(GetMaskingCode(pass.BlendMode)).Append("}\n").ToString();
    }

    public static string GetTexelSizeName(ShaderProperty texture) => texture.Name + "_TexelSize";

    /// <summary>Returns the code that applies a mask's visibility to a pixel, depending on the blend mode.</summary>
    private static string GetMaskingCode(BlendMode blend) => blend switch
    {
        BlendMode.None => "if (visibility < 0.5) discard;",
        BlendMode.Premultiplied => "pixel *= visibility;",
        BlendMode.Multiply => "pixel = mix(vec4(1), pixel, visibility);",
        _ => "pixel.a *= visibility;",
    };

    private static StringBuilder CreateHeader(ShaderVariant variant)
    {
        var text = new StringBuilder("#version 330 core\n", 4096);
        if (variant.HasFlag(ShaderVariant.Instanced))
            text.Append("#define INSTANCED\n");
        if (variant.HasFlag(ShaderVariant.Baked))
            text.Append("#define BAKED\n");
        if (variant.HasFlag(ShaderVariant.Skinned))
            text.Append($"#define SKINNED\n#define MAX_BONES {Mesh.MaxBones}\n");
        return text.Append(CommonCode);
    }

    private static void AppendInputs(StringBuilder text, ReadOnlySpan<VertexAttribute> inputs)
    {
        foreach (var input in inputs)
            text.Append($"layout(location = {input.Slot}) in vec{input.ComponentCount} {input.Name};\n");
    }

    private static void AppendProperty(StringBuilder text, ShaderProperty property)
    {
        var type = property.Kind switch
        {
            ShaderValueKind.Float => "float",
            ShaderValueKind.Vector => "vec4",
            ShaderValueKind.Matrix => "mat4",
            _ => "sampler2D",
        };
        var length = property.ArrayLength > 0 ? $"[{property.ArrayLength}]" : "";
        text.Append($"uniform {type} {property.Name}{length};\n");
        if (property.Kind == ShaderValueKind.Texture)
            text.Append($"uniform vec4 {GetTexelSizeName(property)};\nuniform vec4 {property.Name}_ST;\n");
    }

    /// <summary>
    /// Defines the main texture's scale and offset for shaders without a main texture, since the default vertex program reads them.
    /// </summary>
    private static void AppendMainTextureDefault(StringBuilder text, ShaderPass pass)
    {
        foreach (var property in pass.Properties)
        {
            if (property.Name == "_MainTex")
                return;
        }

        text.Append("const vec4 _MainTex_ST = vec4(1, 1, 0, 0);\n");
    }

    /// <summary>
    /// Defines the name of each instanced property as the vertex attribute that holds its value, four floats per attribute.
    /// </summary>
    private static void AppendInstancedProperties(StringBuilder text, InstanceLayout layout)
    {
        AppendInputs(text, VertexAttributes.InstanceProperties.AsSpan(0, layout.PropertySlotCount));
        foreach (var (property, index) in layout.Properties)
        {
            var component = property.Kind == ShaderValueKind.Float ? "." + "xyzw"[index % 4] : "";
            text.Append($"#define {property.Name} {VertexAttributes.InstanceProperties[index / 4].Name}{component}\n");
        }
    }
}
