#pragma once

class Table;

// A clock that was ahead leaves reset times in its own future. This pulls back those of a table's record that lie more
// than their period ahead, so that the running period counts as paid.
void PullBackTimes(const Table& table);
