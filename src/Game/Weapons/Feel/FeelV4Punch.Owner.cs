namespace Quellor;

public static partial class FeelV4Punch
{
    /// <summary>Plays the layers of the local player's shots. The player's combat tells it of every shot, and of every frame.</summary>
    public sealed class Owner
    {
        // Seconds for which one sound keeps its slot.
        private const float ThumpLife = 0.16f, TailLife = 2f, MechLife = 0.5f;

        /// <summary>A bolt that would be heard later than this after its moment is left out.</summary>
        private const float MechStale = 0.15f;

        private const float SkyGap = 0.5f, SkyHeight = 40f;

        private readonly Voices _thumps = new(3);
        private readonly Voices _tails = new(3);
        private readonly Voices _mechs = new(2);

        private WeaponData? _pendingGun;
        private float _pendingAt = -1f;
        private float _pendingLevel;
        private float _pendingPitch;
        private float _skyCheckedAt = -99f;
        private bool _outdoors = true;

        /// <param name="shot">The sound of the shot, which was just played at this level and pitch.</param>
        public void OnShot(PlayerCombat? player, WeaponInstance? gun, SoundClip? shot, float level, float shotPitch, float adsBlend)
        {
            if (!player.Exists() || gun is null || !gun.data.Exists()) return;
            var kind = KindFor(gun.data);
            var profile = For(kind);
            var now = Clock.Time;
            CameraPunch(player.rig, kind, GunScaleFor(gun.data, kind), adsBlend);

            var suppressed = gun.Has(Attachment.Suppressor);
            var thump = ThumpLevel(profile, suppressed);
            if (thump > 0f && _thumps.TryStart(now, ThumpLife))
                AudioPlayer.PlayOwner(player, Thump, thump * level, profile.ThumpPitch * Dice.Effects.Range(0.96f, 1.04f));

            var tail = TailLevel(profile, Outdoors(player, now), suppressed);
            if (tail > 0f && _tails.TryStart(now, TailLife)) AudioPlayer.PlayOwner(player, SoundBank.FarFor(shot), tail * level, shotPitch);

            PlayAction(player, gun.data, kind, now);
            if (ExtraLowAmmoTick(gun.Mag, gun.LowAmmoThreshold)) AudioPlayer.PlayOwner(player, SoundBank.Get(Sfx.DryFire, 1.75f), 0.22f, 1.75f);
        }

        /// <param name="held">The gun in hand now.</param>
        public void Tick(PlayerCombat? player, WeaponInstance? held)
        {
            var now = Clock.Time;
            if (_pendingAt < 0f || now < _pendingAt) return;
            var late = now - _pendingAt;
            var gun = _pendingGun;
            (_pendingAt, _pendingGun) = (-1f, null);
            if (!player.Exists() || held is null || held.data != gun || held.IsReloading || late >= MechStale) return;
            if (_mechs.TryStart(now, MechLife)) AudioPlayer.PlayOwner(player, SoundBank.Mech(gun, GunMech.Bolt), _pendingLevel, _pendingPitch);
        }

        /// <summary>Nothing but sky above. Asked again twice a second.</summary>
        public bool Outdoors(PlayerCombat player, float now)
        {
            if (now - _skyCheckedAt < SkyGap) return _outdoors;
            _skyCheckedAt = now;
            var from = player.rig.Exists() ? player.rig.AimOrigin : player.Transform.Position + Vector3.UnitY * 1.6f;
            return _outdoors = !Physics.Ray(from, Vector3.UnitY, SkyHeight, Combatant.EnvMask, out _);
        }

        private void PlayAction(PlayerCombat player, WeaponData gun, Kind kind, float now)
        {
            MechLayer(kind, gun.IsPump, out var level, out var delay, out var pitch);
            if (level <= 0f) return;
            if (delay > 0f) (_pendingGun, _pendingAt, _pendingLevel, _pendingPitch) = (gun, now + delay, level, pitch);
            else if (_mechs.TryStart(now, MechLife)) AudioPlayer.PlayOwner(player, SoundBank.Mech(gun, GunMech.Bolt), level, pitch);
        }
    }
}
