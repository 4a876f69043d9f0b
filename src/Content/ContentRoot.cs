namespace Quellor.Content;

/// <summary>Marks the assembly that holds everything authored.</summary>
public static class ContentRoot;
