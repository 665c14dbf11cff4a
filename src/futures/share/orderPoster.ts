import { accountInfo } from '@/account/state/accountInfo';
import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { demoTags } from '@/futures/account/hiddenDemoMode';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { amountInCoin } from '@/order/submit/TradeValidator';
import type { CustomOrderSide } from '@/order/terms';
import type { PosterData } from '@/share/poster';
import { getSharePositionInitSetting } from './positionPoster';

export interface SharedOrder {
  symbol: Pick<ExchangeSymbol, 'symbol' | 'baseDisplay' | 'quoteDisplay'>;
  side: CustomOrderSide;
  /** In the base coin. Prices are in the quote coin. */
  amount: string;
  /** Undefined or "0" for market orders, a range for split orders. */
  price?: string | Readonly<{ low: string; high: string }>;
  triggerPrice?: string;
  /** The order only closes a position. */
  isClosing?: boolean;
  /** Pairs with a margin in USDT have the same display name. */
  isCoinMargined?: boolean;
}

const priceText = ({ price, symbol }: SharedOrder): string | undefined => {
  if (typeof price === 'object')
    return `${$stn(price.low)} – ${amountInCoin(price.high, symbol.quoteDisplay)}`;
  // An unknown price ("NaN") reads "--".
  return price === undefined || Number(price) === 0 ? undefined : amountInCoin(price, symbol.quoteDisplay);
};

/** Further conditions of the order. */
const conditionsOf = ({ triggerPrice, isClosing, isCoinMargined, symbol }: SharedOrder) => ({
  /** What the displayed pair doesn't say: the coin of its margin, or that it is traded with demo money. */
  marks: [...(isCoinMargined ? [$st('picker_coin_m')] : []), ...demoTags(symbol.symbol)],
  trigger: triggerPrice && {
    title: $st('word_trigger_price'),
    value: amountInCoin(triggerPrice, symbol.quoteDisplay),
  },
  closes: isClosing ? $st('futures_poster_closes') : undefined,
});

/** Describes an order as text for other users, with the invitation code of the sharing user. */
export const copyOrderParams = (shared: SharedOrder, inviteCode?: string): string => {
  const { side, amount, symbol } = shared;
  const { baseDisplay, quoteDisplay } = symbol;
  const { marks, trigger, closes } = conditionsOf(shared);
  const order = $st('futures_share_order', {
    side,
    amount: amountInCoin(amount, baseDisplay),
    pair: [`${baseDisplay}/${quoteDisplay}`, ...marks].join(' '),
    price: priceText(shared) ?? $st('futures_share_market_price'),
  });
  return [
    order,
    trigger && `${trigger.title}: ${trigger.value}`,
    closes,
    inviteCode && $st('futures_share_invitation', { code: inviteCode }),
  ]
    .filter(Boolean)
    .join('\n');
};

/** Poster for an order. Its text contains the same values, for users who copy the order. */
export const orderPoster = (order: SharedOrder): PosterData => {
  const { symbol, side, amount } = order;
  const { marks, trigger, closes } = conditionsOf(order);
  return {
    title: `${symbol.baseDisplay}/${symbol.quoteDisplay}`,
    coin: symbol.baseDisplay,
    tags: [
      $st('futures_poster_order'),
      $st(side === 'BUY' ? 'orders_side_buy' : 'orders_side_sell'),
      ...marks,
      ...(closes ? [closes] : []),
    ],
    main: {
      label: $st('word_price'),
      value: priceText(order) ?? $st('orders_market'),
      tone: 'plain',
    },
    rows: [
      ...(trigger ? [trigger] : []),
      // `isAmount`: the poster hides the value unless the user allows it.
      { title: $st('orders_amount'), value: amountInCoin(amount, symbol.baseDisplay), isAmount: true },
    ],
    text: copyOrderParams(order, accountInfo.read().referralCode),
    setting: getSharePositionInitSetting(),
  };
};
