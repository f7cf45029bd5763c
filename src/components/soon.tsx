import type { ReactElement } from 'react';
import { useAppNavigation } from '@/core/navigation';
import { t } from '@/core/texts';
import { Blank } from './blocks/Blank';
import { TitledPage } from './layout/TitledPage';

function Soon() {
  const { goBack } = useAppNavigation();
  return (
    <TitledPage title="" onBack={goBack}>
      <Blank title={t('feature_not_open')} />
    </TitledPage>
  );
}
/** Stands in for a page that is still being built, with its parameters. */
// oxlint-disable-next-line typescript/no-unnecessary-type-parameters
export const soon = <P extends object = object>() => Soon as (parameters: P) => ReactElement;
