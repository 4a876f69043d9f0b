namespace Quellor.Content;

/// <summary>
/// Builds a gun out of the pieces that guns have. Everything is placed in the gun's own space: +z to the muzzle, +y up, x to the right,
/// the origin above the grip, the bore at <see cref="Bore"/>. Pieces that move are meshes of their own; what makes room for an optic is
/// shaped twice, see <see cref="Sight"/>.
/// </summary>
internal sealed partial class GunShaper
{
    public const float Bore = 0.032f;

    /// <summary>The two materials of a gun, as parts of its meshes.</summary>
    private const int Metal = 0, Furniture = 1;

    /// <summary>Opacity of colours that a camouflage leaves alone.</summary>
    private const float Bare = 0f;

    private readonly List<GunModel.Part> _parts = [];
    private readonly Dictionary<string, Vector3> _points = [];
    private readonly string _name;
    private readonly Color _metal, _furniture;
    private readonly bool _wooden;
    private readonly MeshBuilder _body = new();
    private MeshBuilder? _standing, _folded;
    private MeshBuilder _mesh;
    private string _piece = "", _carrier = "";
    private Vector3 _pivot;
    private bool _hasMetal;
    private bool _hasFurniture;

    /// <summary>Degrees by which the seat of an optic leans.</summary>
    private float _railLean;

    public GunShaper(string name, string metal, string furniture, bool wood = false)
    {
        (_name, _metal, _furniture, _wooden) = (name, Lifted(Color.Hex(metal), 0.012f), Lifted(Color.Hex(furniture), wood ? 0f : 0.03f), wood);
        _mesh = _body;
    }

    private Material FurnitureMaterial => _wooden ? GunMaterials.Wood : GunMaterials.Polymer;

    public GunModel Finish()
    {
        Body();
        _body.Occlude(0.05f, 0.6f);
        var bare = _body.Build(_name);
        var top = GunModel.TopOf(bare);
        var (rail, under) = (_points.GetValueOrDefault("Rail"), _points.GetValueOrDefault("Under"));
        GunsmithArt.SightVariants? variants = null;
        if (_standing is not null)
        {
            var irons = new MeshBuilder().Join(_body).Join(_standing.Occlude(0.03f, 0.5f)).Build(_name);
            variants = new GunsmithArt.SightVariants
            {
                irons = irons, opticReady = new MeshBuilder().Join(_body).Join(_folded!.Occlude(0.03f, 0.5f)).Build($"{_name} with room for an optic"),
                rearAperture = _points["SightRear"], frontPostTip = _points["SightFront"], opticSeat = rail, opticSeatUp = Look.Euler(_railLean, 0f).Up(), top = top,
            };
            bare = irons;
        }

        _parts.Insert(0, new GunModel.Part("", "", Vector3.Zero, bare, [GunMaterials.Metal, FurnitureMaterial]));
        var sockets = new GunsmithArt.Sockets
        {
            rail = rail, under = under, top = top, irons = variants is null && _points.ContainsKey("SightRear"),
            ironRear = _points.GetValueOrDefault("SightRear"), ironFront = _points.GetValueOrDefault("SightFront"),
        };
        return new GunModel(_parts, _points, sockets, variants);
    }

    /// <summary>What follows is a part of its own that turns and moves around this point.</summary>
    /// <param name="on">The part that takes it along; the gun itself when left out.</param>
    public GunShaper Piece(string piece, Vector3 pivot, string on = "")
    {
        Body();
        (_piece, _carrier, _pivot, _mesh) = (piece, on, pivot, new MeshBuilder());
        (_hasMetal, _hasFurniture) = (false, false);
        _mesh.Push(-pivot);
        return this;
    }

    /// <summary>What follows belongs to the gun itself again.</summary>
    public GunShaper Body()
    {
        if (_piece.Length > 0)
        {
            Material[] materials = _hasMetal && _hasFurniture ? [GunMaterials.Metal, FurnitureMaterial] : [_hasMetal ? GunMaterials.Metal : FurnitureMaterial];
            _parts.Add(new GunModel.Part(PartName(_piece), _carrier.Length > 0 ? PartName(_carrier) : "", _pivot, _mesh.Occlude(0.05f, 0.6f).Build($"{_name} {_piece}"), materials));
        }

        (_piece, _mesh) = ("", _body);
        return this;
    }

    private string PartName(string piece) => $"{_name}_{piece}";

    /// <summary>Something that would stand in an optic's way: first as one aims over it, then folded or taken off.</summary>
    private GunShaper Sight(Action standing, Action? folded = null)
    {
        Body();
        _mesh = _standing ??= new MeshBuilder();
        standing();
        _mesh = _folded ??= new MeshBuilder();
        folded?.Invoke();
        return Body();
    }

    /// <summary>Names a place; a later one of the same name replaces it.</summary>
    public GunShaper Point(string point, float x, float y, float z)
    {
        _points[point] = new Vector3(x, y, z);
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

    /// <summary>A smooth body along the gun, as stocks have it.</summary>
    private GunShaper Carved(params ReadOnlySpan<(float Z, float Top, float Bottom, float Width, float Square)> rows)
    {
        Span<MeshBuilder.Section> sections = stackalloc MeshBuilder.Section[rows.Length];
        for (var i = 0; i < rows.Length; i++)
        {
            var (z, top, bottom, width, square) = rows[i];
            sections[i] = new(new Vector3(0f, (top + bottom) * 0.5f, z), new Vector3(width * 0.5f, 0f, 0f), new Vector3(0f, (top - bottom) * 0.5f, 0f), square);
        }

        _mesh.Skin(sections, 16);
        return this;
    }

    /// <summary>The same downwards, as grips go.</summary>
    private GunShaper CarvedDown(params ReadOnlySpan<(float Y, float Back, float Front, float Width)> rows)
    {
        Span<MeshBuilder.Section> sections = stackalloc MeshBuilder.Section[rows.Length];
        for (var i = 0; i < rows.Length; i++)
        {
            var (y, back, front, width) = rows[i];
            sections[i] = new(new Vector3(0f, y, (back + front) * 0.5f), new Vector3(width * 0.5f, 0f, 0f), new Vector3(0f, 0f, (front - back) * 0.5f), 0.42f);
        }

        _mesh.Skin(sections, 16);
        return this;
    }

    private GunShaper Rod(float back, float front, float y, float radius, int sides = 12, float? endRadius = null, float x = 0f)
    {
        _mesh.Cylinder(new Vector3(x, y, back), new Vector3(x, y, front), radius, sides, endRadius);
        return this;
    }

    /// <summary>A bent wire through these places, (z, y), rounded at its bends.</summary>
    private GunShaper Bow(float radius, params ReadOnlySpan<Vector2> places)
    {
        const int steps = 4;
        Span<Vector3> path = stackalloc Vector3[(places.Length - 1) * steps + 1];
        for (var i = 0; i < path.Length; i++)
        {
            var (from, part) = (Math.Min(i / steps, places.Length - 2), i / (float)steps - Math.Min(i / steps, places.Length - 2));
            var (a, b, c, d) = (places[Math.Max(0, from - 1)], places[from], places[from + 1], places[Math.Min(places.Length - 1, from + 2)]);
            var at = 0.5f * (2f * b + (c - a) * part + (2f * a - 5f * b + 4f * c - d) * (part * part) + (3f * b - a - 3f * c + d) * (part * part * part));
            path[i] = new Vector3(0f, at.Y, at.X);
        }

        _mesh.Tube(path, radius, 8);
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
    private GunShaper InSteel() => Painted(Color.Hex("#6b6f73").WithAlpha(Bare), 1f, Metal, 1.4f);

    private GunShaper InBrass() => Painted(Color.Hex("#b08a44").WithAlpha(Bare), 1f, Metal, 1.3f);

    private GunShaper InFurniture(float light = 1f) => Painted(_furniture, light, Furniture, _wooden ? 1.2f : 1.4f);

    /// <summary>Openings and gaps.</summary>
    private GunShaper InShadow()
    {
        _hasFurniture = true;
        _mesh.InPart(Furniture).Painted(Color.Hex("#08090a").WithAlpha(Bare));
        return this;
    }

    /// <summary>Black things reflect a little too, or their shape would be lost.</summary>
    private static Color Lifted(Color paint, float by) => new(paint.R + by, paint.G + by, paint.B + by);

    private GunShaper Painted(Color paint, float light, int part, float worn)
    {
        if (part == Metal) _hasMetal = true;
        else _hasFurniture = true;
        _mesh.InPart(part).Painted(paint.Times(light), paint.Times(light * worn).WithAlpha(Math.Min(paint.A, GunMaterials.Edge)));
        return this;
    }
}
