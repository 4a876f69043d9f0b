namespace Quellor;

// How the place is found, on any map.
public static partial class ExtractionZones
{
    private const float MinFromHoldout = 25f;
    private const float BestPath = 110f;
    private const float LandingClear = 7f, HoverClear = 3.5f;
    private const float MinFromGate = 12f;
    private const float SkyCheck = 120f;
    private const float Eye = 1.2f;
    private const int MaxCandidates = 320;

    /// <summary>Begins to look for the place. It may be far from anywhere, so the search takes some frames.</summary>
    /// <param name="holdout">Where the squad stands its ground.</param>
    /// <param name="gates">Enemies come from there.</param>
    public static Search Resolve(string scene, Vector3 holdout, IReadOnlyList<SpawnRegion> gates) => new(scene, holdout, gates);

    /// <summary>Looks through a map, a little each frame.</summary>
    public sealed class Search(string scene, Vector3 holdout, IReadOnlyList<SpawnRegion> gates)
    {
        private readonly Vector3 _from = Navigation.Sample(holdout, 6f, out var ground) ? ground : holdout;
        private Spot? _best;
        private float _most = float.MinValue;
        private int _next = -1;

        public Spot? Found { get; private set; }

        /// <summary>Looks at so many more places; true once it is known where to go.</summary>
        public bool Step(int places)
        {
            if (Found is not null) return true;
            if (_next < 0 && TakePlaced()) return true;
            var ground = Navigation.Triangles();
            var step = Math.Max(1, ground.Count / MaxCandidates);
            for (_next = Math.Max(_next, 0); _next < ground.Count; _next += step)
            {
                if (places-- == 0) return false;
                if (Navigation.Sample(ground.Center(_next), 1.5f, out var place)) Consider(place);
            }

            if (_best is null) Log.Warn("[ExtractionZones] No open-sky NavMesh point away from the holdout: the helicopter hovers over the holdout.");
            Found = _best ?? new Spot(_from, 0f, false);
            return true;
        }

        private bool TakePlaced()
        {
            if (!Placed.TryGetValue(scene, out var spot)) return false;
            if (Navigation.Sample(spot.position, 3f, out var ground) && Navigation.Joins(_from, ground))
            {
                Found = spot with { position = ground };
                return true;
            }

            Log.Warn($"[ExtractionZones] The placed landing zone for {scene} is off the NavMesh or unreachable: using the automatic pick.");
            return false;
        }

        private void Consider(Vector3 place)
        {
            if (Maths.FlatDistance(place, _from) < MinFromHoldout || !OpenSky(place) || LateSpots.NearestGate(place, gates) < MinFromGate) return;
            if (!Ring(place, HoverClear)) return;
            var heading = (place - _from).Flat().Direction();
            // Between two points of a ring there may still be a lamp, or a heap of stones that one sees over.
            var lands = Ring(place, LandingClear) && ExtractionHelicopter.HasRoom(place, heading, lands: true);
            if (!lands && !ExtractionHelicopter.HasRoom(place, heading, lands: false)) return;
            var walk = LateSpots.PathLength(_from, place);
            var score = Math.Min(walk, BestPath) - 0.5f * Math.Max(0f, walk - BestPath) + (lands ? 25f : 0f);
            if (walk < 0f || score <= _most) return;
            (_best, _most) = (new Spot(place, Look.YawOf(heading), lands), score);
        }
    }

    private static bool OpenSky(Vector3 ground) => !Physics.Ray(ground + Vector3.UnitY * Eye, Vector3.UnitY, SkyCheck, Combatant.EnvMask, out _);

    /// <summary>Level, free and open all around.</summary>
    private static bool Ring(Vector3 place, float radius)
    {
        var eye = Vector3.UnitY * Eye;
        for (var angle = 0f; angle < 360f; angle += 45f)
            if (!Navigation.Sample(place + Look.Yaw(angle).Forward() * radius, 1f, out var rim) || MathF.Abs(rim.Y - place.Y) > 1f
                || !OpenSky(rim) || Physics.Line(place + eye, rim + eye, Combatant.EnvMask)) return false;
        return true;
    }
}
