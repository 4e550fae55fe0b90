// Starts other programs of the device, without a shell in between.
#pragma once

// The program goes on by itself; its output is dropped. False if it could not be started.
bool startProgram(const std::vector<std::string>& command);
