import type { CateringPropertyValue } from '../properties';
import { soon } from '@/components/soon';

export const MethodManager = soon();
export const FeedManager = soon();
interface Property {
  /** Absent: a new one. */
  propertyId?: string;
  onBack?: () => void;
}
export const MethodDetail = soon<Property>();
export const FeedDetail = soon<Property>();
export const AttributeValueSort = soon<{
  dataSource?: readonly CateringPropertyValue[];
  onBack: (list: CateringPropertyValue[]) => void;
}>();
export const AttributeAttachment = soon<{
  title: string;
  outImages?: readonly object[];
  buttonType?: string;
  buttonText?: string;
  onConfirm: (images: object[]) => void;
}>();
