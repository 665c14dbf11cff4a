import { navigate } from '@/base/route/navigation';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { createFromSeed } from '@/bot/create/seed';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { SpotUIOrder } from '@/spot/orders/spotOrderSize';

/**
 * Opens the form of a bot that splits a market order into 20 parts, one every ten seconds. `amount` is in the quote coin for
 * purchases, and in the base coin for sales.
 */
export const tradeInParts = ({ symbol, side, amount }: Pick<SpotUIOrder, 'symbol' | 'side' | 'amount'>) => {
  const order = convertToExchangeOrder({
    hm_order_type: ExchangeOrderType.twap,
    base: symbol.base,
    quote: symbol.quote,
    hm_order_data: { side: side.toLowerCase(), total_times: 20, interval: 10, total_volume: amount },
  });
  if (!order) return;
  navigate('CreateBotDetails', {
    botType: ExchangeOrderType.twap,
    params: createFromSeed({ order }),
  });
};
