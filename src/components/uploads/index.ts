export * from './api';
export { AttachmentPage, type AttachmentPageProps } from './AttachmentPage';
export { type Attachment, attachmentsOf } from './attachments';
export { type ImageItem, ImageUploader, type ImageUploaderProps } from './ImageUploader';
