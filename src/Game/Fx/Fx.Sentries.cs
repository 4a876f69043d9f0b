namespace Quellor;

// Bullets that glance off a sentry's shield.
public sealed partial class Fx
{
    private const float ShieldSeenFrom = 60f, ShieldRadius = 0.5f, ShieldBottom = -0.15f, ShieldTop = 1.55f, ShieldPings = 0.12f;

    /// <summary>Glints a second on one sentry, and how many may come at once.</summary>
    private const float GlintRate = 4f, GlintRateLow = 3f, GlintBurst = 2f;

    private readonly Dictionary<SentryView, (float Tokens, float At)> _glints = [];
    private float _lastPing = -99f;

    /// <summary>A bullet strikes a sentry; if it has a shield and that stops it, it answers with a <see cref="ShieldGlint"/>.</summary>
    public static void SentryShieldHit(Vector3 point, Vector3 normal, Vector3 travel)
    {
        for (var i = 0; i < SentryView.All.Count; i++)
        {
            var sentry = SentryView.All[i];
            var off = point - sentry.Transform.Position;
            if (!sentry.Armored || off.Y is < ShieldBottom or > ShieldTop || off.Flat().Length() > ShieldRadius) continue;
            if (SentryArmorRules.HitScale(travel, sentry.FacingYaw) < 1f && ViewerDistance(point) <= ShieldSeenFrom) I.Glint(sentry, point, normal, travel);
            return;
        }
    }

    private void Glint(SentryView sentry, Vector3 point, Vector3 normal, Vector3 travel)
    {
        var (tokens, at) = _glints.GetValueOrDefault(sentry, (GlintBurst, Now));
        tokens = Math.Min(GlintBurst, tokens + (Now - at) * (FxQuality.Low ? GlintRateLow : GlintRate));
        _glints[sentry] = (tokens >= 1f ? tokens - 1f : tokens, Now);
        if (tokens < 1f) return;
        ShieldGlint(point, normal, travel);
        if (Now - _lastPing < ShieldPings) return;
        _lastPing = Now;
        AudioPlayer.Play3D(Sfx.ArmorHit, point, 0.32f, Dice.Effects.Range(1.55f, 1.8f), 30f);
    }
}
