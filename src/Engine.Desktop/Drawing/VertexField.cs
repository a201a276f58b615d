using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

internal enum FieldKind
{
    Floats,
    /// <summary>One byte each; the shader gets whole numbers.</summary>
    Bytes,
    /// <summary>One byte each; the shader gets 0 to 1.</summary>
    Shares,
}

/// <summary>An input of a vertex shader, as stored in a buffer.</summary>
internal readonly record struct VertexField(uint Location, int Count, FieldKind Kind = FieldKind.Floats)
{
    private const int Float = 0x1406, Byte = 0x1401; // constants of OpenGL

    private int Size => Kind == FieldKind.Floats ? Count * sizeof(float) : Count;

    /// <summary>Describes the layout of the vertices to the current vertex array: these fields, one after another.</summary>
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
