using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Corvane.Engine.Desktop;

/// <summary>
/// Detects what the window library doesn't report: clicks that begin and end between two frames, as touchpads send them, and whether the last press
/// was a touch, which the system reports as a mouse.
/// </summary>
internal abstract partial class MouseWatch
{
    public static MouseWatch Start()
    {
        if (OperatingSystem.IsWindows()) return new OnWindows();
        return OperatingSystem.IsLinux() && OnX11.Open() is { } watch ? watch : new Blind();
    }

    private bool pressed;

    public bool IsFinger { get; protected set; }

    /// <summary>Call this once per frame. The answer is for the previous frame, when the window library has seen the press too.</summary>
    public bool HadPress()
    {
        bool had = pressed;
        pressed = Look();
        return had;
    }

    /// <summary>Whether the left button or a finger has been pressed since the last call.</summary>
    protected abstract bool Look();

    private sealed class Blind : MouseWatch
    {
        protected override bool Look() => false;
    }

    private sealed partial class OnWindows : MouseWatch
    {
        private const int LeftButton = 1, PressedSinceLastCall = 1;
        /// <summary>The system hides the cursor while touch or a pen is used.</summary>
        private const uint Suppressed = 2;

        [StructLayout(LayoutKind.Sequential)]
        private struct CursorInfo
        {
            public uint Size, Flags;
            public nint Cursor;
            public int X, Y;
        }

        protected override bool Look()
        {
            var cursor = new CursorInfo { Size = (uint)Marshal.SizeOf<CursorInfo>() };
            IsFinger = GetCursorInfo(ref cursor) != 0 && (cursor.Flags & Suppressed) != 0;
            return (GetAsyncKeyState(LeftButton) & PressedSinceLastCall) != 0;
        }

        [LibraryImport("user32")]
        private static partial short GetAsyncKeyState(int key);

        [LibraryImport("user32")]
        private static partial int GetCursorInfo(ref CursorInfo info);
    }

    /// <summary>Uses its own connection to the display.</summary>
    private sealed partial class OnX11 : MouseWatch
    {
        private const int GenericEvent = 35, AllMasterDevices = 1, RawButtonPress = 15, RawTouchBegin = 22, LeftButton = 1;
        /// <summary>Offsets in the system's 64-bit structures.</summary>
        private const int EventKind = 36, EventData = 48, Button = 56, EventSize = 192;

        private readonly nint display;
        private readonly byte[] next = new byte[EventSize];

        private OnX11(nint display) => this.display = display;

        public static OnX11? Open()
        {
            try
            {
                if (nint.Size != 8 || XOpenDisplay(0) is not (not 0 and var display)) return null;
                int major = 2, minor = 2;
                if (XQueryExtension(display, "XInputExtension", out _, out _, out _) == 0 || XIQueryVersion(display, ref major, ref minor) != 0)
                    return null;
                byte[] kinds = new byte[4];
                foreach (int kind in (int[])[RawButtonPress, RawTouchBegin]) kinds[kind >> 3] |= (byte)(1 << (kind & 7));
                GCHandle pinned = GCHandle.Alloc(kinds, GCHandleType.Pinned);
                var mask = new EventMask { Device = AllMasterDevices, Length = kinds.Length, Kinds = pinned.AddrOfPinnedObject() };
                int answer = XISelectEvents(display, XDefaultRootWindow(display), ref mask, 1);
                pinned.Free();
                return answer == 0 ? new OnX11(display) : null;
            }
            catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
            {
                return null;
            }
        }

        protected override bool Look()
        {
            bool pressed = false;
            while (XPending(display) > 0)
            {
                XNextEvent(display, next);
                if (BinaryPrimitives.ReadInt32LittleEndian(next) != GenericEvent || XGetEventData(display, next) == 0) continue;
                int kind = BinaryPrimitives.ReadInt32LittleEndian(next.AsSpan(EventKind));
                nint data = (nint)BinaryPrimitives.ReadInt64LittleEndian(next.AsSpan(EventData));
                if (kind == RawTouchBegin) pressed = IsFinger = true;
                else if (kind == RawButtonPress && Marshal.ReadInt32(data, Button) == LeftButton) (pressed, IsFinger) = (true, false);
                XFreeEventData(display, next);
            }
            return pressed;
        }

        [StructLayout(LayoutKind.Sequential)]
        private struct EventMask
        {
            public int Device, Length;
            public nint Kinds;
        }

        [LibraryImport("libX11.so.6")]
        private static partial nint XOpenDisplay(nint name);
        [LibraryImport("libX11.so.6")]
        private static partial nint XDefaultRootWindow(nint display);
        [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
        private static partial int XQueryExtension(nint display, string name, out int opcode, out int firstEvent, out int firstError);
        [LibraryImport("libX11.so.6")]
        private static partial int XPending(nint display);
        [LibraryImport("libX11.so.6")]
        private static partial int XNextEvent(nint display, [In, Out] byte[] to);
        [LibraryImport("libX11.so.6")]
        private static partial int XGetEventData(nint display, [In, Out] byte[] of);
        [LibraryImport("libX11.so.6")]
        private static partial void XFreeEventData(nint display, [In, Out] byte[] of);
        [LibraryImport("libXi.so.6")]
        private static partial int XIQueryVersion(nint display, ref int major, ref int minor);
        [LibraryImport("libXi.so.6")]
        private static partial int XISelectEvents(nint display, nint window, ref EventMask masks, int count);
    }
}
