import { formPage } from '@/machines/forms/FormPage';
import { descriptionForm } from './description';

/** What a product is described with: formatted text with pictures. */
export const RichTextHtml = formPage(descriptionForm);
