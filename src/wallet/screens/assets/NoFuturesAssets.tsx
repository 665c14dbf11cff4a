import { accountInfo } from '@/account/state/accountInfo';
import { navigate } from '@/base/route/navigation';
import { useSlice } from '@/base/store/useSlice';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/view/EmptyComponent';

const style = { paddingTop: 48, paddingHorizontal: 24 };

/** The next step to something in the futures account: the account itself, or money. */
export const NoFuturesAssets = () => {
  const st = useStr();
  const isOpen = useSlice(accountInfo).isEnableManualAccount;
  return isOpen ? (
    <EmptyComponent
      text={st('assets_futures_empty')}
      buttonText={st('assets_transfer')}
      onPress={() => navigate('FutureAccountCoinTransfer', { coin: 'USDT', isOnTheWay: true })}
      style={style}
    />
  ) : (
    <EmptyComponent
      text={st('assets_futures_none')}
      buttonText={st('assets_futures_open')}
      onPress={() => navigate('CreateUnifiedPage')}
      style={style}
    />
  );
};
