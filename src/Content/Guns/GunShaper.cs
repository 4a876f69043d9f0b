namespace Quellor.Content;

/// <summary>
/// Builds a gun out of the pieces that guns have. Everything is placed in the gun's own space: +z to the muzzle, +y up, x to the right,
/// the origin above the grip, the bore at <see cref="Bore"/>. Pieces that move are meshes of their own.
/// </summary>
internal sealed partial class GunShaper(string name, string metal, string furniture, bool wood = false)
{
    public const float Bore = 0.032f;

    /// <summary>The two materials of a gun, as parts of its meshes.</summary>
    private const int Metal = 0, Furniture = 1;

    private readonly List<GunModel.Part> _parts = [];
    private readonly List<(string Name, Vector3 At)> _points = [];
    private readonly Color _metal = Color.Hex(metal);
    private readonly Color _furniture = Color.Hex(furniture);
    private MeshBuilder _mesh = new();
    private string _piece = "";
    private Vector3 _pivot;
    private bool _hasMetal;
    private bool _hasFurniture;

    public GunModel Finish()
    {
        Close();
        return new GunModel(_parts, _points);
    }

    /// <summary>What follows is a part of its own that turns and moves around this point.</summary>
    public GunShaper Piece(string piece, Vector3 pivot)
    {
        Close();
        (_piece, _pivot, _mesh) = (piece, pivot, new MeshBuilder());
        (_hasMetal, _hasFurniture) = (false, false);
        _mesh.Push(-pivot);
        return this;
    }

    /// <summary>What follows belongs to the gun itself again.</summary>
    public GunShaper Body() => Piece("", Vector3.Zero);

    /// <summary>Names a place; a later one of the same name replaces it.</summary>
    public GunShaper Point(string point, float x, float y, float z)
    {
        _points.RemoveAll(known => known.Name == point);
        _points.Add((point, new Vector3(x, y, z)));
        return this;
    }

    /// <summary>A box between two heights and two depths.</summary>
    private GunShaper Block(float back, float front, float bottom, float top, float width, float bevel = 0.003f, float x = 0f)
    {
        _mesh.BevelBox(new Vector3(x, (bottom + top) * 0.5f, (back + front) * 0.5f), new Vector3(width, top - bottom, front - back), bevel);
        return this;
    }

    /// <summary>A side view with a width. Points are (z, y).</summary>
    private GunShaper Side(ReadOnlySpan<Vector2> outline, float width, float bevel = 0.003f, float x = 0f)
    {
        _mesh.Push(new Vector3(x + width * 0.5f, 0f, 0f), Look.Yaw(-90f)).Extrude(outline, width, bevel).Pop();
        return this;
    }

    private GunShaper Rod(float back, float front, float y, float radius, int sides = 12, float? endRadius = null, float x = 0f)
    {
        _mesh.Cylinder(new Vector3(x, y, back), new Vector3(x, y, front), radius, sides, endRadius);
        return this;
    }

    /// <summary>A pin from side to side.</summary>
    private GunShaper Pin(float z, float y, float width, float radius = 0.0035f)
    {
        _mesh.Cylinder(new Vector3(-width * 0.5f, y, z), new Vector3(width * 0.5f, y, z), radius, 8);
        return this;
    }

    private GunShaper InMetal(float light = 1f) => Painted(_metal, light * 1.22f, Metal, 1.45f);

    /// <summary>Bare steel: bolts, barrels' ends.</summary>
    private GunShaper InSteel() => Painted(Color.Hex("#8d9094"), 1f, Metal, 1.35f);

    private GunShaper InFurniture(float light = 1f) => Painted(_furniture, light, Furniture, wood ? 1.2f : 1.4f);

    /// <summary>Openings and gaps.</summary>
    private GunShaper InShadow()
    {
        _hasFurniture = true;
        _mesh.InPart(Furniture).Painted(Color.Hex("#08090a"));
        return this;
    }

    private GunShaper Painted(Color paint, float light, int part, float worn)
    {
        if (part == Metal) _hasMetal = true;
        else _hasFurniture = true;
        _mesh.InPart(part).Painted(paint.Times(light), paint.Times(light * worn));
        return this;
    }

    private void Close()
    {
        if (_mesh.VertexCount == 0) return;
        _mesh.Occlude(0.05f, 0.6f);
        var furnitureOf = wood ? GunMaterials.Wood : GunMaterials.Polymer;
        Material[] materials = _hasMetal && _hasFurniture ? [GunMaterials.Metal, furnitureOf] : [_hasMetal ? GunMaterials.Metal : furnitureOf];
        _parts.Add(new GunModel.Part(_piece, _pivot, _mesh.Build(_piece.Length == 0 ? name : $"{name} {_piece}"), materials));
    }
}
