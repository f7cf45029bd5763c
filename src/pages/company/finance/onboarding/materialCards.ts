import type { FormKind } from '@/machines/forms/description';
import { detailCards } from './cards';
import type { MerchantPapers } from './papers';
import { proofCards } from './proofCards';
import { templateCard } from './relationTemplate';

/** All cards of the onboarding form. */
export const materialCards: FormKind<MerchantPapers>['cards'] = [...detailCards, proofCards, templateCard];
