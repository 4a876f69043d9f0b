/*
 * Builds the fallen flyover at fixed world coordinates: a slope that climbs east from x 16 to 32,
 * a level deck on to x 46, and a torn end above rubble. BuildFlyover opens the "Bridge" group,
 * sets the solid pieces and then calls the helpers for parapets, piers, torn end, rubble and road
 * paint. Deck, piers, parapets and paint take their height from DeckTop, but several places repeat
 * the deck's x and z as plain numbers, so whoever moves the deck must change those too.
 */
namespace Quellor.Content;

/// <summary>The flyover that carried the ring road over the highway. Its western span has come down.</summary>
public sealed partial class Dustline
{
    private const float DeckTop = 5.4f, DeckWest = 32f, DeckEast = 46f;

    private static readonly (float From, float To) DeckZ = (24f, 31f);

    private void BuildFlyover()
    {
        _kit.Group("Bridge");
        var concrete = _kit.Palette.Concrete;
        // Solid where it lies on its own rubble; one walks under its upper half.
        _kit.Ramp("Concrete span foot", (16f, 24f), DeckZ, DeckTop * 0.5f, towards: 90f);
        // Both halves rise 2.7 over 8 units, so they meet at x 24 without a kink. A change to one
        // half's length or height has to be matched in the other.
        _kit.Ramp("Concrete span", (24f, DeckWest), DeckZ, (DeckTop * 0.5f, DeckTop), towards: 90f, open: true);
        // It ends within the parapets.
        _kit.Block("Concrete deck", (DeckWest, DeckEast), (DeckZ.From + 0.05f, DeckZ.To - 0.05f), (DeckTop - 0.4f, DeckTop), concrete);
        foreach (var z in (ReadOnlySpan<float>)[DeckZ.From + 0.16f, DeckZ.To - 0.16f])
        {
            // The slope gains 5.4 over 16 units, or 0.3375 per unit. At x 17.2 that makes 1.2 *
            // 0.3375 = 0.405, so a beam from y 0.4 runs along the surface.
            Beam(new Vector3(17.2f, 0.4f, z), new Vector3(DeckWest, DeckTop, z));
            Beam(new Vector3(DeckWest, DeckTop, z), new Vector3(DeckEast - 0.6f, DeckTop, z));
        }

        foreach (var x in (ReadOnlySpan<float>)[33.5f, 43.5f])
        {
            foreach (var z in (ReadOnlySpan<float>)[25.6f, 29.4f]) Pier(x, z);
            // Closes the stack between pier and deck: piers end at 4.1, the crossbeam fills 4.1 to
            // 5.0, and the deck slab lies from 5.0 to 5.4.
            _kit.Block("Concrete crossbeam", (x - 0.7f, x + 0.7f), (24.5f, 30.5f), (DeckTop - 1.3f, DeckTop - 0.4f), concrete);
        }

        _kit.Bar(new Vector3(DeckEast - 0.1f, DeckTop, DeckZ.From), new Vector3(DeckEast, DeckTop + 1.4f, DeckZ.To));
        BrokenEnd(DeckEast, DeckTop, 1f);
        Rubble();
        // Paint lies 0.012 above the deck and the asphalt from SlopeLines 0.006, so neither shares
        // a plane with what is under it.
        _kit.Lines("Deck lines", Ivory, DeckTop + 0.012f, (new Vector2(DeckWest + 0.3f, 27.5f), new Vector2(DeckEast - 0.5f, 27.5f), 0.14f, 1.8f));
        SlopeLines();
        // The box repeats the ends of slope and deck as literals: 46 is DeckEast, 24 and 31 are
        // DeckZ.
        _kit.Costly(new Vector3(16f, 0.4f, 24f), new Vector3(46f, 6f, 31f));
    }

    /// <summary>Asphalt on the span, its paint, the joints of the slabs below, and the tracks of somebody who braked too late.</summary>
    private void SlopeLines()
    {
        var way = new Incline(new Vector3(16f, 0f, 27.5f), new Vector3(DeckWest, DeckTop, 27.5f), 7f);
        var (length, turn) = (Vector3.Distance(way.Foot, way.Head), Look.Along(way.Head - way.Foot));
        // Half the carriageway. A parapet's middle is 3.34 from the centre line and half its width
        // is 0.15, which leaves 3.19, so the asphalt just fits between them.
        const float Lane = 3.18f;
        var asphalt = new MeshBuilder { Paint = new Color(0.92f, 0.88f, 0.82f) };
        // After the Push, x runs across the slope and z up it from the foot, so the same flat
        // coordinates serve asphalt and paint.
        asphalt.Push(way.Foot + new Vector3(0f, 0.008f, 0f), turn).Quad(new(-Lane, 0f, 0.9f), new(-Lane, 0f, length), new(Lane, 0f, length), new(Lane, 0f, 0.9f), Vector3.UnitY).Pop();
        asphalt.Quad(new(DeckWest, DeckTop + 0.006f, 27.5f - Lane), new(DeckWest, DeckTop + 0.006f, 27.5f + Lane), new(DeckEast - 0.2f, DeckTop + 0.006f, 27.5f + Lane), new(DeckEast - 0.2f, DeckTop + 0.006f, 27.5f - Lane), Vector3.UnitY);
        _kit.Backdrop("Asphalt", asphalt.Build("Span asphalt"), Surfaces.Asphalt("#a89c8a"));

        var paint = new MeshBuilder().Push(way.Foot + new Vector3(0f, 0.02f, 0f), turn);
        for (var at = 1.4f; at < length - 1f; at += 3.6f) Strip(Ivory, new(0f, at), new(0f, at + 1.8f), 0.14f);
        foreach (var side in (ReadOnlySpan<float>)[-2.85f, 2.85f]) Strip(Ivory.Times(0.9f), new(side, 0.9f), new(side, length - 0.1f), 0.1f);
        // A joint is a strip turned about: only 0.06 long, but as wide as the whole carriageway.
        foreach (var at in (ReadOnlySpan<float>)[4.2f, 8.4f, 12.6f]) Strip(Color.Hex("#3a332b"), new(0f, at), new(0f, at + 0.06f), Lane * 2f);
        foreach (var side in (ReadOnlySpan<float>)[0.7f, 2.2f])
            for (var i = 0; i < 18; i++) Strip(Color.Hex("#3d372f"), Track(side, i), Track(side, i + 1), 0.2f);
        paint.Pop();
        _kit.Backdrop("Slope lines", paint.Build("Slope lines"), _kit.Palette.Marking);

        // Both tyres get the same sideways shift, so they stay 1.5 apart while they swerve. At
        // step 14 the sine is almost 1: the 0.7 track has moved to -0.2, 11 units up the slope.
        static Vector2 Track(float side, int step) => new(side - 0.9f * MathF.Sin(step * 0.11f), 4f + step * 0.5f);

        // Widens along x only, whatever the strip's direction. Neighbouring pieces of a track
        // therefore share their end corners exactly and show no gap in the bend.
        void Strip(Color color, Vector2 from, Vector2 to, float wide) => paint.Painted(color).Quad(
            new(from.X - wide * 0.5f, 0f, from.Y), new(to.X - wide * 0.5f, 0f, to.Y), new(to.X + wide * 0.5f, 0f, to.Y), new(from.X + wide * 0.5f, 0f, from.Y), Vector3.UnitY);
    }

    /// <summary>Parapet and girder in one, along an edge of the deck.</summary>
    private void Beam(Vector3 from, Vector3 to)
    {
        var way = new Incline(from, to, 0.3f);
        // The one mesh serves for the eye and for the collider. It is a straight slab, so a convex
        // hull fits it.
        var mesh = way.Slab(new MeshBuilder { Paint = new Color(0.93f, 0.91f, 0.88f) }, -1.05f, 0.85f).Build("Concrete parapet");
        _kit.Put("Concrete parapet", mesh, _kit.Palette.Concrete, Vector3.Zero).Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (mesh, true));
    }

    private void Pier(float x, float z)
    {
        var pier = new Piece("Concrete pier");
        pier.Solid(new Vector3(x - 0.5f, 0f, z - 0.5f), new Vector3(x + 0.5f, DeckTop - 1.3f, z + 0.5f));
        pier.Shape.Push(new Vector3(x, 0f, z)).Lathe([new(0.72f, 0f), new(0.72f, 0.3f), new(0.54f, 0.42f), new(0.5f, DeckTop - 1.9f), new(0.66f, DeckTop - 1.3f)], 14, 25f).Pop();
        pier.Stand(_kit.Root, _kit.Palette.Concrete);
    }

    /// <summary>Torn concrete, and the iron that was in it.</summary>
    private void BrokenEnd(float x, float y, float way)
    {
        var dice = new Dice(8);
        for (var z = DeckZ.From + 0.25f; z < DeckZ.To; z += 0.42f)
        {
            var long_ = dice.Range(0.15f, 0.95f);
            // Centred at 0.4 of its length, a chunk keeps a tenth inside the deck and shows the
            // rest. Its depth of 0.46 exceeds the step of 0.42, so neighbours overlap.
            _dress.Painted(Color.Hex("#cbbd9f").Times(dice.Range(0.72f, 0.95f))).Push(new Vector3(x + way * long_ * 0.4f, y - 0.2f, z), Look.Euler(dice.Range(-14f, 14f), dice.Range(-20f, 20f), dice.Range(-12f, 6f)))
                .Box(Vector3.Zero, new Vector3(long_, dice.Range(0.24f, 0.4f), 0.46f)).Pop();
            // The tip lies at least 0.5 beyond the chunk's length and the bend before it 0.3, so
            // iron shows however long the chunk came out.
            var tip = new Vector3(x + way * (long_ + dice.Range(0.5f, 1.4f)), y - dice.Range(0.1f, 1.1f), z + dice.Range(-0.3f, 0.3f));
            _dress.Painted(Color.Hex("#7d4a33")).Tube([new(x, y - 0.2f, z), new(x + way * (long_ + 0.3f), y - 0.16f, z), tip], 0.018f, 4, caps: false);
        }

        HangUp("Torn end");
    }

    private void Rubble()
    {
        _kit.Mound("Concrete rubble", (46.5f, 51f), (24f, 30f), 1.7f, _kit.Palette.Concrete);
        //                                                                        x      z      size
        foreach (var (x, z, size) in (ReadOnlySpan<(float, float, Vector3)>)
                 [
                     (47.4f, 25.2f, new(1.6f, 1.1f, 1.3f)), (49.9f, 26.1f, new(1.9f, 2.1f, 1.5f)), (48.4f, 28.8f, new(2.2f, 1.7f, 1.8f)), (50.2f, 29.2f, new(1.3f, 1.2f, 1.4f)), (46.9f, 27.2f, new(1.2f, 0.9f, 1.6f)),
                     (16.3f, 24.6f, new(1.5f, 0.8f, 1.2f)), (15.6f, 29.7f, new(1.7f, 1f, 1.3f)), (24.6f, 23.6f, new(1.2f, 0.8f, 1f)), (23.4f, 31.6f, new(1.4f, 0.9f, 1.1f)),
                 ]) _kit.Boulder(x, z, size, -0.3f, _kit.Palette.Concrete);
    }
}
