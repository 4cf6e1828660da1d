#pragma once

#include <string>
#include <vector>

/// What is wrong with the templates and rigs among the resources, a line each with file, object and key:
/// unknown keys, names that lead nowhere, missing pictures, fonts, clips and handlers. Good ones give an
/// empty list.
///
/// Each template is built where nothing runs, so the game need not be started. One that others use is checked
/// as a part of them, since it may name what they have.
///
/// What lies in Config, Font, Mat and Table is no template. Of all other texts those with `parts`, `from`,
/// `poses` or `clips` tell of rigs, those with records of moments ("0.5": …) hold clips, and the rest are
/// templates.
std::vector<std::string> CheckTemplates();
