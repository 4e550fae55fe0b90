// The side menu of the main screen: the ways to mails, friends, redeem codes, settings and the union.
#pragma once

void SMGui01_01();  // opens it
void SMGui10_01();  // closes it
void SMGui10_06();  // on to the friends, behind their gate
