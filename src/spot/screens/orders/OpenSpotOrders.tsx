import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { PagedRows } from '@/component/list/PagedRows';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { ListLoadingOrError } from '@/component/loading/ListLoadingOrError';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import {
  refreshSpotLiteOrders,
  type SpotLiteOrder,
  useSpotLiteActiveOrders,
} from '@/spot/oneClick/spotLiteOrders';
import { cancelSpotOrder } from '@/spot/orders/cancelSpotOrder';
import { isPurchase } from '@/spot/orders/isPurchase';
import { openSpotOrdersQuery, spotOrderLockKey } from '@/spot/orders/liveSpotOrders';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import { useOpenOrders } from '@/spot/orders/useOpenOrders';
import { openEditSpotOrderSheet } from './openEditSpotOrderSheet';
import { SpotLiteOrderCard } from './SpotLiteOrderCard';
import { SpotOrderRow } from './SpotOrderRow';
import { useSpotOrderTexts } from './useSpotOrderTexts';

const OpenOrder = ({ order }: { order: SpotOrder }) => {
  const st = useStr();
  const symbol = useSymbolWithDefault(order.symbol);
  const { sizeText, amountText } = useSpotOrderTexts(symbol);
  const details = order.exchangeCustomOrder;
  const isBuy = isPurchase(details.side);
  return (
    <SpotOrderRow
      symbol={order.symbol}
      isBuy={isBuy}
      fact={sizeText(details.amount, details.price)}
      note={st('spot_order_filled_part', { filled: amountText(details.filled_amount) })}
      time={order.timestamp}
      isBusy={useBusy(spotOrderLockKey(order.id))}
      actions={[
        // An order with an unknown side can only be cancelled.
        ...(isBuy === undefined
          ? []
          : [{ text: st('orders_edit'), onPress: () => openEditSpotOrderSheet(order, symbol) }]),
        { text: st('orders_cancel'), onPress: () => void cancelSpotOrder(order) },
      ]}
    />
  );
};

export type Pairs = 'this' | 'all';

interface Props {
  symbol: ExchangeSymbol;
  /** Parameters of the page. A link to an order of another pair opens the list of all pairs. */
  opened?: { pairs?: Pairs };
}

/** Open orders. One-click orders come first, as they fill as soon as the price is within their slippage limit. */
export const OpenSpotOrders = ({ symbol, opened }: Props) => {
  const st = useStr();
  const [selection, setSelection] = useState({ pairs: opened?.pairs ?? 'this', opened });
  // A new object means that the page was opened again.
  if (opened !== selection.opened) setSelection({ pairs: opened?.pairs ?? selection.pairs, opened });
  const { pairs } = selection;
  const pair = pairs === 'this' ? { base: symbol.base, quote: symbol.quote } : {};
  const list = useOpenOrders(openSpotOrdersQuery(pair));
  const oneClick = useSpotLiteActiveOrders(pair);
  const loadedOrders: (SpotLiteOrder | SpotOrder)[] = [...(oneClick ?? []), ...(list.data ?? [])];
  // Orders appear as soon as one list is loaded, but "no orders" needs both.
  const isComplete = list.data !== undefined && oneClick !== undefined;
  const retry = () => {
    if (!list.data) void list.refetch();
    if (!oneClick) refreshSpotLiteOrders();
  };
  return (
    <>
      <View style={{ flexDirection: 'row' }}>
        <SimpleDropDownSelector
          label={st('word_pairs')}
          options={[
            { value: 'this', label: st('spot_orders_pairs_this') },
            { value: 'all', label: st('filter_symbol_all') },
          ]}
          value={pairs}
          onSelect={(selectedPairs) => setSelection({ pairs: selectedPairs, opened })}
        />
      </View>
      {(isComplete || loadedOrders.length > 0) && (
        <PagedRows
          showsListEnd={isComplete}
          rows={loadedOrders}
          // While one list is missing, its error is shown below.
          list={{ error: isComplete && list.error, refetch: list.refetch }}
          emptyState={st('spot_orders_none')}
          drawing="candles"
        >
          {(order) =>
            // Only one-click orders have this field.
            'hm_order_id' in order ? (
              <SpotLiteOrderCard key={order.hm_order_id} order={order} />
            ) : (
              <OpenOrder key={order.id} order={order} />
            )
          }
        </PagedRows>
      )}
      {!isComplete && (
        <ListLoadingOrError error={list.data ? undefined : list.error} onRetry={retry}>
          {/* Below loaded rows, no skeleton is needed. */}
          {loadedOrders.length === 0 && <SkeletonRows isInset hasIcons={false} count={3} />}
        </ListLoadingOrError>
      )}
    </>
  );
};
