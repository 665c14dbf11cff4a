import { useLocale, useStr } from '@/base/texts/translate';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { OrderFigureRows } from '@/futures/screens/components/OrderFigureRows';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { explainLiquidation } from '@/futures/screens/liquidation/explainLiquidation';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { localNumber } from '@/network/number/localNumber';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { useFigureTexts } from './useFigureTexts';
import type { useOrderFooter } from './useOrderFooter';

export interface FooterProps {
  symbol: ExchangeSymbol;
  /**
   * `isReady`: the account and the pair's leverage and limits are loaded. `isEmpty`: the account has no funds for the pair.
   * `topUp`: the quickest way to add funds.
   */
  footer: ReturnType<typeof useOrderFooter>;
}

/** Size, cost and fee of the order, as selected in the settings. */
export const OrderFigures = ({ symbol, footer }: FooterProps) => {
  const { entry, figures, size, feeType, form, isReady, topUp } = footer;
  const st = useStr();
  const locale = useLocale();
  const hasAccount = useHasFuturesAccount();
  const showsAmount = useAppPreferences('showOrderAmount');
  const showsCost = useAppPreferences('showOrderCost');
  const feeText = useFeeText(symbol);
  const { inQuote, balanceOf, costOf, liquidationOf } = useFigureTexts(symbol);
  const transfer = useStableCallback(() => {
    getTradeDependencyInstance().report('futures_trade_transfer_click');
    topUp.onPress();
  });
  // Without a price, the amount can't be converted.
  const { quantity, tradePrice } = size;
  const hasAmount = quantity.greaterThan(0);
  const coins = hasAmount ? localNumber(quantity.toFixed(), locale) : '--';
  const quantityRow = [st('futures_amount'), `${coins} ${symbol.baseDisplay}`] as const;
  const orderValue = hasAmount && !tradePrice.isZero() ? quantity.times(tradePrice) : undefined;
  const value = [st('futures_amount_value'), inQuote(orderValue)] as const;
  /** The amount in the units that the user didn't type. */
  const convertedAmounts = {
    base: [value],
    quote: [quantityRow],
    cost: [quantityRow, value],
  }[entry.investSide];
  const orderFigures = hasAmount ? figures : undefined;
  const cost = [st('trade_wallet_total_cost'), costOf(orderFigures)] as const;
  // The typed cost isn't repeated, except for split orders, where it is the cost of each part.
  const isCostTyped = entry.investSide === 'cost' && entry.kind !== 'grid';
  return (
    <OrderFigureRows
      onTransfer={hasAccount ? transfer : undefined}
      figures={[
        [st('balance_available_title'), balanceOf(isReady ? form.available : undefined)],
        ...(showsAmount ? convertedAmounts : []),
        ...(showsCost && !isCostTyped ? [cost] : []),
        [st('futures_fee_estimate'), feeText(orderValue, feeType)],
        [st('est_liq_price'), liquidationOf(entry.side, orderFigures), explainLiquidation],
      ]}
    />
  );
};
