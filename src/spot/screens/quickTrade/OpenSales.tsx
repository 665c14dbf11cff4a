/*
 * Queries the open spot orders of a pair, keeps the sales that have a price, and shows a row for
 * each. The list decides what is shown, while each row tracks and cancels its own order.
 */
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton } from '@/component/button/VButton';
import { Card } from '@/component/layout/Card';
import { StableRows } from '@/component/list/StableRows';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useQuery } from '@/network/query/useQuery';
import { cancelSpotOrder } from '@/spot/orders/cancelSpotOrder';
import { openSpotOrdersQuery, spotOrderLockKey } from '@/spot/orders/liveSpotOrders';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import { onSaleText } from './saleOf';

/**
 * A separate component because it calls hooks for each order, which a loop over a changing number
 * of orders must not do. The lock key comes from the order's id, so cancelling one sale leaves the
 * other buttons as they are.
 */
const Sale = ({ order, symbol }: { order: SpotOrder; symbol: ExchangeSymbol }) => {
  const st = useStr();
  const style = useStyle(styles);
  const text = onSaleText(symbol, order.exchangeCustomOrder);
  return (
    <Card style={style.sale}>
      <Text style={style.text}>{text}</Text>
      <VButton
        text={st('orders_cancel')}
        owner={text}
        loading={useBusy(spotOrderLockKey(order.id))}
        onPress={() => void cancelSpotOrder(order)}
      />
    </Card>
  );
};

/**
 * Open sell orders, which lock their coins, each with a button to cancel it. Leaves out market orders: they have no price, and are
 * being filled.
 */
export const OpenSales = ({ symbol, isActive }: { symbol: ExchangeSymbol; isActive: boolean }) => {
  const { base, quote } = symbol;
  // Until there is data, the empty default gives a list without rows.
  const { data = [] } = useQuery({ ...openSpotOrdersQuery({ base, quote }), enabled: isActive });
  // Of a limit purchase, a limit sale and a market sale, only the limit sale stays.
  const sales = data.filter(
    ({ exchangeCustomOrder: order }) => order.side === 'sell' && order.type !== 'market',
  );
  return (
    <StableRows>
      {sales.map((order) => (
        <Sale key={order.id} order={order} symbol={symbol} />
      ))}
    </StableRows>
  );
};

/**
 * Defined below its use, which works because Sale reads it only when it renders, after the module
 * has loaded.
 */
const styles = createStyles((t) => ({
  sale: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  text: { flex: 1, ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
}));
