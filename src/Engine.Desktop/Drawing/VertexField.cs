using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

internal enum FieldKind
{
    Floats,
    /// <summary>A byte each, seen by the shader as it is.</summary>
    Bytes,
    /// <summary>A byte each, seen as 0 to 1.</summary>
    Shares,
}

/// <summary>One input of a vertex shader, as it lies in a buffer of corners.</summary>
internal readonly record struct VertexField(uint Location, int Count, FieldKind Kind = FieldKind.Floats)
{
    private const int Float = 0x1406, Byte = 0x1401; // as OpenGL numbers them

    private int Size => Kind == FieldKind.Floats ? Count * sizeof(float) : Count;

    /// <summary>Tells the vertex array in use how the corners in its buffer look: these fields, one behind the other.</summary>
    public static void Describe(params ReadOnlySpan<VertexField> fields)
    {
        int corner = 0, offset = 0;
        foreach (VertexField field in fields) corner += field.Size;
        foreach (VertexField field in fields)
        {
            int type = field.Kind == FieldKind.Floats ? Float : Byte;
            Rlgl.SetVertexAttribute(field.Location, field.Count, type, field.Kind == FieldKind.Shares, corner, offset);
            Rlgl.EnableVertexAttribute(field.Location);
            offset += field.Size;
        }
    }
}
