namespace Quellor.Content;

/// <summary>Cables, ropes and fence wire.</summary>
internal sealed partial class MapKit
{
    /// <summary>Wires between two points each, and how many metres their middle hangs below the straight line.</summary>
    /// <param name="width">Metres.</param>
    public void Wires(float width, params ReadOnlySpan<(Vector3 From, Vector3 To, float Sag)> runs) =>
        Backdrop("Wires", Wire.Mesh("Wires", runs), Wire.Look).Get<MeshRenderer>()!.Override = new MaterialOverride(Own: width);
}
