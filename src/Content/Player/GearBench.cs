namespace Quellor.Content;

/// <summary>A table with open boxes of grenades, flashbangs and mines, and a vest on a stand: each is for sale where it lies.</summary>
internal static class GearBench
{
    private const float Height = 0.78f, Width = 2.6f, Depth = 0.7f;

    private static readonly Color Wood = Color.Hex("#77603f"), WoodEdge = Color.Hex("#a58a60"), Olive = Color.Hex("#4f563a"), OliveEdge = Color.Hex("#848d61");

    /// <param name="at">Its foot; players stand on the side that its yaw leads to.</param>
    public static void Place(Transform parent, Vector3 at, float yaw)
    {
        var table = new SceneObject("Gear table", parent);
        table.Transform.SetPose(at, Look.Yaw(yaw));
        Draw(table, Table());
        table.Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0f, Height * 0.5f, 0f), new Vector3(Width, Height, Depth)));
        Box(table.Transform, EquipmentKind.Frags, "FragGrenade", 0.92f, 0.076f, 4, 2, 0.045f);
        Box(table.Transform, EquipmentKind.Flashbang, "StunGrenade", 0.31f, 0.062f, 5, 2, 0.058f);
        Box(table.Transform, EquipmentKind.Claymores, "Claymore", -0.31f, 0.26f, 1, 2, 0f);
        Vest(table.Transform, -0.95f);
    }

    private static void Box(Transform table, EquipmentKind kind, string model, float aside, float pitch, int across, int deep, float lift)
    {
        var box = Offer(table, kind, aside);
        Draw(box, Tray());
        for (var x = 0; x < across; x++)
            for (var z = 0; z < deep; z++)
            {
                var at = new Vector3((x - (across - 1) * 0.5f) * pitch, 0.03f + lift, (z - (deep - 1) * 0.5f) * Math.Min(pitch * 1.4f, 0.15f));
                var piece = Templates.Find(model)?.Spawn(default, Quaternion.Identity, box.Transform);
                piece?.Transform.SetLocalPose(at, Look.Yaw((x * 37 + z * 61) % 40 - 20f));
            }
    }

    private static void Vest(Transform table, float aside)
    {
        var stand = Offer(table, EquipmentKind.Armor, aside);
        var made = new MeshBuilder().Painted(Color.Hex("#2b2e2a")).Cylinder(new Vector3(0f, 0f, 0f), new Vector3(0f, 0.14f, 0f), 0.022f, 8).BevelBox(new Vector3(0f, 0.01f, 0f), new Vector3(0.22f, 0.02f, 0.18f), 0.004f);
        made.Painted(Olive, OliveEdge).BevelBox(new Vector3(0f, 0.31f, 0f), new Vector3(0.36f, 0.36f, 0.17f), 0.045f);
        foreach (var side in (ReadOnlySpan<float>)[-0.11f, 0.11f]) made.BevelBox(new Vector3(side, 0.505f, 0f), new Vector3(0.075f, 0.06f, 0.15f), 0.014f);
        made.Painted(Olive.Times(0.8f), OliveEdge);
        for (var i = 0; i < 3; i++) made.BevelBox(new Vector3((i - 1) * 0.108f, 0.235f, 0.1f), new Vector3(0.094f, 0.135f, 0.05f), 0.012f);
        made.Painted(Color.Hex("#c99a3a")).BevelBox(new Vector3(0f, 0.405f, 0.088f), new Vector3(0.16f, 0.05f, 0.01f), 0.003f);
        Draw(stand, made.Occlude(0.2f, 0.45f).Build("Vest"));
    }

    private static SceneObject Offer(Transform table, EquipmentKind kind, float aside)
    {
        var offer = new SceneObject($"{kind} for sale", table);
        offer.Transform.LocalPosition = new Vector3(aside, Height, 0.04f);
        offer.Add<BoxCollider>(box => (box.Center, box.Size, box.IsTrigger) = (new Vector3(0f, 0.16f, 0f), new Vector3(0.58f, 0.5f, 0.6f), true));
        offer.Add<EquipmentStation>(station => station.kind = kind);
        return offer;
    }

    private static void Draw(SceneObject on, Mesh mesh) => on.Add<MeshRenderer>(renderer => (renderer.Mesh, renderer.Material) = (mesh, Uniforms.Kit));

    private static Mesh Table()
    {
        var made = new MeshBuilder();
        for (var i = 0; i < 4; i++) made.Painted(Wood.Times(i % 2 == 0 ? 1f : 0.9f), WoodEdge).BevelBox(new Vector3(0f, Height - 0.02f, (i - 1.5f) * 0.174f), new Vector3(Width, 0.04f, 0.168f), 0.006f);
        made.Painted(Olive.Times(0.8f), OliveEdge);
        foreach (var x in (ReadOnlySpan<float>)[-1.15f, 1.15f])
        {
            foreach (var z in (ReadOnlySpan<float>)[-0.27f, 0.27f]) made.BevelBox(new Vector3(x, (Height - 0.04f) * 0.5f, z), new Vector3(0.06f, Height - 0.04f, 0.06f), 0.008f);
            made.BevelBox(new Vector3(x, 0.2f, 0f), new Vector3(0.045f, 0.045f, 0.5f), 0.006f);
        }

        made.BevelBox(new Vector3(0f, Height - 0.08f, 0.3f), new Vector3(2.3f, 0.07f, 0.035f), 0.005f).BevelBox(new Vector3(0f, Height - 0.08f, -0.3f), new Vector3(2.3f, 0.07f, 0.035f), 0.005f);
        made.Painted(Olive, OliveEdge).BevelBox(new Vector3(-0.5f, 0.17f, 0f), new Vector3(0.8f, 0.34f, 0.42f), 0.015f).BevelBox(new Vector3(0.55f, 0.13f, 0.03f), new Vector3(0.6f, 0.26f, 0.4f), 0.015f);
        return made.Occlude(0.4f, 0.5f, floor: 0f).Build("Gear table");
    }

    /// <summary>An open box with straw-coloured foam in it.</summary>
    private static Mesh Tray()
    {
        const float Side = 0.5f, Front = 0.34f, Tall = 0.1f, Wall = 0.016f;
        var made = new MeshBuilder().Painted(Color.Hex("#8d7a4f")).BevelBox(new Vector3(0f, 0.015f, 0f), new Vector3(Side, 0.03f, Front), 0.003f).Painted(Olive, OliveEdge);
        foreach (var end in (ReadOnlySpan<float>)[-1f, 1f])
        {
            made.BevelBox(new Vector3(end * Side * 0.5f, Tall * 0.5f, 0f), new Vector3(Wall, Tall, Front + Wall), 0.003f);
            made.BevelBox(new Vector3(0f, Tall * 0.5f, end * Front * 0.5f), new Vector3(Side, Tall, Wall), 0.003f);
        }

        // The lid stands open at the back.
        return made.Push(new Vector3(0f, Tall, -Front * 0.5f), Look.Euler(-72f, 0f)).BevelBox(new Vector3(0f, 0.008f, Front * 0.5f), new Vector3(Side + Wall, Wall, Front), 0.003f).Pop().Occlude(0.15f, 0.5f).Build("Gear tray");
    }
}
