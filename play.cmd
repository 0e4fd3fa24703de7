@rem Starts the game. The SDK looks for changes itself.
@dotnet run -c Release --project "%~dp0src\Desktop" -- %*
