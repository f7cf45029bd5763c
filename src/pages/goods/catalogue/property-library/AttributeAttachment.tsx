import { uploadOrderImages } from '@/components/uploads/api';
import { AttachmentPage } from '@/components/uploads/AttachmentPage';
import { type Attachment, picturesOf } from '@/components/uploads/attachments';

interface Props {
  title: string;
  /** The pictures so far; the page works on a copy of them. */
  outImages?: readonly Attachment[];
  buttonType?: string;
  buttonText?: string;
  onConfirm: (images: Attachment[]) => void;
}
/** One picture: another one takes its place. */
export const AttributeAttachment = ({ buttonType, buttonText, onConfirm, ...page }: Props) => (
  <AttachmentPage
    {...page}
    one
    danger={buttonType !== 'primary'}
    confirmText={buttonText}
    done={onConfirm}
    upload={uploadOrderImages}
    recordsOf={(...args) => picturesOf(...args).map((picture) => ({ ...picture, attachment_num: '1' }))}
  />
);
