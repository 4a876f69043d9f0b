using System.Globalization;

namespace Quellor.Engine;

/// <summary>A colour as it is authored: sRGB, not premultiplied. Parts above 1 glow.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1f)
{
    public static readonly Color White = new(1f, 1f, 1f);
    public static readonly Color Black = new(0f, 0f, 0f);
    public static readonly Color Clear = new(0f, 0f, 0f, 0f);

    private const int Steps = 1024;

    /// <summary>Linear light in even steps from 0 to 1, and one beyond the last.</summary>
    private static readonly float[] Curve = [.. Enumerable.Range(0, Steps + 2).Select(static step => MathF.Pow(((float)step / Steps + 0.055f) / 1.055f, 2.4f))];

    /// <summary>From "#RRGGBB" or "#RRGGBBAA", with or without the sign. Unreadable text gives white.</summary>
    public static Color Hex(string text) => TryHex(text, out var color) ? color : White;

    /// <summary>"#ffc740", as rich texts want it.</summary>
    public string ToHex()
    {
        static int Byte(float part) => (int)MathF.Round(Math.Clamp(part, 0f, 1f) * 255f);
        return $"#{Byte(R):x2}{Byte(G):x2}{Byte(B):x2}";
    }

    public static bool TryHex(ReadOnlySpan<char> text, out Color color)
    {
        color = White;
        text = text.TrimStart('#');
        if (text.Length is not (6 or 8) || !uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bits)) return false;
        if (text.Length == 6) bits = (bits << 8) | 0xFF;
        color = FromBytes((byte)(bits >> 24), (byte)(bits >> 16), (byte)(bits >> 8), (byte)bits);
        return true;
    }

    public static Color FromBytes(byte r, byte g, byte b, byte a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    /// <summary>The other way of <see cref="ToBytes"/>.</summary>
    public static Color FromBytes(uint bytes) => FromBytes((byte)bytes, (byte)(bytes >> 8), (byte)(bytes >> 16), (byte)(bytes >> 24));

    /// <summary>
    /// The colour of a glowing body: 1900 is a candle, 6500 daylight, 10000 a clear northern sky. Paler than instruments say, as eyes get used to it.
    /// </summary>
    public static Color Kelvin(float kelvin)
    {
        var t = Math.Clamp(kelvin, 1000f, 40_000f) / 100f;
        var red = t <= 66f ? 255f : 329.7f * MathF.Pow(t - 60f, -0.1332f);
        var green = t <= 66f ? 99.47f * MathF.Log(t) - 161.12f : 288.12f * MathF.Pow(t - 60f, -0.0755f);
        var blue = t >= 66f ? 255f : t <= 19f ? 0f : 138.52f * MathF.Log(t - 10f) - 305.04f;
        return Lerp(new Color(Maths.Clamp01(red / 255f), Maths.Clamp01(green / 255f), Maths.Clamp01(blue / 255f)), White, 0.25f);
    }

    public static Color Lerp(Color from, Color to, float part)
    {
        part = Maths.Clamp01(part);
        return new Color(
            from.R + (to.R - from.R) * part, from.G + (to.G - from.G) * part,
            from.B + (to.B - from.B) * part, from.A + (to.A - from.A) * part);
    }

    /// <summary>From hue, saturation and value, each 0 to 1.</summary>
    public static Color FromHsv(float hue, float saturation, float value)
    {
        float Part(float offset)
        {
            var k = Maths.Repeat(offset + hue * 6f, 6f);
            return value - value * saturation * Math.Clamp(Math.Min(k, 4f - k), 0f, 1f);
        }

        return new Color(Part(5f), Part(3f), Part(1f));
    }

    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>Brighter or darker; opacity stays.</summary>
    public Color Times(float factor) => new(R * factor, G * factor, B * factor, A);

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    /// <summary>Red in the lowest byte, as vertex data holds it. Parts are held inside 0 to 1.</summary>
    public uint ToBytes() => Byte(R) | Byte(G) << 8 | Byte(B) << 16 | Byte(A) << 24;

    /// <summary>What the light of this colour amounts to, for shading in linear light. Above 1 it is a plain factor: 2 is twice as bright.</summary>
    public Vector3 ToLinear()
    {
        var most = Math.Max(R, Math.Max(G, B));
        return most <= 1f ? new Vector3(Linear(R), Linear(G), Linear(B)) : new Vector3(Linear(R / most), Linear(G / most), Linear(B / most)) * most;
    }

    private static uint Byte(float part) => (uint)MathF.Round(Maths.Clamp01(part) * 255f);

    /// <summary>Read off a curve: each spark of each shot asks for this, and a power for each of its three parts would cost more than all else about it.</summary>
    private static float Linear(float part)
    {
        if (part <= 0.04045f) return part / 12.92f;
        var at = part * Steps;
        var step = (int)at;
        return Maths.LerpFree(Curve[step], Curve[step + 1], at - step);
    }
}
