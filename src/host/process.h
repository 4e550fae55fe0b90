// Starts other programs on this device, without a shell.
#pragma once

// Starts a program, which then runs independently; its output is discarded. Returns false if it can't be started.
bool startProgram(const std::vector<std::string>& command);
