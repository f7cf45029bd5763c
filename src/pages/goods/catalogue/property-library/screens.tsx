import { formPage } from '@/machines/forms/FormPage';
import { ADD_ONS, METHODS } from './kinds';
import { propertiesList } from './PropertiesList';
import { propertyForm } from './propertyForm';

export { AttributeAttachment } from './AttributeAttachment';
export { AttributeValueSort } from './AttributeValueSort';
export const MethodManager = propertiesList(METHODS);
export const FeedManager = propertiesList(ADD_ONS);
export const MethodDetail = formPage(propertyForm(METHODS));
export const FeedDetail = formPage(propertyForm(ADD_ONS));
