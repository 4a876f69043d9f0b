namespace Quellor;

/// <summary>Somewhere a mortar team might dig in. All distances are in metres.</summary>
/// <param name="yaw">Towards the holdout.</param>
/// <param name="placed">Chosen by hand.</param>
/// <param name="fromHoldout">On foot, or straight where no way leads.</param>
public readonly record struct PitCandidate(Vector3 at, float yaw, bool placed, bool onNav, bool openSky, bool reachable, float fromHoldout, float fromPlayers, float fromGate);

/// <summary>Somewhere soldiers might come down on ropes.</summary>
/// <param name="yaw">Where the helicopter comes from.</param>
/// <param name="onNav">On the ground, and a way leads to the squad.</param>
/// <param name="roomy">Nothing is in the way of helicopter, ropes and men.</param>
public readonly record struct RopeCandidate(Vector3 at, float yaw, bool placed, bool onNav, bool openSky, bool roomy, bool insideHoldout, float fromPlayers, float fromGate);

/// <summary>Somewhere a heavy gun might stand.</summary>
/// <param name="yaw">Where it fires.</param>
/// <param name="seesSquad">It could fire at once.</param>
/// <param name="passesSquad">The way there leads past those whom it is for.</param>
/// <param name="fromCrew">On foot.</param>
public readonly record struct LaneCandidate(Vector3 at, float yaw, bool placed, bool reachable, bool seesSquad, bool passesSquad, float fromSquad, float fromPlayers, float fromCrew);
