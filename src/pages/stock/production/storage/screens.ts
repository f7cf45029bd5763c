export { ProcessCardList } from './ProcessCardList';
export { AddProduceStorageByStepOne } from './StepOne';
export { AddProduceStorageByStepThree } from './StepThree';
export { AddProduceStorageByStepTwo } from './StepTwo';
