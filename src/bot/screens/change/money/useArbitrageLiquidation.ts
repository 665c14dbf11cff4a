import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { calcLiquidatePriceAfterMargin } from '@/bot/change/money/arbitrageMargin';
import { perpetualOf } from '@/bot/change/money/perpetualOf';
import { toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { liquidationIn } from '@/bot/futuresGrid/liquidationText';
import { displayedPairOf } from '@/bot/read/displayedPair';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { LabelledValue } from '@/component/row/ParamsList';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { toNumberOrZero } from '@/network/answer/fields';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Rows with the liquidation price of a bot's perpetual position, now and after a change of its margin. Empty without a position.
 * `addedMargin` is negative for a withdrawal, and undefined until the user enters an amount. Martingales only have the current
 * price, as their next orders change the position.
 */
export const useArbitrageLiquidation = (
  bot: ExchangeOrder,
  isAdding: boolean,
  addedMargin: SafeDecimal | undefined,
): LabelledValue[] => {
  const st = useStr();
  const num = useNum();
  const perpetual = perpetualOf(bot);
  const [base = '', quote = ''] = (perpetual?.symbol ?? bot.symbol).split('/');
  // Coin-margined pairs are traded at 1 ÷ the displayed price.
  const mode = futuresModeOf(base, quote);
  const displayedPair = displayedPairOf(base, quote, mode);
  const pair = useSymbolWithDefault(`${displayedPair.base}/${displayedPair.quote}`);
  if (!perpetual?.liquidatedPrice) return [];
  const priceText = (tradedPrice?: Numeric) => {
    const displayedPrice = parsePriceForMode(tradedPrice?.toString(), pair, mode);
    return liquidationIn(pair, toLiquidationPrice(displayedPrice), num);
  };
  const now = { title: st('grid_futures_cur_es_liqui_price'), value: priceText(perpetual.liquidatedPrice) };
  const isMartingale = !('swapPosition' in perpetual);
  if (isMartingale) return [now];
  const margin = addedMargin?.plus(perpetual.swapInitMargin);
  const { swapPosition, swapOpenPrice } = perpetual;
  // If a value is missing, the calculation returns "no liquidation", which would be wrong. The row then shows "--" instead.
  const isComplete = [margin, swapPosition, swapOpenPrice].every(
    (figure) => !new SafeDecimal(orNaN(figure)).isNaN(),
  );
  // 0 stands for "no liquidation".
  const priceWith = (changedMargin: SafeDecimal) =>
    toNumberOrZero(calcLiquidatePriceAfterMargin(perpetual, changedMargin));
  return [
    now,
    {
      title: st(
        isAdding ? 'grid_futures_deposited_es_liqui_price' : 'grid_futures_withdrawed_es_liqui_price',
      ),
      value: margin && priceText(isComplete ? priceWith(margin) : undefined),
    },
  ];
};
