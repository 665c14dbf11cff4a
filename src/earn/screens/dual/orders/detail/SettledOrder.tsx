import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { ParamsList } from '@/component/row/ParamsList';
import { VolatileText } from '@/component/text/VolatileText';
import { averagePriceOf } from '@/earn/dual/orders/averagePrice';
import { getDualOrderInvestInfo } from '@/earn/dual/orders/orderInfo';
import { type DualPhase, isPaidOut, phaseOf } from '@/earn/dual/orders/orderPhase';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { calculateDCFMReturnForOrder, payoutOfOrder, profitOfOrder } from '@/earn/dual/orders/payouts';
import { hasTrialMoney } from '@/earn/dual/products/annualized';
import { DualCoinType } from '@/earn/dual/terms';
import { collectionDeadline } from '@/earn/dual/trial/trialFund';
import { MainFigure } from '@/earn/screens/dual/MainFigure';
import { useInterestText } from '@/earn/screens/dual/orders/useInterestText';
import { PayoutComparison } from '@/earn/screens/dual/PayoutComparison';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useUserAmountText } from '@/earn/screens/dual/useUserAmountText';
import { useHideBalance } from '@/earn/views/useHideBalance';
import { DualOrderDelivery } from './DualOrderDelivery';

// A dual investment invests one coin of a pair for a fixed term. At the end, the user gets it back with interest, or gets the other
// coin instead, converted at the strike price. Which one depends on the market price at that time.

/** Explanations by the invested coin, and by whether it was converted. */
const reasons = {
  [DualCoinType.base]: { converted: 'dual_why_sold', unconverted: 'dual_why_not_sold' },
  [DualCoinType.currency]: { converted: 'dual_why_bought', unconverted: 'dual_why_not_bought' },
} as const;

/**
 * Texts for trial money, which the exchange lends for a first investment. The user keeps only the profit, and has to collect it in
 * time.
 */
const trialTexts = {
  settling: { caption: 'dual_keep', text: 'dual_settling' },
  ready: { caption: 'dual_keep', text: 'dcfm_trial_fund_profit_expiration_time' },
  /** The user hasn't collected the profit in time. */
  lapsed: { caption: 'dual_order_lapsed', text: 'dual_lapsed_text' },
} as const;

/** Undefined once the user has collected the profit, which needs no further explanation. */
const trialTextsOf = (phase: DualPhase) => {
  if (phase === 'collected') return undefined;
  if (phase === 'ready' || phase === 'lapsed') return trialTexts[phase];
  // The profit can't be collected yet.
  return trialTexts.settling;
};

interface Props {
  order: DualOrder;
  /** The investment is a round of a bot, which invests again and again. */
  isRound: boolean;
}

/** A settled investment: its payout, the reason for it, and the profit. */
export const SettledOrder = ({ order, isRound }: Props) => {
  const { st, num, nameOf, date } = useDualTexts();
  const style = useStyle(styles);
  const userAmountText = useUserAmountText();
  // For trial money, this is what the user keeps.
  const interest = useInterestText(order);
  const { isHidden } = useHideBalance();
  const payout = payoutOfOrder(order);
  const { dual_type } = order;
  if (!payout || dual_type === 'unknown') return null;
  const { base, strike, delivery_price, create_time, expire_time, redeem_time, extra } = order;
  const isTrial = hasTrialMoney(extra);
  const phase = phaseOf(order);
  const uncollectedTexts = trialTextsOf(phase);
  const isRedeemedEarly = phase === 'redeemedEarly';
  const invested = getDualOrderInvestInfo(order);
  const profit = profitOfOrder(order);
  const profitText = userAmountText(profit, invested.coin, 'always');
  const averagePrice = averagePriceOf(order);
  // The base coin is paid below the strike price, the quote coin above it.
  const paidSide = payout.coin === base ? 'below' : 'above';
  // Both possible payouts, for comparison. The actual one replaces its calculated value.
  const payouts = { ...calculateDCFMReturnForOrder(order), [paidSide]: payout };
  const hideAmount = ({ coin, amount }: typeof payouts.below) => (isHidden ? { coin } : { coin, amount });
  const reason = isRedeemedEarly
    ? 'dual_why_left'
    : reasons[dual_type][payout.isConverted ? 'converted' : 'unconverted'];
  const explainPrice = () =>
    showDialog(presentInSheet(), ({ close }) => <DualOrderDelivery order={order} onDone={close} />);
  return (
    <>
      {isTrial ? (
        <MainFigure caption={st(uncollectedTexts?.caption ?? 'dual_kept')} figure={interest}>
          {uncollectedTexts && st(uncollectedTexts.text, { date: date(collectionDeadline(order)) })}
        </MainFigure>
      ) : (
        <MainFigure
          // Bots collect the payouts of their rounds themselves.
          caption={st(isRound || isPaidOut(phase) ? 'dual_settle_title' : 'dual_order_pays')}
          figure={userAmountText(payout.amount, payout.coin)}
        >
          <VolatileText value={profit ? profit.toNumber() : NaN} style={style.gain}>
            {payout.isConverted ? st('dual_settle_worth', { gain: profitText }) : profitText}
          </VolatileText>
        </MainFigure>
      )}
      <Text style={style.why}>{st(reason, { coin: nameOf(base), price: num(strike) })}</Text>
      {!isRedeemedEarly && !isTrial && (
        <PayoutComparison
          type={dual_type}
          strike={strike}
          below={hideAmount(payouts.below)}
          above={hideAmount(payouts.above)}
          price={delivery_price}
          paidSide={paidSide}
        />
      )}
      <View>
        <ParamsList
          omitEmpty
          data={[
            {
              title: st(isTrial ? 'dual_lent' : 'dual_order_invested'),
              value: userAmountText(invested.value, invested.coin),
            },
            { title: st('dual_settle_interest'), value: isRedeemedEarly || isTrial ? undefined : interest },
            { title: st('dual_settle_average'), value: averagePrice && num(averagePrice) },
            {
              title: st('dual_v2_order_settle_price'),
              value: delivery_price && num(delivery_price),
              explanation: explainPrice,
            },
            { title: st('dual_settle_began'), value: date(create_time) },
            { title: st('dual_settle_ended'), value: date(redeem_time ?? expire_time) },
            { title: st('dual_settle_number'), value: order.client_dual_id },
          ]}
        />
      </View>
    </>
  );
};

const styles = createStyles((t) => ({
  gain: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
  why: { ...font.body, color: t.accentSub },
}));
