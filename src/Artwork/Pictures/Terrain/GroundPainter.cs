using SkiaSharp;

namespace Artwork;

/// <summary>Paints tileable ground textures with brush strokes. There are two for each type, which shaders blend across the land.</summary>
internal static class GroundPainter
{
    /// <param name="isSecondTexture">Whether to paint the second texture, which has more details such as flowers.</param>
    public static TileableCanvas Paint(Ground ground, Season season, bool isSecondTexture, int size)
    {
        var canvas = new TileableCanvas(size, (int)ground * 10 + (int)season * 2 + (isSecondTexture ? 1 : 0));
        var colors = GroundColors.Get(ground, season, isSecondTexture);
        if (ground == Ground.Water)
        {
            PaintWater(canvas, season, isSecondTexture);
            return canvas;
        }

        // Between the stones there is grass.
        var below = ground == Ground.Rock ? GroundColors.Get(Ground.Meadow, season, isSecondTexture) : colors;
        if (ground == Ground.Snow || season == Season.Winter)
            PaintSnowBase(canvas, below, ground, isSecondTexture);
        else
            PaintBase(canvas, below, ground, isSecondTexture);
        switch (ground)
        {
            case Ground.Meadow:
                PaintGrass(canvas, colors, season, isSecondTexture);
                break;
            case Ground.Woods:
                PaintForestFloor(canvas, colors, isSecondTexture);
                break;
            case Ground.Heath:
                PaintHeath(canvas, colors, isSecondTexture);
                break;
            case Ground.Earth:
                PaintEarth(canvas, colors, isSecondTexture);
                break;
            case Ground.Sand:
                PaintSand(canvas, colors, isSecondTexture);
                break;
            case Ground.Snow:
                PaintSnow(canvas, colors, isSecondTexture);
                break;
            case Ground.Rock:
                PaintScree(canvas, colors, below, season);
                break;
        }

        return canvas;
    }

    /// <summary>Paints the mottled base layer.</summary>
    private static void PaintBase(TileableCanvas canvas, GroundColors colors, Ground ground, bool isVariationTexture)
    {
        var broad = new TileableNoise((uint)ground * 7 + (isVariationTexture ? 3u : 1u));
        var fine = new TileableNoise((uint)ground * 7 + 5);
        var (dark, middle, light) = (ColorMath.ToVector(colors.Dark), ColorMath.ToVector(colors.Middle), ColorMath.ToVector(colors.Light));
        canvas.Fill((u, v) =>
        {
            var tone = broad.SampleFractal(u, v, 3, 4) * 0.5f + fine.SampleFractal(u, v, 24, 3) * 0.25f;
            return tone < 0 ? Vector3.Lerp(middle, dark, Math.Min(-tone, 1) * 0.8f) : Vector3.Lerp(middle, light, Math.Min(tone, 1) * 0.8f);
        });

        for (var i = 0; i < 260; i++)
        {
            var color = PickColor(canvas, colors).WithAlpha((byte)canvas.Random(14, 40));
            canvas.DrawOval(canvas.GetRandomPosition(), canvas.Random(12, 46), canvas.Random(8, 26), canvas.Random(0, 180), color);
        }
    }

    /// <summary>Paints snow drifts, with shadows on the side away from the sun.</summary>
    private static void PaintSnowBase(TileableCanvas canvas, GroundColors colors, Ground ground, bool isVariationTexture)
    {
        var noise = new TileableNoise((uint)ground * 7 + (isVariationTexture ? 3u : 1u));
        var (dark, middle, light) = (ColorMath.ToVector(colors.Dark), ColorMath.ToVector(colors.Middle), ColorMath.ToVector(colors.Light));
        const float step = 0.014f;
        canvas.Fill((u, v) =>
        {
            var tone = (HeightAt(u + step, v + step) - HeightAt(u, v)) * 3.2f;
            return Vector3.Lerp(middle, tone < 0 ? dark : light, Math.Min(MathF.Abs(tone), 1));
        });

        float HeightAt(float u, float v) => noise.SampleFractal(u + v + 0.03f * noise.Sample(u, v, 9), v, 5, 3);
    }

    private static void PaintGrass(TileableCanvas canvas, GroundColors colors, Season season, bool isVariationTexture)
    {
        if (season == Season.Winter)
            return;

        // Tufts from dark to light, as a painter would add them.
        for (var layer = 0; layer < 3; layer++)
        {
            var color = layer == 0 ? colors.Dark : layer == 1 ? colors.Middle : colors.Light;
            for (var i = 0; i < 620; i++)
                PaintTuft(canvas, canvas.GetRandomPosition(), color, canvas.Random(7, 15));
        }

        switch (season)
        {
            case Season.Spring or Season.Summer when isVariationTexture:
                ScatterSpots(canvas, 26, 7, colors.Accent, 1.5f, 2.6f);
                ScatterSpots(canvas, 14, 6, season == Season.Spring ? new SKColor(0xE7, 0x9E, 0xB6) : new SKColor(0xD8, 0x6A, 0x4C), 1.4f, 2.3f);
                break;
            case Season.Autumn:
                ScatterSpots(canvas, isVariationTexture ? 60 : 16, 7, colors.Accent, 1.6f, 3);
                break;
        }
    }

    /// <summary>Paints fallen leaves, moss and ferns.</summary>
    private static void PaintForestFloor(TileableCanvas canvas, GroundColors colors, bool isVariationTexture)
    {
        for (var i = 0; i < 900; i++)
        {
            var color = i % 5 == 0 ? colors.Accent : PickColor(canvas, colors);
            canvas.DrawOval(
                canvas.GetRandomPosition(), canvas.Random(2, 5), canvas.Random(1.5f, 3), canvas.Random(0, 180), color.WithAlpha(150));
        }

        for (var i = 0; i < (isVariationTexture ? 420 : 160); i++)
            PaintTuft(canvas, canvas.GetRandomPosition(),
                ColorMath.Mix(colors.Light, colors.Dark, canvas.Random(0, 0.7f)), canvas.Random(6, 13));
    }

    /// <summary>Paints low, round shrubs, some of them in bloom.</summary>
    private static void PaintHeath(TileableCanvas canvas, GroundColors colors, bool isVariationTexture)
    {
        for (var i = 0; i < 420; i++)
        {
            var (position, size) = (canvas.GetRandomPosition(), canvas.Random(5, 15));
            var color = canvas.Random(0, 1) < (isVariationTexture ? 0.45f : 0.12f) ? colors.Accent : PickColor(canvas, colors);
            canvas.DrawOval(position + new Vector2(1, 2), size, size * 0.6f, 0, colors.Dark.WithAlpha(120));
            for (var j = 0; j < 9; j++)
            {
                var spot = position + new Vector2(canvas.Random(-size, size), canvas.Random(-size, size) * 0.6f);
                var tone = ColorMath.Mix(color, colors.Light, canvas.Random(0, 0.4f));
                canvas.DrawOval(spot, canvas.Random(1.5f, 3.4f), canvas.Random(1.2f, 2.4f), canvas.Random(0, 180), tone);
            }
        }
    }

    private static void PaintEarth(TileableCanvas canvas, GroundColors colors, bool isVariationTexture)
    {
        for (var i = 0; i < 900; i++)
        {
            var end = new Vector2(canvas.Random(6, 22), canvas.Random(-3, 3));
            canvas.DrawStroke(canvas.GetRandomPosition(), end, canvas.Random(-0.2f, 0.2f), canvas.Random(1, 3),
                PickColor(canvas, colors).WithAlpha(110));
        }

        for (var i = 0; i < 80; i++)
            canvas.DrawStone(canvas.GetRandomPosition(), canvas.Random(1.5f, 4), PickColor(canvas, colors));
        for (var i = 0; i < (isVariationTexture ? 260 : 60); i++)
            PaintTuft(canvas, canvas.GetRandomPosition(),
                ColorMath.Mix(colors.Accent, colors.Dark, canvas.Random(0, 0.5f)), canvas.Random(5, 11));
    }

    private static void PaintSand(TileableCanvas canvas, GroundColors colors, bool isVariationTexture)
    {
        for (var i = 0; i < (isVariationTexture ? 340 : 200); i++)
        {
            var position = canvas.GetRandomPosition();
            var end = new Vector2(canvas.Random(26, 70), canvas.Random(-8, 8));
            var bend = canvas.Random(-0.22f, 0.22f);
            canvas.DrawStroke(position + new Vector2(0, 1.6f), end, bend, 1.6f, colors.Dark.WithAlpha(60));
            canvas.DrawStroke(position, end, bend, 1.8f, colors.Light.WithAlpha(120));
        }

        for (var i = 0; i < (isVariationTexture ? 70 : 24); i++)
            canvas.DrawStone(canvas.GetRandomPosition(), canvas.Random(1.2f, 2.8f),
                ColorMath.Mix(colors.Accent, colors.Light, canvas.Random(0, 0.8f)));
    }

    private static void PaintSnow(TileableCanvas canvas, GroundColors colors, bool isVariationTexture)
    {
        for (var i = 0; i < 160; i++)
        {
            var position = canvas.GetRandomPosition();
            var end = new Vector2(canvas.Random(30, 90), canvas.Random(-14, 14));
            canvas.DrawStroke(position, end, canvas.Random(-0.2f, 0.2f), canvas.Random(3, 8),
                (i % 2 == 0 ? colors.Light : colors.Dark).WithAlpha(60));
        }

        ScatterSpots(canvas, isVariationTexture ? 40 : 20, 5, colors.Accent, 0.8f, 1.4f);
    }

    private static void PaintScree(TileableCanvas canvas, GroundColors colors, GroundColors grass, Season season)
    {
        for (var i = 0; i < 900 && season != Season.Winter; i++)
            PaintTuft(canvas, canvas.GetRandomPosition(), PickColor(canvas, grass), canvas.Random(6, 12));
        for (var i = 0; i < (season == Season.Winter ? 90 : 260); i++)
            canvas.DrawStone(canvas.GetRandomPosition(), MathF.Pow(canvas.Random(0, 1), 3) * 11 + 2, PickColor(canvas, colors));
    }

    /// <summary>
    /// Paints the first texture with caustics, and the second one with the crests of small waves, both in the red channel.
    /// </summary>
    /// <remarks>The green channel of the first texture determines how cold the water looks.</remarks>
    private static void PaintWater(TileableCanvas canvas, Season season, bool isVariationTexture)
    {
        if (isVariationTexture)
            PaintWaveCrests(canvas);
        else
            PaintCaustics(canvas, season switch { Season.Winter => 1, Season.Autumn => 0.4f, Season.Spring => 0.15f, _ => 0 });
    }

    private static void PaintWaveCrests(TileableCanvas canvas)
    {
        canvas.Fill(static (_, _) => Vector3.Zero);
        for (var i = 0; i < 46; i++)
        {
            var position = canvas.GetRandomPosition();
            var length = canvas.Random(16, 40);
            var strength = (byte)canvas.Random(90, 255);
            canvas.DrawStroke(position, new Vector2(length, 0), 0.22f, 2.6f, SKColors.White.WithAlpha(strength));
            canvas.DrawStroke(position + new Vector2(length, 0), new Vector2(length * 0.7f, -1), 0.22f, 1.8f,
                SKColors.White.WithAlpha((byte)(strength * 0.6f)));
        }
    }

    /// <summary>Paints caustics: bright lines at the borders between the cells of a Voronoi diagram.</summary>
    private static void PaintCaustics(TileableCanvas canvas, float coldness)
    {
        const int cells = 8;
        var spots = new Vector2[cells * cells];
        for (var i = 0; i < spots.Length; i++)
            spots[i] = new Vector2(i % cells + canvas.Random(0.1f, 0.9f), i / cells + canvas.Random(0.1f, 0.9f));
        canvas.Fill((u, v) =>
        {
            var position = new Vector2(u, v) * cells;
            var (nearest, next) = (9f, 9f);
            for (var i = 0; i < 9; i++)
            {
                var (x, y) = ((int)position.X + i % 3 - 1, (int)position.Y + i / 3 - 1);
                var (column, row) = ((x + cells) % cells, (y + cells) % cells);
                var distance = Vector2.Distance(position, spots[row * cells + column] + new Vector2(x - column, y - row));
                (nearest, next) = distance < nearest ? (distance, nearest) : (nearest, Math.Min(next, distance));
            }

            return new Vector3(MathF.Pow(Interpolation.SmoothStep(0.3f, 0, next - nearest), 1.5f), coldness, 0);
        });
    }

    private static void PaintTuft(TileableCanvas canvas, Vector2 position, SKColor color, float length)
    {
        for (var blade = -1; blade <= 1; blade++)
        {
            var end = new Vector2(blade * length * 0.42f + canvas.Random(-2, 2), -length * canvas.Random(0.7f, 1.1f));
            canvas.DrawStroke(position + new Vector2(blade * 1.5f, 0), end, -0.15f * blade, canvas.Random(1.2f, 2.2f),
                color.WithAlpha((byte)(color.Alpha * 0.8f)));
        }
    }

    private static void ScatterSpots(TileableCanvas canvas, int groupCount, int spotsPerGroup, SKColor color, float minSize, float maxSize)
    {
        for (var group = 0; group < groupCount; group++)
        {
            var center = canvas.GetRandomPosition();
            for (var i = 0; i < spotsPerGroup; i++)
            {
                var size = canvas.Random(minSize, maxSize);
                var position = center + new Vector2(canvas.Random(-18, 18), canvas.Random(-14, 14));
                canvas.DrawOval(position, size, size * 0.8f, canvas.Random(0, 180),
                    ColorMath.Mix(color, SKColors.Black, canvas.Random(0, 0.16f)));
            }
        }
    }

    private static SKColor PickColor(TileableCanvas canvas, GroundColors colors)
    {
        var tone = canvas.Random(0, 2);
        return tone < 1 ? ColorMath.Mix(colors.Dark, colors.Middle, tone) : ColorMath.Mix(colors.Middle, colors.Light, tone - 1);
    }
}
