import type { Photo } from '@/platform/imagePicker';
import { uploadAttachmentImages } from './api';
import { AttachmentPage } from './AttachmentPage';
import { type Attachment as Record, attachmentsOf } from './attachments';

interface AttachmentProps<A> {
  outImages?: readonly A[];
  outEnableEdit?: boolean;
  outShowUpload?: boolean;
  onComplete?: (list: A[]) => void;
}
/** The files of a stock document: sent at once, kept by the document. */
export const Attachment = ({ onComplete, ...page }: AttachmentProps<Record>) => (
  <AttachmentPage
    {...page}
    done={onComplete}
    upload={uploadAttachmentImages}
    recordsOf={(picked, stored, creator) => attachmentsOf(stored, picked, creator)}
  />
);
/** Pictures that their opener sends. */
export const PlainAttachment = ({ onComplete, ...page }: AttachmentProps<Record | Photo>) => (
  <AttachmentPage {...page} done={onComplete} recordsOf={(picked) => [...picked]} />
);
