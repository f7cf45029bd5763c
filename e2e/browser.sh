#!/bin/sh
# A browser's processes wake each other all the time: on one core of their own that costs a fifth less.
cores=$(nproc)
if [ "$cores" -gt 1 ] && command -v taskset >/dev/null; then
  exec taskset -c $(((${FIRST_CORE:-0} + ${TEST_PARALLEL_INDEX:-0}) % cores)) "$BROWSER" "$@"
fi
exec "$BROWSER" "$@"
