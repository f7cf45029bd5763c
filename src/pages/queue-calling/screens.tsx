import { soon } from '@/components/soon';

export const QueueCalling = soon();
