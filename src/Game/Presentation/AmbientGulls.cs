/*
 * Moves birds in flocks, where each flock has one State with its distance from home, alarm, cries,
 * material and voice. Disturbances from four signals end in Disturb, which only marks the flock as
 * fleeing and sets its times. Each frame Live first turns those times into a distance and an alarm
 * level for the flock, then Fly places each bird on its orbit or perch, shifted by that distance.
 * OnCreated must have built the arrays before any of this runs.
 */
namespace Quellor;

/// <summary>Flocks of gulls that circle or sit, cry now and then, and leave for a while when somebody shoots. Each peer has its own.</summary>
public sealed class AmbientGulls : Component
{
    private const float FleeSpeed = 14f;
    private const float ReturnTime = 24f;
    private const float HideDistance = 200f;
    private const float MaxDistance = 260f;
    /// <summary>
    /// Time constant in seconds of the getaway: speed grows as 1 - exp(-t / GetAway) towards
    /// FleeSpeed.
    /// </summary>
    private const float GetAway = 1.1f;

    private State[] _states = [];
    private Renderer?[] _renderers = [];
    private Vector3[] _previous = [];
    private Random _random = new(17);

    public Flock[] flocks = [];
    public Bird[] birds = [];
    public int seed = 17;

    public sealed class Flock
    {
        /// <summary>Only x and z count.</summary>
        public Vector3 centre;

        public float radius = 25f;

        /// <summary>Sits instead of circling.</summary>
        public bool perched;

        public float cryVolume = 0.14f;
    }

    public sealed class Bird
    {
        public Transform? transform;

        /// <summary>Index of its flock.</summary>
        public int flock;

        /// <summary>
        /// Height is a world height, speed is in metres a second along the circle, and phase is in
        /// radians and also shifts the bird's wobble.
        /// </summary>
        public float radius, height, speed, phase;

        /// <summary>Where it flies for each metre that the flock has fled.</summary>
        public Vector3 away;

        public Vector3 perch;
        public float perchYaw;
    }

    private sealed class State
    {
        public float Distance, FleeStart, FleeFrom, ReturnAt, ReturnStart, ReturnFrom, NextCry, NextBurst;
        /// <summary>
        /// Negative means not shown yet; Live then takes the target at once instead of fading to
        /// it.
        /// </summary>
        public float Alarm = -1f, Fold = -1f;

        /// <summary>Seconds of full alarm so far. Wings that beat faster add those: a pace that changes, times the seconds of the whole game, would race.</summary>
        public float Alarmed;

        public bool Fleeing;
        public int Burst;
        public Material? Material;
        public SoundSource? Voice;
    }

    protected override void OnCreated()
    {
        // Voices, return times and cries draw from this one generator, so another draw anywhere
        // shifts those that follow.
        _random = new Random(seed);
        _states = new State[flocks.Length];
        for (var i = 0; i < flocks.Length; i++)
        {
            var voice = new SceneObject($"GullVoice_{i}", Transform).Add<SoundSource>();
            (voice.SpatialBlend, voice.RollOff, voice.MinDistance, voice.MaxDistance, voice.Priority) = (1f, RollOff.Linear, 6f, 90f, 200);
            _states[i] = new State { NextCry = 3f + 8f * _random.NextSingle(), Voice = voice };
        }

        (_renderers, _previous) = (new Renderer?[birds.Length], new Vector3[birds.Length]);
        for (var k = 0; k < birds.Length; k++)
        {
            if (!birds[k].transform.Exists()) continue;
            _previous[k] = birds[k].transform!.Position;
            _renderers[k] = birds[k].transform!.Object.Get<MeshRenderer>();
            // The check for no flocks has to come before FlockOf, which would throw without one.
            if (_renderers[k].Live() is not { } renderer || renderer.Material.Live() is not { } shared || _states.Length == 0) continue;
            var state = _states[FlockOf(birds[k])];
            // The first bird with a material supplies the copy for its whole flock. One write of
            // alarm and fold then reaches all its birds, and the shared material stays as it was.
            if (!state.Material.Exists()) state.Material = shared.Copy(shared.Name + " (flock)");
            renderer.Material = state.Material;
        }
    }

    protected override void OnEnabled()
    {
        AmbientEvents.Disturbed.Listen(this, Disturb);
        NoiseBus.Emitted.Listen(this, OnNoise);
        PlayerCombat.GunshotHeard.Listen(this, OnGunshot);
        Ballistics.ServerShotResolved.Listen(this, OnServerShot);
    }

    protected override void OnDisabled()
    {
        // Each Listen in OnEnabled needs its counterpart here, with the same handler.
        AmbientEvents.Disturbed.Forget(Disturb);
        NoiseBus.Emitted.Forget(OnNoise);
        PlayerCombat.GunshotHeard.Forget(OnGunshot);
        Ballistics.ServerShotResolved.Forget(OnServerShot);
    }

    protected override void OnUpdate()
    {
        // Flocks go first, because Fly reads the Distance that Live has just stored.
        for (var i = 0; i < _states.Length; i++) Live(i);
        for (var k = 0; k < birds.Length; k++)
            if (birds[k].transform.Exists() && _states.Length > 0) Fly(k);
    }

    protected override void OnDestroyed()
    {
        // The copies made in OnCreated belong to this component, so it destroys them.
        foreach (var state in _states) state.Material.Live()?.Destroy();
    }

    /// <summary>Scares every flock in reach. Each further disturbance keeps it away for longer.</summary>
    public void Disturb(Vector3 position, float radius)
    {
        for (var i = 0; i < _states.Length; i++)
        {
            // Two circles are compared on the ground, ignoring height: a shot with radius 45
            // reaches a flock of radius 25 from up to 70 m away.
            if ((position - flocks[i].centre).Flat().Length() > flocks[i].radius + radius) continue;
            var state = _states[i];
            // Drawn anew at each disturbance, 60 to 90 s from now, even if the flock is already
            // away.
            state.ReturnAt = Clock.Time + 60f + 30f * _random.NextSingle();
            // A flock in flight keeps its start time and start distance; resetting them would make
            // it speed up from rest again.
            if (state.Fleeing) continue;
            (state.Fleeing, state.FleeStart, state.FleeFrom, state.NextBurst) = (true, Clock.Time, state.Distance, Clock.Time + 0.1f);
            // FleeFrom takes over the present distance, so a flock scared on its way back goes on
            // from there without a jump. Only one still within 60 m cries out, three times.
            state.Burst = state.Distance < 60f ? 3 : 0;
        }
    }

    private void OnNoise(Vector3 position, float radius, Team team) => Disturb(position, radius);

    private void OnGunshot(PlayerCombat player)
    {
        if (player.Exists()) Disturb(player.Transform.Position, AmbientEvents.GunshotRadius);
    }

    private void OnServerShot(SceneObject? shooter, Team team, bool hit)
    {
        if (shooter.Exists()) Disturb(shooter.Transform.Position, AmbientEvents.GunshotRadius);
    }

    /// <summary>
    /// Out-of-range indices go to the nearest flock. Needs at least one flock, since Math.Clamp
    /// throws when its upper bound is -1.
    /// </summary>
    private int FlockOf(Bird bird) => Math.Clamp(bird.flock, 0, flocks.Length - 1);

    private void Live(int index)
    {
        var state = _states[index];
        var now = Clock.Time;
        var distance = state.Distance = Distance(state, now);
        // Full alarm for the first 8 s of flight, less while it stays away, a little on the way
        // back, none at home.
        var alarm = state.Fleeing ? now - state.FleeStart < 8f ? 1f : 0.4f : distance > 0f ? 0.3f : 0f;
        var fold = flocks[index].perched && !state.Fleeing && distance <= 0.01f ? 1f : 0f;
        Show(state, state.Alarm < 0f ? alarm : Maths.MoveTowards(state.Alarm, alarm, 2f * Clock.Delta), state.Fold < 0f ? fold : Maths.MoveTowards(state.Fold, fold, 4f * Clock.Delta));
        if (state.Burst > 0 && now >= state.NextBurst)
        {
            Cry(index, 0.3f);
            state.Burst--;
            state.NextBurst = now + 0.35f + 0.5f * _random.NextSingle();
        }
        else if (now >= state.NextCry)
        {
            // The next time is drawn even when the flock is too far off to be heard, so cries
            // don't pile up for its return.
            state.NextCry = now + 5f + 11f * _random.NextSingle();
            if (distance < 40f) Cry(index, flocks[index].cryVolume);
        }
    }

    private static void Show(State state, float alarm, float fold)
    {
        state.Alarmed += alarm * Clock.Delta;
        // While there is alarm, Alarmed grows each frame and must be written; at rest the material
        // is left alone unless a value changes.
        if (state.Material.Live() is { } material && (alarm > 0f || MathF.Abs(alarm - state.Alarm) > 0.001f || MathF.Abs(fold - state.Fold) > 0.001f))
            (material["_Alarm"], material["_Fold"]) = (new Vector4(alarm, state.Alarmed, 0f, 0f), new Vector4(fold));
        (state.Alarm, state.Fold) = (alarm, fold);
    }

    /// <summary>How far the flock is from home: away fast, back in an easy glide.</summary>
    private static float Distance(State state, float now)
    {
        if (state.Fleeing && now < state.ReturnAt)
        {
            var passed = now - state.FleeStart;
            // The integral of the growing speed. From home, 1.1 s gives 14 * (1.1 - 1.1 * 0.632),
            // about 5.7 m, instead of 15.4 m at full speed.
            return Math.Min(state.FleeFrom + FleeSpeed * (passed - GetAway * (1f - MathF.Exp(-passed / GetAway))), MaxDistance);
        }

        if (state.Fleeing) (state.Fleeing, state.ReturnStart, state.ReturnFrom) = (false, now, state.Distance);
        if (state.ReturnFrom <= 0f) return 0f;
        var part = Maths.Clamp01((now - state.ReturnStart) / ReturnTime);
        // Smooth at both ends: half of the way is left after 12 of the 24 s.
        var distance = state.ReturnFrom * (1f - part * part * (3f - 2f * part));
        if (part >= 1f) state.ReturnFrom = 0f;
        return distance;
    }

    /// <summary>
    /// Gives the place at home, before any flight is added, and the pull towards the centre that
    /// Fly uses for banking.
    /// </summary>
    private static Vector3 Orbit(Bird bird, Flock flock, float time, out Vector3 acceleration)
    {
        acceleration = Vector3.Zero;
        if (flock.perched) return bird.perch;
        var reach = Math.Max(bird.radius * (1f + 0.12f * MathF.Sin(0.11f * time + 3f * bird.phase)), 1f);
        // The angle uses the fixed radius, not the wavering reach: a changing divisor under the
        // ever-growing time would make the bird race back and forth.
        var (sin, cos) = MathF.SinCos(bird.phase + bird.speed * time / Math.Max(bird.radius, 1f));
        var at = new Vector3(flock.centre.X + cos * reach, bird.height + 1.6f * MathF.Sin(0.23f * time + 2f * bird.phase), flock.centre.Z + 0.85f * sin * reach);
        // Speed squared over radius: 8 m/s at 20 m gives 3.2 m/s², a lean of about 18 degrees.
        acceleration = (flock.centre - at).Flat().Direction() * (bird.speed * bird.speed / reach);
        return at;
    }

    private void Fly(int index)
    {
        var bird = birds[index];
        var flock = flocks[FlockOf(bird)];
        var distance = _states[FlockOf(bird)].Distance;
        // Besides its own direction, each bird climbs 0.18 m per metre fled, so 36 m at 200 m.
        var at = Orbit(bird, flock, Clock.Time, out var acceleration) + bird.away * distance + Vector3.UnitY * (0.18f * distance);
        var way = at - _previous[index];
        var turn = bird.transform!.Rotation;
        if (flock.perched && distance <= 0.01f) turn = Look.Yaw(bird.perchYaw);
        // Near home they lean into their turns.
        else if (way.LengthSquared() > 0.000001f) turn = Look.Along(way, (Vector3.UnitY * 9.81f + acceleration * (1f - Maths.Clamp01(distance / 30f))).Direction());
        _previous[index] = at;
        bird.transform.SetPose(at, turn);
        if (_renderers[index].Live() is { } renderer) renderer.Enabled = distance < HideDistance;
    }

    private void Cry(int flock, float volume)
    {
        if (_states[flock].Voice.Live() is not { } voice) return;
        Transform? chosen = null;
        var count = 0;
        foreach (var bird in birds)
            if (bird.transform.Exists() && FlockOf(bird) == flock && _random.Next(++count) == 0) chosen = bird.transform;
        if (chosen is null) return;
        // The voice is placed once and doesn't follow the bird while the cry sounds.
        voice.Transform.Position = chosen.Position;
        voice.Pitch = 0.92f + 0.16f * _random.NextSingle();
        var cry = AmbientAudio.Gull(_random.Next(3), out var trim);
        voice.PlayOneShot(cry, trim * volume * GameSettings.EffectsVolume);
    }
}
