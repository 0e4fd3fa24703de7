using System.Runtime.InteropServices;

namespace Engine.Input;

/// <summary>
/// The letters that are printed on the keys of this machine. <see cref="Key"/> identifies keys by position, but layouts differ: the key called W
/// is labelled Z on French keyboards.
/// </summary>
public static partial class KeyNames
{
    // The keys of each row from the left, with the scan code of the first one. Some layouts have letters in place of punctuation marks.
    private static readonly (string Letters, int First)[] Rows = [("QWERTYUIOP[]", 0x10), ("ASDFGHJKL;'", 0x1E), ("ZXCVBNM,./", 0x2C)];

    private static readonly Lazy<Dictionary<char, char>> Printed = new(Read);

    public static string Of(Key key) => key switch
    {
        Key.Escape => "Esc",
        >= Key.Digit0 and <= Key.Digit9 => $"{key - Key.Digit0}",
        >= Key.A and <= Key.Z => $"{Printed.Value.GetValueOrDefault((char)key, (char)key)}",
        _ => $"{key}",
    };

    /// <summary>Returns the key that is labelled with a letter.</summary>
    public static Key With(char letter) => (Key)Printed.Value.FirstOrDefault(key => key.Value == letter, new(letter, letter)).Key;

    /// <summary>Finds a key by its name in <see cref="Key"/>.</summary>
    public static bool TryFind(ReadOnlySpan<char> name, out Key key) =>
        // TryParse also accepts numbers and lists.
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
                    var symbol = layout?.Find(first + i)
                        ?? (OperatingSystem.IsWindows() ? MapVirtualKey((uint)(first + i), 1)
                            : OperatingSystem.IsMacOS() ? GetFirst(GetKeyName(letters[i], 0))
                            : 0);
                    // Other scripts are ignored, because their keyboards show Latin letters as well.
                    if (symbol < char.MaxValue && char.IsAsciiLetter((char)symbol))
                        printed[letters[i]] = char.ToUpperInvariant((char)symbol);
                }
            }
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Without these libraries, keys are named as on most keyboards.
        }
        return printed;
    }

    private static unsafe uint GetFirst(byte* name) => name is null ? 0u : *name;

    // Exported by the window library, but only on macOS.
    [LibraryImport("raylib", EntryPoint = "glfwGetKeyName")]
    private static unsafe partial byte* GetKeyName(int key, int code);

    [LibraryImport("user32.dll", EntryPoint = "MapVirtualKeyW")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial uint MapVirtualKey(uint code, uint kind);

    private sealed unsafe partial class XLayout : IDisposable
    {
        private const string X11 = "libX11.so.6";
        private const int Keyboard = 0x100;

        // Key codes of the X server are scan codes plus 8.
        private const int FirstCode = 8;

        private readonly nint _display = XOpenDisplay(0);
        private readonly int _group;

        public XLayout()
        {
            // The first byte is the index of the active layout.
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
