import { Toast } from '@/core/overlay';
import type { CartOrder } from '@/core/store/carts';
import { t } from '@/core/texts';

type SavePreorder = (reserveId: string, dishes: CartOrder, location_id: string, onDone: () => void) => Promise<void>;
let loadSaver: (() => Promise<SavePreorder>) | undefined;
/** Tables don't know reservations: their feature says at the app's start how preordered dishes are saved. */
export const setPreorderSaver = (load: () => Promise<SavePreorder>): void => void (loadSaver = load);

/** Saves the dishes that were chosen for a reservation. */
export const savePreorder: SavePreorder = async (...args) => {
  const save = await loadSaver?.().catch(() => undefined);
  if (save) await save(...args);
  else Toast.fail(t('loading_fail')); // its code didn't come
};
