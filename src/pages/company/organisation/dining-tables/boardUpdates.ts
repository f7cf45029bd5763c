import { createRowUpdates } from '@/machines/lists/rowUpdates';

/** What the forms of tables tell the board below them. `gone`: a table was deleted; absent: tables were saved. */
export const boardNews = createRowUpdates<{ gone?: string }>();
