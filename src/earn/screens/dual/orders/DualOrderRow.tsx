import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { GridValue } from '@/component/row/FigureGrid';
import { TagView } from '@/component/text/TagView';
import { VolatileText } from '@/component/text/VolatileText';
import { getDualOrderInvestInfo } from '@/earn/dual/orders/orderInfo';
import { isPaidOut, phaseOf } from '@/earn/dual/orders/orderPhase';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { payoutAtPrice } from '@/earn/dual/orders/payoutAtPrice';
import { payoutOfOrder, profitOfOrder } from '@/earn/dual/orders/payouts';
import { hasTrialMoney } from '@/earn/dual/products/annualized';
import { collectionDeadline } from '@/earn/dual/trial/trialFund';
import { DualCard } from '@/earn/screens/dual/DualCard';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useUserAmountText } from '@/earn/screens/dual/useUserAmountText';
import { now } from '@/network/clock/now';
import { useOrderAction } from './actions/useOrderAction';
import { openDualOrder } from './openDualOrder';
import { orderTags } from './orderTags';
import { useInterestText } from './useInterestText';
import { VipTag } from './VipTag';

interface Props {
  order: DualOrder;
  /** Current price of the base coin. Undefined while loading. */
  price?: string;
}

/** Card of a single investment, with its expected or actual payout. */
export const DualOrderRow = ({ order, price }: Props) => {
  const { st, priceText, orderHeader, date, shortDate } = useDualTexts();
  const style = useStyle(styles);
  const userAmountText = useUserAmountText();
  const interest = useInterestText(order);
  const action = useOrderAction(order);
  const phase = phaseOf(order);
  const tag = orderTags[phase];
  const invested = getDualOrderInvestInfo(order);
  const isTrial = hasTrialMoney(order.extra);
  const payout = payoutOfOrder(order);

  const profitFigure = (): GridValue => {
    const amount = profitOfOrder(order);
    // 'always': with a plus or minus sign.
    const text = userAmountText(amount, invested.coin, 'always');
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
  const nextFigures = (): GridValue[] => {
    // There is no payout. `lapsed`: the user didn't collect the profit of trial money in time.
    if (phase === 'cancelled' || phase === 'lapsed') return [];
    // The exchange lends the invested amount, so the user receives only the interest.
    if (isTrial) {
      const settledTitle = phase === 'collected' ? 'dual_kept' : 'dual_keep';
      return [{ title: st(payout ? settledTitle : 'dual_bot_expected'), value: interest }];
    }
    if (payout)
      return [
        {
          title: st(isPaidOut(phase) ? 'dual_order_received' : 'dual_order_pays'),
          value: userAmountText(payout.amount, payout.coin),
        },
        profitFigure(),
      ];
    // The payout is still being settled, the server omits it, or this version doesn't know the order's state.
    if (phase !== 'placing' && phase !== 'running') return [{ title: st('dual_order_pays'), value: '--' }];
    const expectedPayout = payoutAtPrice(order, price);
    return [
      {
        title: st('dual_if_now'),
        value: expectedPayout ? userAmountText(expectedPayout.amount, expectedPayout.coin) : '--',
      },
      { title: st('dual_now'), value: priceText(price) },
    ];
  };
  const datesText = () => {
    const { create_time, expire_time, redeem_time } = order;
    if (isTrial && phase === 'ready')
      return st('dcfm_trial_fund_profit_expiration_time', { date: shortDate(collectionDeadline(order)) });
    if (phase === 'placing' || phase === 'running' || (phase === 'unknown' && expire_time > now()))
      return st('dual_ends_about', { date: shortDate(expire_time) });
    // Cancelled orders were never filled, so they didn't last until the end of the term.
    const end = phase === 'cancelled' ? create_time : expire_time;
    return st('dual_ended_about', { date: date(redeem_time ?? end) });
  };
  return (
    <DualCard
      coin={order.base}
      currency={order.currency}
      {...orderHeader(order, datesText())}
      tag={tag ? <TagView>{st(tag)}</TagView> : <VipTag tag={order.invest_tag} />}
      figures={[
        {
          title: st(isTrial ? 'dual_lent' : 'dual_order_invested'),
          value: userAmountText(invested.value, invested.coin),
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
