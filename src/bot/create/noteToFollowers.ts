import type { Observable } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { localeData } from '@/base/texts/localeData';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { AlertIfUserNeedSubmitText as askExpertForNote } from '@/component/alert/AlertIfUserNeedSubmitText';
import { latestPrice } from '@/market/ticker/latestPrice';
import { toDecimalText, toOptionalText } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { fullBalanceOf } from '@/wallet/balances/fullBalance';
import type { OrderRequest } from './createOrder';

/** Minimum value of an order that needs a note, as a fraction of the expert's total balance. */
const minShare = 0.01;

/** Value of an order in its quote coin. Undefined for types whose orders always get a note. */
export const valueOfOrder = (type: ExchangeOrderType, { smartTradeParams, smartRebalance }: OrderRequest) => {
  if (type === ExchangeOrderType.SR && smartRebalance)
    return { quote: 'USDT', value: new SafeDecimal(toDecimalText(smartRebalance.investment)) };
  if (type !== ExchangeOrderType.smartTrade || !smartTradeParams) return undefined;
  const { quote, smart_type, buy, trigger, amount: sentAmount } = smartTradeParams;
  const amount = new SafeDecimal(toDecimalText(sentAmount));
  const isSale = smart_type === 'smart_trade_sell_only';
  // Purchases at the market price have the price "0", and their amount is in the quote coin.
  const isInQuote = !isSale && toOptionalText(buy) === '0';
  return {
    quote: toOptionalText(quote) ?? '',
    value: isInQuote ? amount : amount.times(toDecimalText(isSale ? trigger : buy)),
  };
};

/** False only for orders that are known to be small. */
const isWorthNote = (type: ExchangeOrderType, request: OrderRequest): boolean => {
  const order = valueOfOrder(type, request);
  const totalBalance = fullBalanceOf(localeData.read().locale).read()?.total_in_usdt;
  if (!order || !totalBalance) return true;
  const price = order.quote === 'USDT' ? 1 : latestPrice({ base: order.quote, quote: 'USDT' });
  if (!price) return true;
  const isSmall = order.value.times(price).lessThan(new SafeDecimal(totalBalance).times(minShare));
  return !isSmall;
};

/** Asks experts for a note to their followers. Cancelling it creates no bot. */
export const askNote = (type: ExchangeOrderType, request: OrderRequest): Observable<string | undefined> =>
  askExpertForNote(accountInfo.read().isKol === true && isWorthNote(type, request));
