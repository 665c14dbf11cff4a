import { localeData } from '@/base/texts/localeData';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { marketOrderPayout } from '@/market/depth/marketOrderPayout';
import { priceFormat } from '@/market/pair/priceFormat';
import type { NumOptions } from '@/network/number/formatNumber';
import { localNumber } from '@/network/number/localNumber';
import { balanceFormat, costFormat } from '@/network/number/moneyFormat';
import { ratioText } from '@/network/number/ratioText';
import { orNaN, type SafeDecimal } from '@/network/number/SafeDecimal';
import { GetAppPreferences } from '@/order/choices/appPreferences';
import type { TriggerType } from '@/order/triggerTerms';
import { confirmOrder } from '@/order/views/confirmOrder';
import { confirmTexts } from '@/order/views/confirmTexts';
import { spotSizeOf, type SpotUIOrder } from '@/spot/orders/createSpotOrder';
import { openOrderText } from '@/spot/orders/openOrderText';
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
  // Quantity and value of the order, at its limit price or else at the latest price.
  const size = sizeAt({ side, price, amount: sentSize }, curPrice);
  const received = marketOrderPayout({ isBuy, amount: sentSize, price: curPrice, feeRate });
  const fee = size?.quote.times(orNaN(feeRate));
  const sentText = $num(sentSize, { coin: spending === undefined ? coin : quote });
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
      ...(trigger === undefined
        ? []
        : [
            {
              title: $st('word_trigger_price'),
              value: `${direction === 'LESS_EQUAL' ? '≤' : '≥'} ${localNumberText(trigger)} ${quote}`,
            },
          ]),
      {
        title: $st('word_price'),
        value: price ? $num(price, { ...priceFormat(symbol), coin: quote }) : $st('spot_order_best_price'),
      },
      {
        title: $st('spot_order_amount'),
        value: sentText,
      },
      ...(isPostOnly ? [{ title: $st('trade_post_only'), value: '✓' }] : []),
      ...(size && price
        ? [
            {
              title: $st('spot_order_total'),
              value: `${estimateText(size.quote, balanceFormat(size.quote, symbol.quote))} ${quote}`,
            },
          ]
        : []),
      ...(size && !price
        ? [
            {
              title: $st('spot_order_receive'),
              value: `${estimateText(received, isBuy ? { precision: symbol.amount, pad: true } : balanceFormat(received, symbol.quote))} ${isBuy ? coin : quote}`,
            },
          ]
        : []),
      ...(fee && feeRate !== undefined && GetAppPreferences('showSpotEstimatedFee')
        ? [
            {
              title: $st('word_fee'),
              value: `${estimateText(fee, costFormat(fee, symbol.quote))} ${quote}`,
            },
          ]
        : []),
      ...(slippage === undefined ? [] : [{ title: $st('slippage_limit'), value: slippageText(terms) }]),
    ],
    yes: $st(confirmTexts[side][spending === undefined ? 'coins' : 'worth'], { amount: sentText }),
    // The user can turn off this confirmation.
    preference: 'spotTradeOrder',
  });
};
