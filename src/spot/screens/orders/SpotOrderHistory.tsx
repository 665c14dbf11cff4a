import { useState } from 'react';
import { View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { PagedRows } from '@/component/list/PagedRows';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { useEndedSpotOrders } from './liveSpotOrders';
import { SpotOrderRow } from './SpotOrderRow';
import { StopLimitOrders } from './StopLimitOrders';
import { useSpotOrderTexts } from './useSpotOrderTexts';

interface Asked {
  symbol: ExchangeSymbol;
  isFilledOnly: boolean;
}

const EndedOrder = ({ order, symbol }: { order: ExchangeOrder; symbol: ExchangeSymbol }) => {
  const { $st } = useTranslators();
  const { sizeText, amountText } = useSpotOrderTexts(symbol);
  const {
    side,
    amount = 0,
    price,
    filled_amount: filled = 0,
    avgDealPrice,
  } = order.exchangeCustomOrder ?? {};
  const isWhole = filled > 0 && filled >= amount;
  const partly = () =>
    `${$st('order_state_canceled')} · ${$st('spot_order_filled_part', { filled: amountText(filled) })}`;
  return (
    <SpotOrderRow
      isBuy={side === 'buy'}
      fact={sizeText(amount || filled, avgDealPrice || price)}
      note={isWhole ? $st('spot_order_filled') : filled > 0 ? partly() : $st('order_state_canceled')}
      time={order.lastTradeTime ?? order.timestamp}
    />
  );
};

const EndedOrders = ({ symbol, isFilledOnly }: Asked) => {
  const { $st } = useTranslators();
  const list = useEndedSpotOrders(symbol);
  const rows = list.data?.flat();
  return (
    <PagedRows
      rows={isFilledOnly ? rows?.filter((order) => order.exchangeCustomOrder?.filled_amount) : rows}
      list={list}
      none={$st('spot_orders_history_none')}
    >
      {(order) => <EndedOrder key={order.id} order={order} symbol={symbol} />}
    </PagedRows>
  );
};

/** What has been filled or cancelled. */
export const SpotOrderHistory = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const { $st } = useTranslators();
  const [kind, setKind] = useState<'all' | 'filled' | 'stop'>('all');
  return (
    <>
      <View style={{ flexDirection: 'row' }}>
        <SimpleDropDownSelector
          label={$st('spot_orders_history_kind')}
          options={[
            { value: 'all', label: $st('spot_orders_history_all') },
            { value: 'filled', label: $st('spot_orders_history_filled') },
            { value: 'stop', label: $st('spot_orders_history_stop') },
          ]}
          value={kind}
          onSelect={setKind}
        />
      </View>
      {kind === 'stop' ? (
        <StopLimitOrders status="finished" />
      ) : (
        <EndedOrders symbol={symbol} isFilledOnly={kind === 'filled'} />
      )}
    </>
  );
};
