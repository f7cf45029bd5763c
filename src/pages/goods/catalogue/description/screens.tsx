import { formPage } from '@/machines/forms/FormPage';
import { descriptionForm } from './descriptionForm';

/** What a product is described with: formatted text with pictures. */
export const RichTextHtml = formPage(descriptionForm);
