import type { FormKind } from '@/machines/forms/kind';
import { detailCards } from './cards';
import type { Papers } from './papers';
import { proofCards } from './proofCards';
import { templateCard } from './template';

/** All cards of the onboarding form. */
export const materialCards: FormKind<Papers>['cards'] = [...detailCards, proofCards, templateCard];
