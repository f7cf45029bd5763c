export { BaseFormItem, type BaseFormItemProps } from './BaseFormItem';
export { FieldInput, FieldRow, FieldText } from './FieldRow';
export { FormPage } from './FormPage';
export { FormRows, type FormState, OptionButtons, useForm } from './FormRows';
export * from './rowParts';
export type { Row, RowOption } from './rows';
