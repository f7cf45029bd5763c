import { t } from '@/core/texts';
import { Page } from '@/kit/parts';

export const SignIn = () => <Page title={t('confirm')}>{null}</Page>;
