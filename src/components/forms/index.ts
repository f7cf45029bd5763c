export { BaseFormItem, type BaseFormItemProps } from './BaseFormItem';
export { FieldInput, FieldRow, FieldText } from './FieldRow';
export { FormPage } from './FormPage';
export { FormRows, type FormState, useForm } from './FormRows';
export * from './numbers';
export { OptionButtons } from './OptionButtons';
export * from './rowParts';
export type { Row, RowOption } from './rows';
