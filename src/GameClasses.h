#pragma once

// All classes that content may name. The game and the packer, which checks the content, know the same ones.
void RegisterGameClasses();
