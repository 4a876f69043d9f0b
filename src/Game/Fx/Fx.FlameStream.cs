namespace Quellor;

public sealed partial class Fx
{
    /// <summary>
    /// One jet. It remembers where its nozzle was and where it pointed, so that the fuel in the air keeps the way it was given:
    /// whoever swings the nozzle draws a curve.
    /// </summary>
    private sealed partial class FlameStream(Fx fx)
    {
        public static readonly Color Fuel = new(1f, 0.64f, 0.3f, 0.92f);

        private const int History = 32;
        private const float SampleEvery = 0.025f, FarAway = 70f, FarShare = 0.35f;

        /// <summary>Seconds without fuel after which the trigger counts as released.</summary>
        private const float LocalPause = 0.2f, RemotePause = 0.3f;

        private readonly Sample[] _history = new Sample[History];
        private int _newest = -1, _count;
        private Burst _burst, _before;
        private Vector3 _nozzle, _aim = Vector3.UnitZ;
        private float _range, _spread, _level;
        private long _posedIn = -9;

        /// <summary>Where the nozzle was, and what lay before it.</summary>
        private readonly record struct Sample(Vector3 Nozzle, Vector3 Aim, float Time, float Reach, Vector3 Normal, bool Wall)
        {
            public Vector3 At(float way) => Nozzle + Aim * way - Vector3.UnitY * RewardGunRules.FlameDroopAt(way);
        }

        /// <summary>Fuel of one pull of the trigger, by the times at which it began and ended; below 0 while it hasn't.</summary>
        private readonly record struct Burst(float On, float Off)
        {
            /// <summary>Seconds since its last and its first fuel left the nozzle, as far as that is still in the air.</summary>
            public (float Young, float Old) Ages(float flight) => On < 0f ? default : (Off < 0f ? 0f : Now - Off, Math.Min(flight, Now - On));

            public bool Flows => Off < 0f;
        }

        public bool Live { get; private set; }

        public bool Local { get; private set; }

        public float FedAt { get; private set; }

        /// <summary>The muzzle of the last shot.</summary>
        public Vector3 ShotFrom { get; private set; }

        /// <summary>In whose hands the nozzle is.</summary>
        public PlayerBody? Body { get; set; }

        public Vector3? Muzzle => Body.Live()?.Muzzle.Live()?.Position;

        /// <summary>The gun in view says where the nozzle is.</summary>
        public bool Posed => Local && Clock.Frame - _posedIn <= 2;

        public void Feed(Vector3 muzzle, float range, float spread, bool local)
        {
            var begins = !Live || !_burst.Flows;
            if (!Live)
            {
                (Live, Local, _newest, _count, _level, _posedIn, _before) = (true, local, -1, 0, 0f, -9, new Burst(-1f, -1f));
                (_due, _nextSpot, _nextScorch, _nextWhoosh) = (default, Now, Now, Now + Rand(0.4f, 0.7f));
            }
            else if (begins) _before = _burst;

            if (begins) _burst = new Burst(Now, -1f);
            (FedAt, ShotFrom, _range, _spread) = (Now, muzzle, range, Math.Max(1f, spread));
            if (!begins) return;
            _nozzle = muzzle;
            Ignite();
        }

        public void Point(Vector3 nozzle, Vector3 at, Vector3 otherwise)
        {
            _nozzle = nozzle;
            _aim = (at - nozzle).Direction(otherwise);
        }

        public void Pose(Vector3 nozzle, Vector3 eye, Vector3 forward)
        {
            Point(nozzle, eye + forward * _range, forward);
            _posedIn = Clock.Frame;
        }

        public void Step(float delta)
        {
            var fed = Now - FedAt < (Local ? LocalPause : RemotePause);
            if (!fed && _burst.Flows)
            {
                _burst = _burst with { Off = Math.Min(Now, FedAt + 0.1f) };
                Release();
            }

            _level = Maths.MoveTowards(_level, fed ? 1f : 0f, delta / (fed ? 0.08f : 0.25f));
            if (Muzzle is { } held) _nozzle = held;
            if (fed && (_newest < 0 || Now - _history[_newest].Time >= SampleEvery)) Remember();

            var flight = RewardGunRules.FlameFlight(_range);
            var (now, before) = (_burst.Ages(flight), _before.Ages(flight));
            var (length, lengthBefore) = (Math.Max(0f, now.Old - now.Young), Math.Max(0f, before.Old - before.Young));
            if (!fed && _level <= 0f && length + lengthBefore <= 0f)
            {
                Stop();
                return;
            }

            var share = ViewerDistance(_nozzle) > FarAway ? FarShare : 1f;
            if (length + lengthBefore > 0f)
            {
                Pour(delta * share, now.Young, length, before.Young, lengthBefore);
                Billow(delta * share, length > 0f ? Math.Max(now.Old, lengthBefore > 0f ? before.Old : 0f) : before.Old);
            }

            if (fed) Lick(delta * share);
            Sound(share >= 1f);
        }

        private void Remember()
        {
            _newest = (_newest + 1) % History;
            _count = Math.Min(History, _count + 1);
            var wall = Physics.Ray(_nozzle - _aim * 0.1f, _aim, _range + 0.1f, Combatant.EnvMask, out var hit);
            _history[_newest] = new Sample(_nozzle, _aim, Now, wall ? Math.Max(0.2f, hit.Distance - 0.1f) : _range, wall ? hit.Normal : Vector3.UnitY, wall);
        }

        /// <summary>Where fuel of this age left the nozzle.</summary>
        private Sample Left(float age)
        {
            if (_count == 0) return new Sample(_nozzle, _aim, Now, _range, Vector3.UnitY, false);
            var (time, later) = (Now - age, _history[_newest]);
            for (var i = 0; i < _count; i++)
            {
                var sample = _history[(_newest - i + History) % History];
                if (sample.Time > time)
                {
                    later = sample;
                    continue;
                }

                if (i == 0) return sample;
                var part = Maths.InverseLerp(sample.Time, later.Time, time);
                var met = part > 0.5f ? later : sample;
                return met with { Nozzle = Vector3.Lerp(sample.Nozzle, later.Nozzle, part), Aim = Vector3.Lerp(sample.Aim, later.Aim, part).Direction() };
            }

            return later;
        }
    }
}
