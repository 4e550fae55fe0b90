// The entrance to the unions in the town. Members see their union's courtyard, whose buttons open its functions. Other
// players see the list of unions.
#pragma once

void unionScene_init(bool isShowDonation = false);
