import { t } from '@/core/texts';
import { TitledPage } from '@/components';

export const SignIn = () => <TitledPage title={t('confirm')}>{null}</TitledPage>;
