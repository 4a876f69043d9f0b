namespace Quellor.Content;

/// <summary>Large roofs of glass over halls and arcades. The sun shines through them, bullets and rockets fly through, but nobody shoots them to pieces.</summary>
internal sealed partial class MapKit
{
    private const float Pane = 1.6f, Bay = 3.2f;

    /// <summary>A vault of panes on iron ribs.</summary>
    /// <param name="y">Height of its feet and of its crown.</param>
    /// <param name="along">The axis of its crown, 'x' or 'z'.</param>
    /// <param name="broken">Share of the panes that have fallen out, 0 to 1.</param>
    /// <param name="holes">Where none are left.</param>
    public void GlassRoof(string name, (float From, float To) x, (float From, float To) z, Storey y, char along, float broken = 0f, params ReadOnlySpan<Hole> holes)
    {
        var (run, span) = along == 'x' ? (x, z) : (z, x);
        int bays = Math.Max(1, (int)MathF.Round((run.To - run.From) / Bay)), strips = Math.Max(2, (int)MathF.Round((span.To - span.From) / Pane));
        var gone = holes.ToArray();
        var iron = new MeshBuilder().Painted(new Color(0.5f, 0.54f, 0.54f), new Color(0.8f, 0.84f, 0.84f));
        for (var bay = 0; bay <= bays; bay++)
        {
            for (var strip = 0; strip < strips; strip++) Beam(At(bay, strip), At(bay, strip + 1), 0.11f);
            if (bay < bays)
                for (var strip = 0; strip <= strips; strip++) Bar(iron, At(bay, strip), At(bay + 1, strip), strip == 0 || strip == strips ? 0.1f : 0.04f);
        }

        Backdrop(name + " ribs", iron.Build(name + " ribs"), Palette.Steel, shadows: true);
        for (var bay = 0; bay < bays; bay++)
        {
            // None reaches across a hole, so that whoever looks for a free sky may go by the bounds of each mesh.
            var (panes, solid) = (new MeshBuilder(), new MeshBuilder());
            for (var strip = 0; strip < strips; strip++)
            {
                Vector3 a = At(bay, strip), b = At(bay + 1, strip), c = At(bay + 1, strip + 1), d = At(bay, strip + 1), middle = (a + c) * 0.5f;
                if (Array.Exists(gone, hole => middle.X > hole.X.From && middle.X < hole.X.To && middle.Z > hole.Z.From && middle.Z < hole.Z.To)) Hang();
                else if (!_dice.Chance(broken))
                {
                    var up = Vector3.Cross(b - a, d - a).Direction();
                    if (up.Y < 0f) up = -up;
                    panes.Quad(a, b, c, d, up);
                    solid.Quad(a, b, c, d, up).Quad(a, b, c, d, -up);
                }
            }

            Hang();

            void Hang()
            {
                if (panes.VertexCount == 0) return;
                var made = Put("DX_Glass roof", panes.Build("Glass roof"), Palette.RoofGlass, Vector3.Zero);
                made.Layer = GameLayers.Destructible;
                made.Get<MeshRenderer>()!.Shadows = ShadowMode.Off;
                var hull = solid.Build("Glass roof");
                made.Add<MeshCollider>(glass => (glass.Mesh, glass.Convex) = (hull, false));
                (panes, solid) = (new MeshBuilder(), new MeshBuilder());
            }
        }

        Vector3 At(int bay, int strip)
        {
            float share = (float)strip / strips * 2f - 1f, up = Maths.Lerp(y.Top, y.Floor, share * share);
            float on = Maths.Lerp(run.From, run.To, (float)bay / bays), aside = Maths.Lerp(span.From, span.To, (float)strip / strips);
            return along == 'x' ? new Vector3(on, up, aside) : new Vector3(aside, up, on);
        }

        void Beam(Vector3 from, Vector3 to, float thick) =>
            iron.Push((from + to) * 0.5f, Look.Along(to - from)).Box(new Vector3(0f, -thick * 0.5f, 0f), new Vector3(thick, thick * 1.6f, Vector3.Distance(from, to) + thick * 0.3f)).Pop();
    }

    /// <summary>A glazing bar. It has an edge below, not a side: from afar one would be thinner than a pixel, and break into dots.</summary>
    public static void Bar(MeshBuilder iron, Vector3 from, Vector3 to, float thick)
    {
        // Or it would lie in one plane with the wall that bears the roof.
        var rise = Vector3.UnitY * (thick * 0.4f);
        (from, to) = (from + rise, to + rise);
        Vector3 aside = Vector3.Cross(Vector3.UnitY, to - from).Direction() * (thick * 0.6f), down = Vector3.UnitY * (thick * -1.7f);
        iron.Quad(from - aside, to - aside, to + aside, from + aside, Vector3.UnitY);
        foreach (var side in (ReadOnlySpan<Vector3>)[aside, -aside]) iron.Quad(from + side, to + side, to + down, from + down, (side.Direction() - Vector3.UnitY * 0.35f).Direction());
    }
}
