import { useVisitor } from '@/core/rights/guards';
import { type Menu, menuOf } from './menu';

/** What the signed-in person may open, by branch, rights and merchant. */
export const useApplication = (): Menu => menuOf(useVisitor());
