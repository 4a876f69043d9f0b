/*
 * Draws and sounds one flame jet out of the state that Feed, Point and Step keep. Feed calls
 * Ignite when a burst begins. After that, Step runs each frame: it calls Release when the fuel
 * ends, Pour and Billow while fuel is in the air, Lick while shots still come, and Sound last.
 * Pour and Billow look up past nozzle poses through Left, so a swung jet bends, while emission
 * debts in _due turn rates into whole particles.
 */
namespace Quellor;

public sealed partial class Fx
{
    // What is seen and heard of it.
    private sealed partial class FlameStream
    {
        private static readonly Color Tip = new(0.86f, 0.4f, 0.15f, 0.85f), Soot = new(0.09f, 0.08f, 0.075f, 0.45f);

        /// <summary>
        /// Fractions of particles still owed, one per effect, changed only through Due. Feed clears
        /// them when a stream goes live, so a reused one starts without old debt.
        /// </summary>
        private (float Fuel, float Billows, float Smoke, float Embers, float Splashes, float Glow) _due;
        /// <summary>
        /// Times on the Now clock. Feed makes spot and scorch due at once but holds the first
        /// whoosh back 0.4 to 0.7 s, because Ignite has just played the same cue.
        /// </summary>
        private float _nextSpot, _nextScorch, _nextWhoosh;
        private SoundSource? _roar, _hiss;
        private Light? _light;

        /// <summary>
        /// Called by Step once the jet has died out, and by StreamFor when it takes over a busy
        /// stream. Clearing Live frees the slot and makes the next Feed reset history and debts.
        /// Sources and light are only silenced, not destroyed, so they can be used again.
        /// </summary>
        public void Stop()
        {
            (Live, _level) = (false, 0f);
            _roar.Live()?.Stop();
            _hiss.Live()?.Stop();
            if (_light.Exists()) _light.Enabled = false;
        }

        private static float Much => Maths.Lerp(0.45f, 1f, FxQuality.Fire);

        /// <summary>How many are due after this much time.</summary>
        private static int Due(ref float due, float rate, float delta)
        {
            // The part below one stays in due for the next call, so low rates come out right at
            // short frames. At rate 30, Much 1 and delta 0.05, 1.5 are due: one is returned and
            // 0.5 kept, and the next call returns two.
            due += rate * Much * delta;
            var count = (int)due;
            due -= count;
            return count;
        }

        /// <summary>Fuel all along the jet, more of it near the nozzle.</summary>
        private void Pour(float delta, float young, float length, float youngBefore, float lengthBefore)
        {
            // Due has already taken the full count off the debt, so whatever exceeds 24 after a
            // long frame is dropped and not caught up later.
            for (var i = Math.Min(24, Due(ref _due.Fuel, 260f, delta)); i > 0; i--)
            {
                var u = Rand(0f, 1f);
                // The curve crowds puffs towards the nozzle: u = 0.5 gives 0.325, so half of them
                // fall in the first third of the fuel.
                var age = (length + lengthBefore) * u * (0.7f * u + 0.3f);
                // Both bursts are laid end to end and the gap between them is skipped. With young
                // 0, length 0.3 and youngBefore 0.5, an age of 0.4 lies 0.1 into the older burst
                // and becomes 0.6.
                age = age < length ? young + age : youngBefore + age - length;
                // The gun in view would vanish behind its own fire.
                if (Local && age < SampleEvery) age = SampleEvery + Rand(0f, 0.02f);
                var left = Left(age);
                var way = RewardGunRules.FlameSpeed * age;
                // Fuel past its reach has met a wall or run out. It uses up its share of the count
                // either way, and only a wall may turn it into a splash.
                if (way > left.Reach)
                {
                    if (left.Wall && Dice.Effects.Chance(0.55f)) Splash(left.At(left.Reach) + left.Normal * 0.12f, left.Aim, left.Normal);
                    continue;
                }

                var far = Maths.Clamp01(way / Math.Max(_range, 0.5f));
                var aside = Beside(left.Aim);
                var at = left.At(way) + aside * (RewardGunRules.FlameRadius(way, _spread) * Rand(0.05f, 0.8f) + 0.03f);
                // Each puff is born where the fuel already is, so it needs only part of the jet's
                // speed: 40% at the nozzle, falling to 16% at full range, while its rise grows
                // from 0.25 to 2.3.
                var velocity = Vector3.UnitY * (0.25f + 2.05f * far) + left.Aim * (RewardGunRules.FlameSpeed * (0.4f - 0.24f * far) * Rand(0.6f, 1.3f)) + aside * ((0.2f + 1.4f * far) * Rand(0.4f, 1f));
                var size = (0.2f + 1.9f * MathF.Pow(far, 0.8f)) * Rand(0.7f, 1.3f) * Maths.Lerp(1.2f, 1f, FxQuality.Fire);
                var life = (0.18f + 0.32f * far) * Rand(0.85f, 1.2f);
                var bright = Rand(0.85f, 1f);
                var tint = new Color(bright, bright, bright);
                if (far < 0.62f || Dice.Effects.Chance(0.35f)) fx._flameJet.Emit(at, velocity, 0.75f * size, 1.1f * life, tint);
                else fx._flameBody.Emit(at, velocity, size, 1.25f * life, tint);
            }
        }

        /// <summary>The head of the jet rolls up, smokes and sheds embers.</summary>
        private void Billow(float delta, float age)
        {
            var left = Left(age);
            var way = Math.Min(RewardGunRules.FlameSpeed * age, left.Reach);
            // On a wall the head is moved 0.3 out along the normal, so that the large puffs don't
            // sink into it.
            var head = left.At(way) + (left.Wall && way >= left.Reach - 0.01f ? left.Normal * 0.3f : default);
            var far = Maths.Clamp01(way / Math.Max(_range, 0.5f));
            for (var i = Due(ref _due.Billows, 18f * far, delta); i > 0; i--)
                fx._flameBody.Emit(head + Anywhere(0.35f), Vector3.UnitY * Rand(1.4f, 2.6f) + left.Aim * Rand(0.8f, 2.2f) + Anywhere(0.8f), Rand(1.1f, 1.8f), Rand(0.38f, 0.58f), Color.Lerp(Fuel, Tip, Rand(0f, 1f)));
            // With smoke switched off Due isn't called at all, so no debt gathers that would burst
            // out when it is switched on.
            for (var i = FxQuality.BurstSmoke ? Due(ref _due.Smoke, 6f * far, delta) : 0; i > 0; i--)
                fx._smoke.Emit(head + Vector3.UnitY * 0.5f + Anywhere(0.3f), left.Aim * 0.8f + Vector3.UnitY * Rand(0.9f, 1.5f), Rand(0.8f, 1.3f), Rand(1.3f, 2.1f), Soot);
            for (var i = Due(ref _due.Embers, 14f, delta); i > 0; i--)
                fx._embers.Emit(left.At(way * Rand(0.3f, 1f)) + Anywhere(0.3f), left.Aim * Rand(2f, 6f) + Vector3.UnitY * Rand(1f, 2.5f) + Anywhere(1.2f), Rand(0.03f, 0.06f), Rand(0.5f, 1.1f), Color.White);
        }

        /// <summary>Fire that has reached a wall runs along it and sets it alight.</summary>
        private void Lick(float delta)
        {
            if (!Local)
                for (var i = Due(ref _due.Glow, 30f, delta); i > 0; i--) fx._flashCore.Emit(_nozzle + _aim * 0.15f, _aim * 1.5f, Rand(0.2f, 0.3f), 0.06f, new Color(1f, 0.7f, 0.4f, 0.85f));
            // The index check must come first, as _newest is -1 before the first sample. The last
            // test waits until this burst's first fuel has had time to fly to the wall.
            if (_newest < 0 || _history[_newest] is not { Wall: true } met || Now - _burst.On <= met.Reach / RewardGunRules.FlameSpeed) return;
            var at = met.At(met.Reach);
            for (var i = Due(ref _due.Splashes, 30f, delta); i > 0; i--) Splash(at + met.Normal * 0.12f, met.Aim, met.Normal);
            if (Now >= _nextSpot)
            {
                // The pause is far shorter than SpotGrows, so a jet held still keeps relighting
                // one spot in SetAlight and doesn't use up the others.
                _nextSpot = Now + 0.35f;
                fx.SetAlight(at + met.Normal * 0.05f);
            }

            if (Now < _nextScorch) return;
            _nextScorch = Now + 0.9f;
            // The droop is left out here, unlike in At: the ray in Remember was straight, so this
            // is the point it hit, unless the wall was nearer than the least reach of 0.2.
            fx._scorches.Place(met.Nozzle + met.Aim * met.Reach, met.Normal, Rand(0.9f, 1.3f), 18f, 0.013f);
        }

        private void Splash(Vector3 at, Vector3 way, Vector3 normal)
        {
            var along = way.OnPlane(normal).Direction();
            // A jet that strikes head on has no part along the wall, so Beside supplies a
            // direction.
            if (along == Vector3.Zero) along = Beside(normal);
            var aside = Dice.Effects.InsideSphere();
            // Taking out the part along the normal keeps the scatter flat on the wall. This needs
            // a normal of length 1.
            aside -= normal * Vector3.Dot(aside, normal);
            fx._flameBody.Emit(at + aside * 0.3f, aside * 2.2f + along * Rand(1.5f, 3.5f) + normal * Rand(0.4f, 1.2f) + Vector3.UnitY * 0.8f, Rand(0.5f, 0.95f), Rand(0.3f, 0.5f), Color.White);
        }

        private void Ignite()
        {
            if (!_roar.Exists()) _roar = Source("FlameRoar");
            if (!_hiss.Exists()) _hiss = Source("FlameHiss");
            foreach (var source in (ReadOnlySpan<SoundSource>)[_roar, _hiss])
            {
                (source.SpatialBlend, source.Transform.Position) = (Local ? 0f : 1f, _nozzle);
                // A source still sounding from the burst before runs on without a restart.
                if (source.Playing || source.Clip is not { } clip) continue;
                source.Volume = 0f;
                source.Play();
                // Roar and hiss share one clip, so random starting points keep them from running
                // in step.
                source.Time = Rand(0f, clip.Length);
            }

            if (Local) AudioPlayer.Cue2D("Debris/gas__jet", Sfx.Debris, 0.8f, 0.9f, 0.85f);
            else AudioPlayer.Cue3D("Debris/gas__jet", Sfx.Debris, _nozzle, 0.75f, 0.9f, 50f, 0.85f);
        }

        private void Release()
        {
            if (Local) AudioPlayer.Cue2D("Debris/leak__hiss", Sfx.Debris, 0.35f, 1.2f, 0.9f);
            else AudioPlayer.Cue3D("Debris/leak__hiss", Sfx.Debris, _nozzle, 0.3f, 1.2f, 35f, 0.9f);
        }

        private SoundSource Source(string name) => new SceneObject(name, fx.Transform).Add<SoundSource>(source =>
        {
            (source.Clip, source.Loop, source.RollOff) = (SoundBank.Named("Ambience/steam__hiss"), true, RollOff.Linear);
            (source.MinDistance, source.MaxDistance, source.Spread) = (3f, 55f, 90f);
        });

        private void Sound(bool near)
        {
            var wave = Noise.At(Now * 7f, Local ? 0.2f : 0.6f);
            var volume = GameSettings.EffectsVolume * _level;
            // Played at about half speed, the clip that hisses below becomes the roar.
            if (_roar.Exists()) (_roar.Transform.Position, _roar.Volume, _roar.Pitch) = (_nozzle + _aim * 2f, 0.55f * volume, 0.5f + 0.06f * wave);
            if (_hiss.Exists()) (_hiss.Transform.Position, _hiss.Volume, _hiss.Pitch) = (_nozzle, 0.2f * volume, 0.95f + 0.08f * wave);
            if (_burst.Flows && Now >= _nextWhoosh)
            {
                _nextWhoosh = Now + Rand(0.45f, 0.85f);
                if (Local) AudioPlayer.Cue2D("Debris/gas__jet", Sfx.Debris, 0.26f, 0.9f, Rand(0.62f, 0.76f));
                else AudioPlayer.Cue3D("Debris/gas__jet", Sfx.Debris, _nozzle + _aim * 3f, 0.24f, 0.9f, 40f, Rand(0.62f, 0.76f));
            }

            var lit = near && FxQuality.MuzzleLights && _level > 0.02f;
            // The light is made only when first needed. Once it exists, the code must go on even
            // when unlit, or it would never be switched off.
            if (!lit && !_light.Exists()) return;
            if (!_light.Exists()) _light = new SceneObject("FlameLight", fx.Transform).Add<Light>(light => (light.Color, light.Range) = (new Color(1f, 0.56f, 0.24f), 9f));
            _light.Enabled = lit;
            // Sits 30% along the range but at most 2.5 m out: 1.8 m for a range of 6, 2.5 m for
            // 12.
            _light.Transform.Position = _nozzle + _aim * Math.Min(2.5f, 0.3f * _range);
            _light.Intensity = _level * 2.4f * 2f * (0.75f + 0.5f * Noise.At(Now * 18f, 0.3f));
        }
    }
}
