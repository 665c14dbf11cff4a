import { useTranslators } from '@/base/texts/numbers';
import { PagedRows } from '@/component/list/PagedRows';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { usePages } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import type { Data } from '@/trade_api/orders/fields';
import type { SimpleFuturesOrder } from '../../../oneClick/oneClickOrder';
import { useListenOrderStatusChange } from '../../../oneClick/orderLists';
import { SimpleFuturesAPI } from '../../../oneClick/SimpleFuturesAPI';
import { SimpleFuturesUtils } from '../../../oneClick/SimpleFuturesUtils';
import { OneClickTradeCard } from '../OneClickTradeCard';
import { useOrderPair } from '../position/useOrderPair';

/** An opening that was called off before anything was traded. */
const isCalledOff = ({ mode, reason_by }: SimpleFuturesOrder) =>
  (mode === 'Trigger' && reason_by === 'CANCEL_TRIGGER') ||
  (mode === 'Limit' && reason_by === 'CANCEL_LIMIT');

const EndedCard = ({ order }: { order: SimpleFuturesOrder }) => {
  const { $st, $num } = useTranslators();
  const { pair, shown, coin } = useOrderPair(order);
  const { symbolMode, quote_invest, strategy_quit_time, priceForUI } = order;
  const { month_minute_second: timeText } = useDateFormatter();
  const money = getFuturesCoinPrecision(pair.quote);
  const price = (real?: string) => {
    const value = parsePriceForMode(real, shown, symbolMode);
    return Number(value) ? $num(value, { precision: shown.precision, subscriptZeros: true }) : '--';
  };
  const invest = {
    title: $st('one_click_invest'),
    value: quote_invest ? `${$num(quote_invest, { precision: money })} ${coin}` : '--',
  };
  const ended = {
    title: $st('history_closed'),
    value: strategy_quit_time ? timeText(strategy_quit_time) : '--',
  };
  const isOff = isCalledOff(order);
  const state = order.is_settling
    ? 'one_click_settling'
    : isOff
      ? 'one_click_called_off'
      : 'one_click_closed';
  const gain = SimpleFuturesUtils.getTotalProfit(order, 0);
  return (
    <OneClickTradeCard
      order={order}
      note={$st(state)}
      figures={
        isOff
          ? [{ title: $st('futures_price'), value: priceForUI ? $num(priceForUI) : '--' }, invest, ended]
          : [
              {
                title: $st('one_click_gain'),
                value: order.is_settling
                  ? '--'
                  : `${$num(gain, { precision: money, sign: 'always' })} ${coin}`,
              },
              invest,
              ended,
              {
                title: $st('position_avg_price'),
                value: price(SimpleFuturesUtils.getHistoryPositionAVGPrice(order)),
              },
              {
                title: $st('history_close_price'),
                value: price(SimpleFuturesUtils.getClosePositionAVGPrice(order)),
              },
              { title: $st('futures_leverage'), value: `${Number(order.leverage)}x` },
            ]
      }
    />
  );
};

/** An ended position is told again once its figures are final. */
const endOf = ({ hm_order_id, status, hm_order_data }: Data) =>
  [hm_order_id, status, isRecord(hm_order_data) && hm_order_data.is_settling].join();

/** What has become of earlier positions. */
export const OneClickHistory = () => {
  const { $st } = useTranslators();
  const { data, ...list } = usePages({
    key: ['oneClickHistory'],
    ask: (token?: string) => SimpleFuturesAPI.getEndedOrders(token),
    firstMark: undefined,
    nextMark: ({ next }) => next,
  });
  useListenOrderStatusChange({}, () => void list.refetch(), endOf);
  return (
    <PagedRows rows={data?.flatMap(({ orders }) => orders)} list={list} none={$st('history_none')}>
      {(order) => <EndedCard key={order.hm_order_id} order={order} />}
    </PagedRows>
  );
};
