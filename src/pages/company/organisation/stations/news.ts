import { readRows } from '@/machines/lists/readRows';

/** What the forms of tables tell the board below them. `gone`: a table was deleted; absent: tables were saved. */
export const boardNews = readRows<{ gone?: string }>();
