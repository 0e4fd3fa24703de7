@rem Starts the game. The SDK looks for changes itself.
@echo off
rem In this folder, whose global.json says which.
pushd "%~dp0"
dotnet --version >nul 2>nul
if errorlevel 1 (
  popd
  echo The game needs the .NET 10 SDK: https://dotnet.microsoft.com/download
  exit /b 1
)
popd
dotnet run -c Release --project "%~dp0src\Desktop" -- %*
