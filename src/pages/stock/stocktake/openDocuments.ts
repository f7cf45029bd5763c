import { type Documents, documentsOf } from '@/machines/documents/open/documentsOf';
import type { StocktakeLine, Stocktake } from './api';
import { stocktake } from './stocktake';

export const stocktakes: Documents<Stocktake, StocktakeLine> = documentsOf(stocktake);
