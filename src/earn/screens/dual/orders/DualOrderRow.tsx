import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Figure } from '@/component/row/FigureGrid';
import { TagView } from '@/component/text/TagView';
import { VolatileText } from '@/component/text/VolatileText';
import { backAtPrice } from '@/earn/dual/orders/atPrice';
import { getDualOrderInvestInfo } from '@/earn/dual/orders/orderInfo';
import { phaseOf } from '@/earn/dual/orders/orderPhase';
import { gainOf, outcomeOf } from '@/earn/dual/orders/settlementPayouts';
import { isLent } from '@/earn/dual/products/annualized';
import type { DualOrder } from '@/earn/dual/terms';
import { collectableUntil } from '@/earn/dual/trial/trialFund';
import { DualCard } from '@/earn/screens/dual/DualCard';
import { useDualWords } from '@/earn/screens/dual/useDualWords';
import { useOwnMoney } from '@/earn/screens/dual/useOwnMoney';
import { now } from '@/network/clock/now';
import { useOrderAction } from './actions/useOrderAction';
import { openDualOrder } from './openDualOrder';
import { orderTags } from './orderTags';
import { useKept } from './useKept';

interface Props {
  order: DualOrder;
  /** Current price of the base coin. Undefined while loading. */
  price?: string;
}

/** Card of a single investment, with its expected or actual payout. */
export const DualOrderRow = ({ order, price }: Props) => {
  const { st, priceNow, headOf, soon } = useDualWords();
  const style = useStyle(styles);
  const own = useOwnMoney();
  const interest = useKept(order);
  const action = useOrderAction(order);
  const phase = phaseOf(order);
  const tag = orderTags[phase];
  const invested = getDualOrderInvestInfo(order);
  const isTrial = isLent(order.extra);
  const paid = outcomeOf(order);
  const isPaidOut = phase === 'collected' || phase === 'leftEarly';

  const gain = (): Figure => {
    const amount = gainOf(order);
    const text = own(amount, invested.coin, 'always');
    return {
      title: st('dual_gain'),
      value: amount ? (
        <VolatileText value={amount.toNumber()} style={style.gain}>
          {text}
        </VolatileText>
      ) : (
        text
      ),
    };
  };
  const nextFigures = (): Figure[] => {
    if (phase === 'cancelled' || phase === 'lapsed') return [];
    if (isTrial) return [{ title: st(phase === 'collected' ? 'dual_kept' : 'dual_keep'), value: interest }];
    if (paid)
      return [
        {
          title: st(isPaidOut ? 'dual_order_received' : 'dual_order_pays'),
          value: own(paid.amount, paid.coin),
        },
        gain(),
      ];
    if (phase !== 'placing' && phase !== 'running') return [{ title: st('dual_order_pays'), value: '--' }];
    const back = backAtPrice(order, price);
    return [
      { title: st('dual_if_now'), value: back ? own(back.amount, back.coin) : '--' },
      { title: st('dual_now'), value: priceNow(price) },
    ];
  };
  const about = () => {
    const { create_time, expire_time, redeem_time } = order;
    if (isTrial && phase === 'ready')
      return st('dcfm_trial_fund_profit_expiration_time', { date: soon(collectableUntil(order)) });
    if (phase === 'placing' || phase === 'running' || (phase === 'unknown' && expire_time > now()))
      return st('dual_ends_about', { date: soon(expire_time) });
    const end = phase === 'cancelled' ? create_time : expire_time;
    return st('dual_ended_about', { date: soon(redeem_time ?? end) });
  };
  return (
    <DualCard
      coin={order.base}
      currency={order.currency}
      {...headOf(order, about())}
      tag={tag && <TagView>{st(tag)}</TagView>}
      figures={[
        {
          title: st(isTrial ? 'dual_lent' : 'dual_order_invested'),
          value: own(invested.value, invested.coin),
        },
        ...nextFigures(),
      ]}
      action={action}
      onPress={() => openDualOrder(order)}
    />
  );
};

const styles = createStyles(() => ({
  gain: { ...font.label, textAlign: 'right', fontVariant: ['tabular-nums'] },
}));
