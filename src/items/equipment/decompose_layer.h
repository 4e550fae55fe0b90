// Taking free pieces apart, into stones that strengthen the slots.
#pragma once

void showDecomposeLayer();
