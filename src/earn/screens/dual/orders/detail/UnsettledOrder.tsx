import { Text } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ParamsList } from '@/component/row/ParamsList';
import { yearlyOf } from '@/earn/dual/figures';
import { isOrderEarlyRedeemable } from '@/earn/dual/orders/earlyRedemption';
import { getDualOrderInvestInfo } from '@/earn/dual/orders/orderInfo';
import { type DualPhase, phaseOf } from '@/earn/dual/orders/orderPhase';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { calculateDCFMReturnForOrder } from '@/earn/dual/orders/payouts';
import { hasTrialMoney } from '@/earn/dual/products/annualized';
import { useDualIndexPrice } from '@/earn/dual/products/indexPrices';
import { DualCoinType } from '@/earn/dual/terms';
import { MainFigure } from '@/earn/screens/dual/MainFigure';
import { GainFromLeaving } from '@/earn/screens/dual/orders/GainFromLeaving';
import { useInterestText } from '@/earn/screens/dual/orders/useInterestText';
import { PayoutComparison } from '@/earn/screens/dual/PayoutComparison';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useUserAmountText } from '@/earn/screens/dual/useUserAmountText';
import { useHideBalance } from '@/earn/views/useHideBalance';
import { now } from '@/network/clock/now';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Text id of a note about the current phase, if there is one. */
const noteOf = (order: DualOrder, phase: DualPhase) => {
  if (phase === 'settling') return 'dual_settling';
  if (phase === 'placing') return 'dual_order_placing';
  if (phase !== 'running') return undefined;
  // Investments can be redeemed early until their last hour, which the note points out. Trial money never can.
  if (hasTrialMoney(order.extra)) return undefined;
  const isInLastHour = !isOrderEarlyRedeemable(order) && !order.redeem_state;
  return isInLastHour ? 'dual_v2_forbid_redeem_content' : undefined;
};

/**
 * A dual investment whose payout isn't known. Usually, it is still running. The server can also omit the payout of one that has ended
 * or was redeemed early.
 */
export const UnsettledOrder = ({ order }: { order: DualOrder }) => {
  const { st, num, rate, date } = useDualTexts();
  const style = useStyle(styles);
  const userAmountText = useUserAmountText();
  const interest = useInterestText(order);
  const phase = phaseOf(order);
  // `quote` is the currency of the index price, which can differ from the coin `currency`.
  const { base, currency, quote = currency, dual_type, strike, create_time, expire_time } = order;
  const { isHidden } = useHideBalance();
  // After the term, the settlement price decides about the payout, and no longer the current one.
  const index = useDualIndexPrice(base, quote, phase === 'running' || phase === 'placing')?.index;
  const note = noteOf(order, phase);
  const { value, coin } = getDualOrderInvestInfo(order);
  const isRedeemedEarly = phase === 'redeemedEarly';
  const hasEnded = isRedeemedEarly || expire_time <= now();
  const endText = st(hasEnded ? 'dual_ended_about' : 'dual_ends_about', {
    date: date(order.redeem_time ?? expire_time),
  });
  const isTrialMoney = hasTrialMoney(order.extra);
  const { base_settle_ratio, currency_settle_ratio } = order;
  // Yield of the whole term if the money isn't converted.
  const ratio = new SafeDecimal(dual_type === DualCoinType.base ? base_settle_ratio : currency_settle_ratio);
  const yearlyRate = yearlyOf(ratio, create_time, expire_time);
  const payouts = calculateDCFMReturnForOrder(order);
  const hideAmount = (payout: typeof payouts.below) => (isHidden ? { coin: payout.coin } : payout);
  const investedText = userAmountText(value, coin);
  return (
    <>
      {isTrialMoney ? (
        // Trial money is lent to the user, who only keeps its interest.
        <MainFigure caption={st('dual_bot_expected')} figure={interest}>
          {endText}
        </MainFigure>
      ) : (
        <MainFigure caption={st('dual_order_invested')} figure={investedText}>
          {endText}
        </MainFigure>
      )}
      {!isTrialMoney && !isRedeemedEarly && (
        <PayoutComparison
          type={dual_type}
          strike={strike}
          below={hideAmount(payouts.below)}
          above={hideAmount(payouts.above)}
          price={index}
        />
      )}
      {note && <Text style={style.note}>{st(note)}</Text>}
      <GainFromLeaving order={order} />
      <ParamsList
        omitEmpty
        data={[
          ...(isTrialMoney
            ? [
                { title: st('dual_lent'), value: investedText },
                { title: st('dual_field_price'), value: num(strike) },
              ]
            : []),
          { title: st('dual_yearly'), value: yearlyRate && rate(yearlyRate) },
          { title: st('dual_settle_began'), value: date(create_time) },
          { title: st('dual_settle_number'), value: order.client_dual_id },
        ]}
      />
    </>
  );
};

const styles = createStyles((t) => ({
  note: {
    padding: 12,
    borderRadius: corner.control,
    ...font.body,
    color: t.secondary,
    backgroundColor: t.bgInfo,
  },
}));
