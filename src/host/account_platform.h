// The maker's own accounts. Each desktop installation has one, which the platform knows without asking.
#pragma once

void cShowOstrelLoginLayer(std::function<void(int64_t account)> answer);
