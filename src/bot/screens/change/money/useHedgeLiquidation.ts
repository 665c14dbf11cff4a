import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { stopLossWarning } from '@/bot/change/money/hedgeStopWarning';
import type { HedgeCheckInfo } from '@/bot/change/money/hedgeTransfers';
import type { PreviewResult } from '@/bot/change/useChangePreview';
import { liquidationTip } from '@/bot/futuresGrid/hedge/hedgeWarnings';
import { toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { formatLiqPrice } from '@/bot/futuresGrid/liquidationText';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { coinName } from '@/market/pair/coinName';
import { displayedDecimals } from '@/market/pair/displayedDecimals';

/**
 * How a transfer of margin or profit changes the liquidation prices of a hedge: a bot with two grids, a long and a short one, which
 * share the money.
 */
export const useHedgeLiquidation = (
  order: ExchangeOrder,
  { info, isLoading }: PreviewResult<HedgeCheckInfo>,
) => {
  const st = useStr();
  const num = useNum();
  const hedge = order.exchangeGridV4FuturesHedgeGridOrder;
  const {
    long_estimate_liquidation_price_after: longLiquidation,
    short_estimate_liquidation_price_after: shortLiquidation,
  } = info ?? {};
  // The upper liquidation price is that of the short grid, as it loses money while the price rises.
  const rangeWarning = hedge && liquidationTip(hedge, shortLiquidation, longLiquidation);
  const stopWarning = hedge && stopLossWarning(hedge, info).txt;
  const pair = SymbolDataProvider.getSymbol(order.base, order.quote);
  const precision = pair && displayedDecimals(pair);
  const liquidationText = (liquidationPrice?: string) =>
    liquidationPrice &&
    formatLiqPrice({
      $num: num,
      originalPrice: toLiquidationPrice(liquidationPrice),
      quoteDisplay: coinName(order.quote),
      precision,
    });
  return {
    warnings: [rangeWarning, stopWarning].flatMap((text) => (text ? [{ text, isWarning: true }] : [])),
    rows: [
      hedge?.long?.isRunning && {
        title: st('bot_hedge_long_liquidation'),
        explanation: st('running_liquidation_text'),
        value: liquidationText(longLiquidation),
        isLoading,
      },
      hedge?.short?.isRunning && {
        title: st('bot_hedge_short_liquidation'),
        explanation: st('running_liquidation_text'),
        value: liquidationText(shortLiquidation),
        isLoading,
      },
    ],
  };
};
