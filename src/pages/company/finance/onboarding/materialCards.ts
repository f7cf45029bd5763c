import type { FormKind } from '@/machines/forms/kind';
import { detailCards } from './cards';
import type { MerchantPapers } from './papers';
import { proofCards } from './proofCards';
import { templateCard } from './template';

/** All cards of the onboarding form. */
export const materialCards: FormKind<MerchantPapers>['cards'] = [...detailCards, proofCards, templateCard];
