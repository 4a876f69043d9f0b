namespace Quellor.Content;

/// <summary>What people do before rock faces and to them.</summary>
/// <param name="Standing">How high the ground lies that somebody may stand on at a place, where it isn't the foot of the face: ways lead up along some.</param>
/// <param name="Drilled">It was blasted, and halves of the drill holes are left in it.</param>
internal readonly record struct RockWork(Func<Vector3, float>? Standing, bool Drilled);
