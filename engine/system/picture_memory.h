#pragma once

/// Makes the large blocks of memory that pictures need cheap to get, and gives them back to the system when
/// they are freed. Before the first picture; it does nothing on systems that have no say in this.
void SetUpPictureMemory();
