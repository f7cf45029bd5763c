import { soon } from '@/components/soon';

/** What a product is described with: formatted text with pictures. */
export const RichTextHtml = soon<{ html?: string; location_id?: string; onSave: (html: string) => void }>();
