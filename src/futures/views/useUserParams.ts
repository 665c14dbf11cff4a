import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrderSide } from '@/trade_api/botTerms';
import { ExchangeID, MARKET_ORDER_SUPPORT_DESC } from '@/trade_api/markets/marketSupport';

interface Form {
  market: string;
  symbol?: ExchangeSymbol;
  side: ExchangeOrderSide;
  quantity: string;
  baseBalance: Numeric;
  quoteBalance: Numeric;
  baseTotalBalance: Numeric;
  price: Numeric;
}

/** What a plain order of the quick trade view starts from. */
export const useUserParams = ({ baseBalance, quoteBalance, price, ...form }: Form) => {
  const { market, symbol, side } = form;
  const isBuying = side === 'buy';
  const isOwn = market === ExchangeID.VIZEDIR2;
  const hasMarketOrders = MARKET_ORDER_SUPPORT_DESC[market]?.support.includes(ExchangeOrderType.market);
  // A limit order goes through at once when its price lies beyond the market's.
  const reach = isBuying ? '1.05' : '0.95';
  const { formatterDecimalToStr } = NumberCommonUtils;
  return {
    ...form,
    orderType: hasMarketOrders ? ExchangeOrderType.market : ExchangeOrderType.limit,
    /** On the own market a purchase is told what it may spend. */
    tradeType: isOwn && isBuying ? ('cost' as const) : side,
    baseBalance: formatterDecimalToStr(baseBalance, symbol?.amount),
    quoteBalance: formatterDecimalToStr(quoteBalance, isOwn ? symbol?.precisionCost : symbol?.precision),
    curPrice: formatterDecimalToStr(
      hasMarketOrders ? price : new SafeDecimal(price).times(reach),
      symbol?.precision,
    ),
  };
};
