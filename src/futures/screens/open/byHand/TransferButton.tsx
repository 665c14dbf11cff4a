/*
 * Leads to funds in one of three ways, tried in this order: a virtual symbol gets a button that
 * applies for practice coins, a total of zero gets the deposit button, and otherwise a hint and a
 * button lead to the transfer page with the symbol's quote coin.
 */
import { Text } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useBusy } from '@/component/change/busy';
import { tellEnd } from '@/component/change/tellEnd';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useBalanceTotalInfo } from '@/wallet/balances/accountTotals';
import { isVirtualSymbol } from '../../../account/customAsset';
import { useApplyVirtualCoin } from '../../../trialFund/useApplyVirtualCoin';
import { DepositButton } from '../../pieces/DepositButton';

/** Stands in the order button's place while the account has nothing to trade with: the nearest way to money. */
export const TransferButton = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const style = useStyle(styles);
  const total = useBalanceTotalInfo()?.totalInUSD;
  const { applyVirtualCoin } = useApplyVirtualCoin();
  const isApplying = useBusy('futures/practiceCoin');
  // The hooks stand above this first return, because React needs the same hooks in the same order
  // at each render.
  if (isVirtualSymbol(symbol.symbol))
    return (
      <VButton
        block
        type={VButtonType.primary}
        text={st('futures_guide_practise')}
        loading={isApplying}
        onPress={() => void applyVirtualCoin(tellEnd(st('futures_guide_practice_done')))}
      />
    );
  // An undefined total becomes NaN, which doesn't equal 0, so a balance that isn't known yet leads
  // to the transfer button, not to a deposit.
  if (Number(total) === 0) return <DepositButton />;
  return (
    <>
      <Text style={style.why}>{st('transfer_no_assets')}</Text>
      <VButton
        block
        type={VButtonType.primary}
        text={st('transfer_button_title')}
        onPress={() => navigate('FutureAccountCoinTransfer', { coin: symbol.quote, isOnTheWay: true })}
      />
    </>
  );
};

const styles = createStyles((t) => ({
  why: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
