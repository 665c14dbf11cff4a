import { useTranslators } from '@/base/texts/numbers';
import { useBusy } from '@/component/change/busy';
import { PagedRows } from '@/component/list/PagedRows';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useQuery } from '@/network/query/useQuery';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { cancelSpotOrder } from './cancelSpotOrder';
import { openEditSpotOrderSheet } from './EditSpotOrderSheet';
import { openSpotOrders, spotOrderInWork } from './liveSpotOrders';
import { SpotOrderRow } from './SpotOrderRow';
import { useSpotOrderTexts } from './useSpotOrderTexts';

const OpenOrder = ({ order, symbol }: { order: ExchangeOrder; symbol: ExchangeSymbol }) => {
  const { $st } = useTranslators();
  const { sizeText, amountText } = useSpotOrderTexts(symbol);
  const inner = order.exchangeCustomOrder;
  return (
    <SpotOrderRow
      isBuy={inner?.side === 'buy'}
      fact={sizeText(inner?.amount, inner?.price)}
      note={$st('spot_order_filled_part', { filled: amountText(inner?.filled_amount) })}
      time={order.timestamp}
      isBusy={useBusy(spotOrderInWork(order.id))}
      actions={[
        { text: $st('orders_edit'), onPress: () => openEditSpotOrderSheet(order, symbol) },
        { text: $st('orders_cancel'), onPress: () => void cancelSpotOrder(order) },
      ]}
    />
  );
};

export const OpenSpotOrders = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const { $st } = useTranslators();
  const list = useQuery({ ...openSpotOrders(symbol), pollEvery: 5000 });
  return (
    <PagedRows rows={list.data} list={list} none={$st('spot_orders_none')}>
      {(order) => <OpenOrder key={order.id} order={order} symbol={symbol} />}
    </PagedRows>
  );
};
