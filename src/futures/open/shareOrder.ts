import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { CustomOrderSide } from '../terms/orders';
import { withCoin } from './TradeValidator';

interface SharedOrder {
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

/** Lets others follow an order, by the apps of the user's phone. */
export const shareOrder = (order: SharedOrder) =>
  shareOrCopy(copyOrderParams(order, accountInfo.read().referralCode));
