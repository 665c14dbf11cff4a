import { localeData } from '@/base/texts/localeData';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { marketOrderPayout } from '@/market/depth/marketOrderPayout';
import { priceFormat } from '@/market/pair/priceFormat';
import type { NumOptions } from '@/network/number/formatNumber';
import { localNumber } from '@/network/number/localNumber';
import { balanceFormat, costFormat } from '@/network/number/moneyFormat';
import { ratioText } from '@/network/number/ratioText';
import { type SafeDecimal } from '@/network/number/SafeDecimal';
import { GetAppPreferences } from '@/order/choices/appPreferences';
import type { TriggerType } from '@/order/triggerTerms';
import { confirmOrder } from '@/order/views/confirmOrder';
import { confirmTexts } from '@/order/views/confirmTexts';
import { openOrderText } from '@/spot/orders/openOrderText';
import { spotSizeOf, type SpotUIOrder } from '@/spot/orders/spotOrderSize';
import { sizeAt } from './sizeAt';

interface Terms {
  /** Trigger price. */
  trigger?: string;
  /** Whether the trigger is reached by a rise or a fall of the price. */
  direction?: TriggerType;
  /** Slippage limit as a fraction of the price; "0" for no limit. Only one-click orders have one. */
  slippage?: string;
  /** Whether the limit is the recommended one. */
  isAiSlippage?: boolean;
  /** Taker fee, as a fraction of the order's value. */
  feeRate?: number;
  /** Maker fee, for orders that wait. */
  waitingFeeRate?: number;
  /** The order doesn't trade at once, but waits for its limit price. */
  isWaiting?: boolean;
}

const slippageText = ({ slippage = '0', isAiSlippage }: Terms) => {
  // The text is only "Off".
  if (!(Number(slippage) > 0)) return $st('fm_staking_disabled');
  const percent = ratioText(slippage, 4);
  return isAiSlippage ? `${percent} (${$st('one_click_trade_slippage_ai_recommend')})` : percent;
};

const localNumberText = (figure: string) => localNumber(figure, localeData.read().locale);

/** An estimate, with the same decimals as below the form. */
const estimateText = (sum: SafeDecimal, format: NumOptions) =>
  sum.isNaN() ? '--' : `≈ ${$num(sum, format)}`;

/** A row, or none without a value. */
const optionalRow = (title: string, value: string | undefined) =>
  value === undefined ? [] : [{ title, value }];

/** Shows the order as it will be sent, rounded to the pair's decimals. Results that depend on the market are estimates. */
export const confirmSpotOrder = (order: SpotUIOrder, terms: Terms = {}) => {
  const { symbol, side, price, curPrice, isPostOnly } = order;
  const { trigger, direction, slippage, isWaiting } = terms;
  const feeRate = isWaiting ? terms.waitingFeeRate : terms.feeRate;
  const { baseDisplay: coin, quoteDisplay: quote } = symbol;
  // Market purchases have only `spending`, a value in the quote coin. Other orders have only `amount`, in the base coin.
  const { amount, spending } = spotSizeOf(order);
  const isBuy = side === 'BUY';
  const sentSize = String(spending ?? amount);
  const sentText = $num(sentSize, { coin: spending === undefined ? coin : quote });
  // Quantity and value of the order, at its limit price or else at the latest price.
  const size = sizeAt({ side, price, amount: sentSize }, curPrice);

  const triggerText = () => {
    if (trigger === undefined) return undefined;
    return `${direction === 'LESS_EQUAL' ? '≤' : '≥'} ${localNumberText(trigger)} ${quote}`;
  };
  /** Value of a limit order at its price. */
  const totalText = () =>
    size && price
      ? `${estimateText(size.quote, balanceFormat(size.quote, symbol.quote))} ${quote}`
      : undefined;
  /** What the user gets for a market order, after the fee. Limit orders show `totalText` instead. */
  const receivedText = () => {
    if (!size || price) return undefined;
    const received = marketOrderPayout({ isBuy, amount: sentSize, price: curPrice, feeRate });
    return isBuy
      ? `${estimateText(received, { precision: symbol.amount, pad: true })} ${coin}`
      : `${estimateText(received, balanceFormat(received, symbol.quote))} ${quote}`;
  };
  const feeText = () => {
    if (!size || feeRate === undefined || !GetAppPreferences('showSpotEstimatedFee')) return undefined;
    const fee = size.quote.times(feeRate);
    return `${estimateText(fee, costFormat(fee, symbol.quote))} ${quote}`;
  };
  return confirmOrder({
    title: $st(isBuy ? 'meme_confirm_buy' : 'meme_confirm_sell', { coin }),
    side,
    // Explains at which price the order trades, and how much it locks until then, which includes the taker fee.
    note:
      price && isWaiting
        ? openOrderText({ symbol, side, price, amount: amount ?? 0, feeRate: terms.feeRate })
        : undefined,
    rows: [
      { title: $st('word_pair'), value: `${coin}/${quote}` },
      ...optionalRow($st('word_trigger_price'), triggerText()),
      {
        title: $st('word_price'),
        value: price ? $num(price, { ...priceFormat(symbol), coin: quote }) : $st('spot_order_best_price'),
      },
      { title: $st('spot_order_amount'), value: sentText },
      ...optionalRow($st('trade_post_only'), isPostOnly ? '✓' : undefined),
      ...optionalRow($st('spot_order_total'), totalText()),
      ...optionalRow($st('spot_order_receive'), receivedText()),
      ...optionalRow($st('word_fee'), feeText()),
      ...optionalRow($st('slippage_limit'), slippage === undefined ? undefined : slippageText(terms)),
    ],
    yes: $st(confirmTexts[side][spending === undefined ? 'coins' : 'worth'], { amount: sentText }),
    // The user can turn off this confirmation.
    preference: 'spotTradeOrder',
  });
};
