/*
 * Picks one of three buttons by what stands between the user and an order. Sign-in is checked
 * first, then the missing balance, and only the last button calls `submit`. Its busy state comes
 * from the lock of the pair's order form, so it follows a change under that lock wherever it was
 * started.
 */
import { useIsLogin } from '@/account/state/accountHooks';
import { GotoSignPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton, VButtonType } from '@/component/button/VButton';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { CustomOrderSide } from '@/order/terms';
import { spotFormLockKey } from '@/spot/orders/createSpotOrder';
import { showConversionSheet } from '@/wallet/views/showConversionSheet';
import { useFundingAction } from '@/wallet/views/useFundingAction';

interface Props {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  /** The user wants to buy, but has no balance in the quote coin. */
  needsMoney: boolean;
  submit: () => unknown;
}

/** Submits the order, or opens what the user needs first: sign-in, a deposit or the conversion of another coin. */
export const SpotOrderButton = ({ symbol, side, needsMoney, submit }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const isSignedIn = useIsLogin();
  const isBusy = useBusy(spotFormLockKey(symbol.symbol));
  // Called before the returns below, since hooks must run in the same order in each render.
  // `isActive` tells it whether its button is needed.
  const fundingAction = useFundingAction(symbol.quote, {
    isActive: needsMoney,
    from: 'spot',
    openConversion: showConversionSheet,
  });
  const commonProps = { type: VButtonType.primary, block: true };
  if (!isSignedIn)
    return <VButton {...commonProps} text={st('spot_order_sign_in')} onPress={() => GotoSignPage()} />;
  // Spread last, so the props of `fundingAction` win over `commonProps` where both set the same
  // one.
  if (needsMoney) return <VButton {...commonProps} {...fundingAction} />;
  const isBuy = side === 'BUY';
  return (
    <VButton
      {...commonProps}
      loading={isBusy}
      text={st(isBuy ? 'spot_order_buy' : 'spot_order_sell')}
      onPress={submit}
      style={isBuy ? style.buy : style.sell}
    />
  );
};

const styles = createStyles((t) => ({
  buy: { backgroundColor: t.c_increase_1 },
  sell: { backgroundColor: t.c_decrease_1 },
}));
