using System.Globalization;

namespace Quellor;

/// <summary>Late waves bring more blasts and smoke at once than weak machines can draw: the fuller a fight gets, the less each effect may cost there.</summary>
public static class PhonePerf
{
    private const float Every = 0.25f;

    private static float _q;
    private static float _next;
    private static bool _told;

    /// <summary>0 while the machine has room, 1 when every effect has to do with the least.</summary>
    public static float Q
    {
        get
        {
            var now = Clock.UnscaledTime;
            if (now < _next && now >= _next - 1f) return _q;
            _next = now + Every;
            _q = Strength * Pressure(WaveDirector.I.Live()?.CurrentWave ?? 0, EnemyAI.Alive.Count, Fx.HeavySmokeFill);
            if (_q >= 0.5f != _told)
            {
                _told = !_told;
                Log.Info(string.Create(CultureInfo.InvariantCulture, $"[PhonePerf] late-wave effects budget {(_told ? "ON" : "off")} (q {_q:0.00}, {EnemyAI.Alive.Count} alive)"));
            }

            return _q;
        }
    }

    /// <summary>Weak machines spare all they can, good phones a little less, good computers nothing.</summary>
    private static float Strength => Quality.Now.Picture.Level <= QualityLevel.Low || MobileRuntime.LiteActive ? 1f : Device.IsMobile ? 0.8f : 0f;

    /// <summary>The strongest of the three counts.</summary>
    /// <param name="smoke">Share of all the smoke that there can be.</param>
    public static float Pressure(int wave, int enemies, float smoke) =>
        Math.Max(Maths.SmoothStep(0f, 1f, (wave - 45) / 15f), Math.Max(Maths.SmoothStep(0f, 1f, (enemies - 9) / 6f), Maths.SmoothStep(0f, 1f, (smoke - 0.4f) / 0.4f)));

    [LoadHook(LoadPhase.StaticReset)]
    internal static void ResetStatics() => (_q, _next, _told) = (0f, 0f, false);
}
