/*
 * Counts mouse presses seen by the operating system, so that clicks too short to show in a
 * per-frame look at the buttons aren't lost. The first use picks one way of counting and keeps it
 * in Counter: polling on Windows, an event queue on Linux, or nothing. Count then runs it on the
 * caller's array, whose slots are left, right and middle. On Linux, the pointer position comes
 * over the same connection that TryOpen has set up.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Input;

/// <summary>Gets the number of mouse clicks and the position of the mouse from the operating system, also outside of the window.</summary>
internal static partial class MouseClicks
{
    /// <summary>
    /// Null if clicks can't be counted, which makes Count do nothing. On Linux, a value here also
    /// proves that TryOpen succeeded, so FindMouse may use the connection.
    /// </summary>
    private static readonly Action<int[]>? Counter = Open();

    /// <summary>Adds the new clicks of the left, the right and the middle button to their counters.</summary>
    public static void Count(int[] clicks) => Counter?.Invoke(clicks);

    /// <summary>Returns the position of the mouse on the screen. Null on other systems than Linux, which don't need it.</summary>
    public static Vector2? FindMouse() => OperatingSystem.IsLinux() && Counter is not null ? XInput.FindMouse() : null;

    private static Action<int[]>? Open()
    {
        try
        {
            return OperatingSystem.IsWindows() ? CountOnWindows
                : OperatingSystem.IsLinux() && XInput.TryOpen() ? XInput.Count
                : null;
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Without it, clicks shorter than a frame are missed.
            return null;
        }
    }

    private static void CountOnWindows(int[] clicks)
    {
        const int SwapButtons = 23;
        var isSwapped = GetSystemMetrics(SwapButtons) != 0;
        // The key state follows the physical buttons, but the counters follow their roles. With
        // swapped buttons, code 2 (physical right) is read first and so counts as left in
        // clicks[0]. One bit can't hold a number, so several presses between two calls add just 1.
        ReadOnlySpan<int> buttons = isSwapped ? [2, 1, 4] : [1, 2, 4];
        for (var i = 0; i < buttons.Length; i++)
        {
            // The lowest bit is set if the button was pressed since the last call.
            if ((GetAsyncKeyState(buttons[i]) & 1) != 0)
                clicks[i]++;
        }
    }

    [LibraryImport("user32.dll")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial short GetAsyncKeyState(int key);

    [LibraryImport("user32.dll")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial int GetSystemMetrics(int index);

    /// <summary>A separate connection to the X server, which receives all mouse clicks.</summary>
    private static unsafe partial class XInput
    {
        private const string X11 = "libX11.so.6";
        private const string Xi = "libXi.so.6";
        private const int GenericEvent = 35;
        private const int RawButtonPress = 15;
        private const int AllMasterDevices = 1;

        private static nint _display;
        private static int _extension;

        public static bool TryOpen()
        {
            _display = XOpenDisplay(0);
            if (_display == 0)
                return false;
            if (XQueryExtension(_display, "XInputExtension", out _extension, out _, out _) == 0)
                return false;
            // From version 2.1 on, raw events arrive even while another program has grabbed the
            // pointer.
            var (major, minor) = (2, 1);
            if (XIQueryVersion(_display, ref major, ref minor) != 0)
                return false;
            // One bit per event type: 1 << 15 sets bit 15, which fits into the 4 bytes given as
            // Length.
            var bits = 1 << RawButtonPress;
            var mask = new EventMask { DeviceId = AllMasterDevices, Length = sizeof(int), Bits = &bits };
            _ = XISelectEvents(_display, XDefaultRootWindow(_display), &mask, 1);
            // Selecting only queues a request. Sending it now makes the server record clicks
            // before the first call of Count.
            _ = XFlush(_display);
            return true;
        }

        public static void Count(int[] clicks)
        {
            // The size of the largest event.
            var data = stackalloc long[24];
            // XNextEvent blocks on an empty queue, so XPending is asked before each read.
            while (XPending(_display) > 0)
            {
                _ = XNextEvent(_display, data);
                var cookie = (Cookie*)data;
                // Extensions share the type GenericEvent, hence the check of the opcode.
                // XGetEventData comes last because its success requires a call of XFreeEventData;
                // on this early exit there is nothing to free.
                if (cookie->Type != GenericEvent || cookie->Extension != _extension || XGetEventData(_display, cookie) == 0)
                    continue;
                if (cookie->EventType == RawButtonPress)
                {
                    // X numbers the buttons left 1, middle 2, right 3, so button 3 raises
                    // clicks[1]. Others, such as 4 and 5 for the wheel, give -1 and are dropped.
                    var index = ((RawEvent*)cookie->Data)->Button switch { 1 => 0, 3 => 1, 2 => 2, _ => -1 };
                    if (index >= 0)
                        clicks[index]++;
                }
                XFreeEventData(_display, cookie);
            }
        }

        public static Vector2? FindMouse()
        {
            var root = XDefaultRootWindow(_display);
            // These are the coordinates relative to the root window, so the caller has to subtract
            // the window's position. A result of 0 means that the pointer is on another screen.
            return XQueryPointer(_display, root, out _, out _, out var x, out var y, out _, out _, out _) != 0 ? new Vector2(x, y) : null;
        }

        [LibraryImport(X11)]
        private static partial nint XOpenDisplay(nint name);

        [LibraryImport(X11, StringMarshalling = StringMarshalling.Utf8)]
        private static partial int XQueryExtension(nint display, string name, out int opcode, out int firstEvent, out int firstError);

        [LibraryImport(X11)]
        private static partial nint XDefaultRootWindow(nint display);

        [LibraryImport(X11)]
        private static partial int XQueryPointer(
            nint display, nint window, out nint root, out nint child, out int rootX, out int rootY, out int x, out int y, out uint buttons);

        [LibraryImport(X11)]
        private static partial int XFlush(nint display);

        [LibraryImport(X11)]
        private static partial int XPending(nint display);

        [LibraryImport(X11)]
        private static partial int XNextEvent(nint display, void* data);

        [LibraryImport(X11)]
        private static partial int XGetEventData(nint display, Cookie* cookie);

        [LibraryImport(X11)]
        private static partial void XFreeEventData(nint display, Cookie* cookie);

        [LibraryImport(Xi)]
        private static partial int XIQueryVersion(nint display, ref int major, ref int minor);

        [LibraryImport(Xi)]
        private static partial int XISelectEvents(nint display, nint window, EventMask* masks, int count);

        [StructLayout(LayoutKind.Sequential)]
        private struct EventMask
        {
            public int DeviceId;
            public int Length;
            public int* Bits;
        }

        /// <summary>
        /// Laid over the buffer that XNextEvent fills, so the order and sizes of the fields must
        /// match the native struct. Data is valid only between XGetEventData and XFreeEventData.
        /// </summary>
        [StructLayout(LayoutKind.Sequential)]
        private struct Cookie
        {
            public int Type;
            public nuint Serial;
            public int IsSent;
            public nint Display;
            public int Extension;
            public int EventType;
            public uint Id;
            public void* Data;
        }

        /// <summary>
        /// Mirrors the native event only up to the button. It is read through a pointer and never
        /// allocated, so the fields after that can be left out.
        /// </summary>
        [StructLayout(LayoutKind.Sequential)]
        private struct RawEvent
        {
            public int Type;
            public nuint Serial;
            public int IsSent;
            public nint Display;
            public int Extension;
            public int EventType;
            public nuint Time;
            public int DeviceId;
            public int SourceId;
            public int Button;
        }
    }
}
