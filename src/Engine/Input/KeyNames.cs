using System.Runtime.InteropServices;

namespace Engine.Input;

/// <summary>
/// What is printed on the keys of this machine. <see cref="Key"/> tells them by their places, and not all keyboards have the same letters
/// there: where most have W, French ones have Z.
/// </summary>
public static partial class KeyNames
{
    // From the left, with the number that the hardware gives to the first of each row. Some have letters where most have a comma.
    private static readonly (string Letters, int First)[] Rows = [("QWERTYUIOP[]", 0x10), ("ASDFGHJKL;'", 0x1E), ("ZXCVBNM,./", 0x2C)];

    private static readonly Lazy<Dictionary<char, char>> Printed = new(Read);

    public static string Of(Key key) => key switch
    {
        Key.Escape => "Esc",
        >= Key.Digit0 and <= Key.Digit9 => $"{key - Key.Digit0}",
        >= Key.A and <= Key.Z => $"{Printed.Value.GetValueOrDefault((char)key, (char)key)}",
        _ => $"{key}",
    };

    /// <summary>The key with a letter on it.</summary>
    public static Key With(char letter) => (Key)Printed.Value.FirstOrDefault(key => key.Value == letter, new(letter, letter)).Key;

    /// <summary>By its name in <see cref="Key"/>.</summary>
    public static bool TryFind(ReadOnlySpan<char> name, out Key key) =>
        // Numbers and lists can be parsed as well.
        Enum.TryParse(name, out key) && name.SequenceEqual(Enum.GetName(key));

    private static unsafe Dictionary<char, char> Read()
    {
        var printed = new Dictionary<char, char>();
        try
        {
            using var layout = OperatingSystem.IsLinux() ? new XLayout() : null;
            foreach (var (letters, first) in Rows)
            {
                for (var i = 0; i < letters.Length; i++)
                {
                    var found = layout?.Find(first + i)
                        ?? (OperatingSystem.IsWindows() ? MapVirtualKey((uint)(first + i), 1) : OperatingSystem.IsMacOS() ? GetFirst(GetKeyName(letters[i], 0)) : 0);
                    // Keys with letters of another script have these as well.
                    if (found < char.MaxValue && char.IsAsciiLetter((char)found))
                        printed[letters[i]] = char.ToUpperInvariant((char)found);
                }
            }
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Then they are called by what most have there.
        }
        return printed;
    }

    private static unsafe uint GetFirst(byte* name) => name is null ? 0u : *name;

    // The window knows it. Elsewhere its library keeps that to itself.
    [LibraryImport("raylib", EntryPoint = "glfwGetKeyName")]
    private static unsafe partial byte* GetKeyName(int key, int code);

    [LibraryImport("user32.dll", EntryPoint = "MapVirtualKeyW")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial uint MapVirtualKey(uint code, uint kind);

    private sealed unsafe partial class XLayout : IDisposable
    {
        private const string X11 = "libX11.so.6";
        private const int Keyboard = 0x100;

        // The X server counts its own from here.
        private const int FirstCode = 8;

        private readonly nint _display = XOpenDisplay(0);
        private readonly int _group;

        public XLayout()
        {
            // Its first byte is the layout that is chosen.
            var state = stackalloc byte[32];
            if (_display != 0 && XkbGetState(_display, Keyboard, state) == 0)
                _group = state[0];
        }

        public uint Find(int code) => _display == 0 ? 0 : (uint)XkbKeycodeToKeysym(_display, (byte)(code + FirstCode), _group, 0);

        public void Dispose()
        {
            if (_display != 0)
                _ = XCloseDisplay(_display);
        }

        [LibraryImport(X11)]
        private static partial nint XOpenDisplay(nint name);

        [LibraryImport(X11)]
        private static partial int XCloseDisplay(nint display);

        [LibraryImport(X11)]
        private static partial int XkbGetState(nint display, uint device, byte* state);

        [LibraryImport(X11)]
        private static partial nuint XkbKeycodeToKeysym(nint display, byte code, int group, int level);
    }
}
