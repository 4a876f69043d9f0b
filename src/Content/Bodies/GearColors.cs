namespace Quellor.Content;

/// <summary>What the gear of one kind of soldier is painted with.</summary>
/// <param name="Cloth">Vests, pouches, packs.</param>
/// <param name="Hard">Helmets and plates.</param>
/// <param name="Dark">Straps, rubber, glass frames.</param>
/// <param name="Accent">The small bright part by which one knows a side from afar.</param>
internal sealed record GearColors(string Cloth, string Hard, string Dark, string Accent)
{
    /// <summary>Edges are worn and catch the light.</summary>
    public MeshBuilder Sewn() => new MeshBuilder().Painted(Color.Hex(Cloth), Color.Hex(Cloth).Times(1.22f)).InPart(KitTexture.Sewn);

    public MeshBuilder Moulded() => new MeshBuilder().Painted(Color.Hex(Hard), Color.Hex(Hard).Times(1.35f));
}
