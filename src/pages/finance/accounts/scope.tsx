import type { ReactElement } from 'react';
import { Blank } from '@/components/blocks/Blank';
import { TitledPage } from '@/components/layout/TitledPage';
import { useAppNavigation } from '@/core/navigation';
import { getScopeType } from '@/core/rights/permission';
import { t } from '@/core/texts';

/** The accounts are the headquarters' and the stores' own affair: regions have no such page, by no address. */
export const notForRegions = <P extends object>(Screen: (params: P) => ReactElement) =>
  function ForAccounts(params: P): ReactElement {
    const { goBack } = useAppNavigation();
    if (getScopeType() !== 'ZONE') return <Screen {...params} />;
    return (
      <TitledPage title={t('fund_account')} onBack={goBack}>
        <Blank title={t('no_related_rights')} />
      </TitledPage>
    );
  };
