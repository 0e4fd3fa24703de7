using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Hosting;
using Raylib_cs;

namespace Engine.Sound;

/// <summary>The sound card. Finding it may take a while, or fail, and it may be pulled out; the game goes on without it.</summary>
internal static unsafe partial class SoundDevice
{
    /// <summary>How long a card may ask for nothing before it counts as gone, in seconds.</summary>
    private const float Patience = 1f;

    /// <summary>When to look for one again, in seconds: headphones may be plugged in at any time. In vain, it takes twice as long until the next look.</summary>
    private const float Pause = 10f;

    // Some sound systems lose a little memory with each look.
    private const float LongestPause = 80f;

    private static Mixer? _mixer;
    private static Task _opening = Task.CompletedTask;
    private static AudioStream _stream;
    private static bool _isOpen;
    private static bool _isWanted;
    private static bool _wasMissed;
    private static float _silence;
    private static float _pause = Pause;

    /// <summary>Whether it takes what the mixer makes.</summary>
    public static bool IsPlaying => _isOpen && _silence < Patience;

    public static void Open(Mixer mixer)
    {
        (_mixer, _isWanted) = (mixer, true);
        _opening = Task.Run(Open);
    }

    /// <summary>Looks for a card again when there was none, or the one it had has gone.</summary>
    public static void Step(float deltaTime)
    {
        // A long frame isn't the fault of the card.
        _silence += MathF.Min(deltaTime, 0.1f);
        if (!_isWanted || _silence < _pause || !_opening.IsCompleted)
            return;
        (_silence, _pause) = (0f, Math.Min(_pause * 2f, LongestPause));
        _opening = Task.Run(static () =>
        {
            Release();
            Open();
        });
    }

    public static void Close()
    {
        _isWanted = false;
        // A sound system that hangs doesn't keep the program alive.
        if (_opening.Wait(TimeSpan.FromSeconds(1)))
            Task.Run(Release).Wait(TimeSpan.FromSeconds(1));
    }

    private static void Release()
    {
        if (!_isOpen)
            return;
        _isOpen = false;
        Raylib.UnloadAudioStream(_stream);
        Raylib.CloseAudioDevice();
    }

    private static void Open()
    {
        try
        {
            if (OperatingSystem.IsLinux())
                SilenceSystem();
            NativeLog.TakeOver();
            Raylib.InitAudioDevice();
            if (!Raylib.IsAudioDeviceReady())
            {
                if (!_wasMissed)
                    EngineLog.Info(typeof(SoundDevice), "There is no sound card, the game is silent until there is one.");
                _wasMissed = true;
                return;
            }
            _stream = Raylib.LoadAudioStream(Mixer.Rate, 32, 2);
            Raylib.SetAudioStreamCallback(_stream, &Fill);
            Raylib.PlayAudioStream(_stream);
            (_silence, _pause) = (0f, Pause);
            _isOpen = true;
            if (_wasMissed)
                EngineLog.Info(typeof(SoundDevice), "There is a sound card now.");
            _wasMissed = false;
        }
        catch (Exception error)
        {
            // The game goes on in silence.
            EngineLog.Error(typeof(SoundDevice), "The sound card can't be used", error);
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames)
    {
        _silence = 0f;
        _mixer!.Render(new Span<float>(buffer, (int)frames * 2));
    }

    /// <summary>Otherwise a missing card is told in dozens of lines on the console.</summary>
    private static void SilenceSystem()
    {
        try
        {
            _ = SetErrorHandler(&Ignore);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Then there is nobody to tell it.
        }
    }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetErrorHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format)
    {
    }
}
