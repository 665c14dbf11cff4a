import { accountInfo } from '@/account/state/accountInfo';
import { navigationContainerRef } from '@/base/route/navigation';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { VButton, VButtonType } from '@/component/button/VButton';
import { checkTraderAccountEnable } from './futuresGate';

/** Stands in an order button's place for those who can't trade futures yet: the way in. */
export const AccountButton = () => {
  const st = useStr();
  const { userId, isEnableManualAccount } = useSlice(accountInfo);
  return (
    <VButton
      block
      type={VButtonType.primary}
      text={st(userId ? 'futures_open_account' : 'word_sign_in')}
      loading={Boolean(userId) && isEnableManualAccount === undefined}
      onPress={() => checkTraderAccountEnable(navigationContainerRef)}
    />
  );
};
