import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { LoadingView } from '@/component/loading/LoadingView';
import { leverageText } from '@/futures/account/leverageText';
import { isWaitingOpenOrder, openQuantityOf, totalInvestedIn } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { OneClickTradeCard } from '@/futures/screens/oneClick/OneClickTradeCard';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { marginFormat } from '@/market/pair/marginFormat';

/**
 * True until the first trade, except while the order waits for its price. A closed position also has a quantity of 0, but it has
 * an average price.
 */
export const isBeingCreated = (order: OneClickOrder): boolean =>
  !isWaitingOpenOrder(order) &&
  openQuantityOf(order).isZero() &&
  [order.qty_long, order.qty_short, order.active_position_avg_price].every((figure) => !Number(figure));

/** A one-click position before its first trade. */
export const StartingPositionCard = ({ order }: { order: OneClickOrder }) => {
  const st = useStr();
  const num = useNum();
  const { pair, coin } = useOneClickPair(order);
  const { quote_invest: invest, leverage } = order;
  return (
    <OneClickTradeCard
      order={order}
      note={st('one_click_step_open')}
      aside={<LoadingView size={24} style={{ flex: 0 }} />}
      figures={[
        {
          title: st('one_click_invest'),
          value: invest ? `${num(totalInvestedIn(order), marginFormat(pair.quote))} ${coin}` : '--',
        },
        { title: st('futures_leverage'), value: leverageText(leverage) },
      ]}
    />
  );
};
