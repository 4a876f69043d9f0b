namespace Quellor;

/// <summary>The numbers that rise from a hit.</summary>
public static partial class FeelV4Extras
{
    /// <summary>Numbers shown at once.</summary>
    public const int NumberMax = 8;

    private const float NumberLife = 0.6f, NumberFadeFrom = 0.25f;
    private const float NumberRise = 46f, NumberJitter = 22f;
    private const float NumberPop = 1.3f, NumberPopTime = 0.08f;

    public static bool ShowsFor(bool settingOn, bool byLocalPlayer, bool targetEnemy, bool bullet, bool hasWeapon, bool melee, bool explosion, float damage) =>
        settingOn && byLocalPlayer && targetEnemy && damage > 0f && (melee || explosion || (bullet && hasWeapon));

    public static int Shown(float damage) =>
        damage > 0f ? (int)Math.Clamp(MathF.Round(damage, MidpointRounding.AwayFromZero), 1f, 99_999f) : 1;

    public static Color NumberColor(bool headshot) => headshot ? new Color(1f, 0.86f, 0.18f) : Color.White;

    public static int NumberFontFor(bool kill) => kill ? 40 : 30;

    public static float NumberAlpha(float age) =>
        age is < 0f or >= NumberLife ? 0f : age <= NumberFadeFrom ? 1f : 1f - (age - NumberFadeFrom) / (NumberLife - NumberFadeFrom);

    /// <summary>Pixels above the hit; fast first, then slower.</summary>
    public static float NumberRiseAt(float age)
    {
        var left = 1f - Maths.Clamp01(age / NumberLife);
        return (1f - left * left) * NumberRise;
    }

    public static float NumberScaleAt(float age) => age >= NumberPopTime ? 1f : NumberPop - (NumberPop - 1f) * Math.Max(0f, age) / NumberPopTime;

    /// <summary>Every second and third number stands aside, so that fast hits stay legible.</summary>
    public static float JitterX(int serial) => ((serial % 3 + 3) % 3) switch { 1 => NumberJitter, 2 => -NumberJitter, _ => 0f };

    /// <summary>A free place, or the one of the oldest number.</summary>
    public static int PickSlot(ReadOnlySpan<float> bornAt, float now)
    {
        var oldest = 0;
        for (var i = 0; i < bornAt.Length; i++)
        {
            if (!float.IsFinite(bornAt[i]) || now - bornAt[i] >= NumberLife) return i;
            if (bornAt[i] < bornAt[oldest]) oldest = i;
        }

        return oldest;
    }
}
