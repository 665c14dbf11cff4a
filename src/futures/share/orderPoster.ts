import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { PosterData } from '@/share/poster';
import { withCoin } from '@/trade_api/submit/TradeValidator';
import type { CustomOrderSide } from '@/trade_api/orderTerms';
import { getSharePositionInitSetting } from './positionPoster';

export interface SharedOrder {
  symbol: Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay'>;
  side: CustomOrderSide;
  amount: string;
  /** None for a market order. */
  price?: string;
}

/** An order in words, for others to follow, with the invitation of whoever shares it. */
export const copyOrderParams = (
  { symbol: { baseDisplay, quoteDisplay }, side, amount, price }: SharedOrder,
  inviteCode?: string,
): string => {
  const order = $st('futures_share_order', {
    side,
    amount: withCoin(amount, baseDisplay),
    pair: `${baseDisplay}/${quoteDisplay}`,
    price: Number(price) ? withCoin(price ?? '', quoteDisplay) : $st('futures_share_market_price'),
  });
  return inviteCode ? `${order}\n${$st('futures_share_invitation', { code: inviteCode })}` : order;
};

/** An order that others can follow: at which price, and how much of it. */
export const orderPoster = (order: SharedOrder): PosterData => {
  const { symbol, side, amount, price } = order;
  return {
    title: `${symbol.baseDisplay}/${symbol.quoteDisplay}`,
    coin: symbol.baseDisplay,
    tags: [$st('futures_poster_order'), $st(side === 'BUY' ? 'orders_side_buy' : 'orders_side_sell')],
    main: {
      label: $st('word_price'),
      value: Number(price) ? withCoin(price ?? '', symbol.quoteDisplay) : $st('orders_market'),
      tone: 'plain',
    },
    rows: [{ title: $st('orders_amount'), value: withCoin(amount, symbol.baseDisplay), isAmount: true }],
    text: copyOrderParams(order, accountInfo.read().referralCode),
    setting: getSharePositionInitSetting(),
  };
};
