// Weighed goods are stored in kilograms; some stores weigh, count and price them in half kilograms.
import { store } from '@/core/store';
import { t } from '@/core/texts';

export const EWeightUnit = { KG: 'KG', JIN: 'JIN' } as const;
const inJin = () => store.getState().overBooking.saleConfig?.posParams.weight_unit === EWeightUnit.JIN;
/** How many of the units that people see are one stored unit. */
export const weightNumTransfer = (): number => (inJin() ? 2 : 1);
export const weightUnitTransfer = (): string => t(inJin() ? 'jin' : 'kilogram');
