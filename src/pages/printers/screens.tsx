import { soon } from '@/components/soon';

export const HardwareSetting = soon();
export const HardwareList = soon();
export const AddAndEditPrinter = soon();
