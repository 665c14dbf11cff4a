import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignPage } from '@/account/state/signNavigation';
import { navigationContainerRef } from '@/base/route/navigation';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { VButton, VButtonType } from '@/component/button/VButton';
import { checkTraderAccountEnable } from './futuresGate';

interface Props {
  /** The order will be paid from the spot account, although it requires a futures account. */
  isPaidFromSpot?: boolean;
}

/** Replaces the order button until the user has signed in and opened a futures account. Opens the page for the missing step. */
export const AccountButton = ({ isPaidFromSpot }: Props) => {
  const st = useStr();
  const { userId, isEnableManualAccount } = useSlice(accountInfo);
  return (
    <VButton
      block
      type={VButtonType.primary}
      text={st(userId ? 'futures_open_account' : 'word_sign_in')}
      loading={Boolean(userId) && isEnableManualAccount === undefined}
      onPress={() =>
        userId ? checkTraderAccountEnable(navigationContainerRef, 'PERP', isPaidFromSpot) : GotoSignPage()
      }
    />
  );
};
