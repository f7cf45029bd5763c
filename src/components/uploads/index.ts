export * from './api';
export { AttachmentPage, type AttachmentPageProps } from './AttachmentPage';
export { type Attachment, attachmentsOf, MOST_FILES, picturesOf } from './attachments';
export type { ImageItem } from './crop';
export { ImageUploader, type ImageUploaderProps } from './ImageUploader';
