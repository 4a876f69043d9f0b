/*
 * Turns what happens to the body into sound, camera shake and signals for the player who owns it.
 * OnEnabled subscribes the handlers to the events of health and motor, and each does nothing
 * unless localFeedback is set. Gas bites branch off to Cough; other hits go on to the pain sound
 * and shake. A fall leaves its time in _fallHitAt, which OnUpdate polls to run HintAboutFalls.
 */
namespace Quellor;

// What the owner hears and feels of the body.
public sealed partial class PlayerVitals
{
    private const int Everything = ~0;

    /// <summary>
    /// Clock time before which Cough stays silent.
    /// </summary>
    private float _nextCough;

    private void OnDamaged(DamageInfo hit)
    {
        if (!localFeedback) return;
        if (GasCloud.IsBite(hit))
        {
            Cough();
            return;
        }

        // A fall has no side to point at, so only its time is kept; anything else reports a place
        // through HurtFrom.
        if (hit.kind == DamageKind.Fall) _fallHitAt = Clock.Time;
        else HurtFrom.Raise(Source(hit), hit.amount);
        // Damage of 12 gives 0.2 trauma; below 6 it stays 0.1, and above 30 it stays 0.5.
        if (rig.Exists()) rig.AddTraumaCapped(Math.Clamp(hit.amount / 60f, 0.1f, 0.5f), CamShake.HitStackCap);
        AudioPlayer.PlayOwner(PlayerCombat.Local, SoundBank.Get(Sfx.Hurt), 0.5f, Dice.Effects.Range(0.9f, 1.1f));
    }

    /// <summary>Gas comes from everywhere, and hurts four times a second.</summary>
    private void Cough()
    {
        // With bites a quarter second apart, a gap of 1.1 to 1.7 seconds lets roughly each fifth
        // to seventh be heard.
        if (Clock.Time < _nextCough) return;
        _nextCough = Clock.Time + Dice.Effects.Range(1.1f, 1.7f);
        if (rig.Exists()) rig.AddTraumaCapped(0.12f, CamShake.HitStackCap);
        AudioPlayer.PlayOwner(PlayerCombat.Local, SoundBank.Named("Body/breath__cough"), 0.6f, Dice.Effects.Range(0.95f, 1.05f));
    }

    internal static Vector3 Source(in DamageInfo hit)
    {
        // Whoever is hurt by his own blast looks for that, not for himself.
        if (hit.attacker.Exists() && hit.attacker.Get<PlayerCombat>() is null) return hit.attacker.Transform.Position;
        // An origin at almost zero counts as not set. The place is then put five units back along
        // the hit's path: point (0, 0, 10) with direction (0, 0, 1) gives (0, 0, 5).
        return hit.origin.LengthSquared() > 1e-10f ? hit.origin : hit.point - hit.direction * 5f;
    }

    private void OnDowned(DamageInfo hit)
    {
        if (!localFeedback) return;
        AudioPlayer.PlayOwner(PlayerCombat.Local, SoundBank.Get(Sfx.Downed), 0.8f);
        if (rig.Exists()) rig.AddTrauma(0.6f);
    }

    private void OnDied(DamageInfo hit)
    {
        if (!localFeedback) return;
        AudioPlayer.PlayOwner(PlayerCombat.Local, SoundBank.Get(Sfx.Downed), 0.8f, 0.7f);
        Died.Raise();
    }

    private void OnFootstep()
    {
        if (!localFeedback || !motor.Exists()) return;
        // The ray starts 0.3 above the feet and so ends 0.5 below them; if it meets nothing, the
        // step sounds like concrete.
        var ground = Physics.Ray(Transform.Position + Vector3.UnitY * 0.3f, -Vector3.UnitY, 0.8f, Everything, out var hit) ? SurfaceLookup.Classify(hit.Collider) : SurfaceType.Concrete;
        AudioPlayer.PlayOwner(PlayerCombat.Local, SoundBank.Footstep(ground, motor.IsSprinting), motor.IsSprinting ? 0.32f : 0.2f, Dice.Effects.Range(0.9f, 1.1f));
        if (motor.IsSprinting && Dice.Effects.Chance(0.6f)) AudioPlayer.PlayOwner(PlayerCombat.Local, SoundBank.GearRattle(), 0.22f, Dice.Effects.Range(0.92f, 1.08f));
    }

    private void OnLanded()
    {
        if (!localFeedback || !motor.Exists()) return;
        AudioPlayer.PlayOwner(PlayerCombat.Local, SoundBank.Landing(), 0.5f, Dice.Effects.Range(0.94f, 1.04f));
        // An impact speed of 8 gives a dip of 1; the limits are reached at 4.8 and 16.
        if (rig.Exists()) rig.LandingDip(Math.Clamp(motor.LastImpactSpeed * 0.125f, 0.6f, 2f));
    }

    /// <summary>Once for each player, after the first fall that hurt.</summary>
    private void HintAboutFalls()
    {
        // Read the age before the reset. The reset to -999 stops OnUpdate from calling again until
        // the next fall.
        var since = Clock.Time - _fallHitAt;
        _fallHitAt = -999f;
        if (since > FallHintWindow || !HudPrefs.Hints || Preferences.GetInt(FallHintKey) != 0) return;
        Preferences.Set(FallHintKey, 1);
        Preferences.Flush();
        if (PlayerCombat.Local.Exists()) PlayerCombat.Local.ShowToast("Long falls hurt - they never down you");
    }
}
