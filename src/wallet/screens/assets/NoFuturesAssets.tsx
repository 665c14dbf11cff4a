/*
 * Shows a text and a single button for an empty futures account, both chosen from whether the
 * account is open and whether there is money.
 */
import { useAccountInfo } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/view/EmptyComponent';

/** The next step to something in the futures account: the account itself, or money, which lies elsewhere or nowhere yet. */
export const NoFuturesAssets = ({ hasMoney }: { hasMoney: boolean }) => {
  const st = useStr();
  const isOpen = useAccountInfo().isEnableManualAccount;
  // The order of the checks matters: without an open account, `hasMoney` is ignored. With an open
  // account, `false` leads to the deposit and `true` to the transfer.
  const next = () => {
    if (!isOpen) return ['assets_futures_open', () => navigate('CreateUnifiedPage')] as const;
    if (!hasMoney) return ['assets_deposit', () => navigate('Deposit')] as const;
    const params = { coin: 'USDT', isOnTheWay: true };
    return ['assets_transfer', () => navigate('FutureAccountCoinTransfer', params)] as const;
  };
  // `title` is still a text id, which `st` translates below.
  const [title, onPress] = next();
  return (
    <EmptyComponent
      text={st(isOpen ? 'assets_futures_empty' : 'assets_futures_none')}
      buttonText={st(title)}
      onPress={onPress}
      style={{ paddingTop: 48, paddingHorizontal: 24 }}
    />
  );
};
