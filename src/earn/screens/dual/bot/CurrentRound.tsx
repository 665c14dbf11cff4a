/*
 * Shows what a bot's money is doing now, as one card or nothing. The checks run from the most
 * final state to the most ordinary: closed, payout pending, no round, running round. Each returns
 * early, so the code after them can rely on a round being there. Hidden balances mask the received
 * amounts and remove the amounts from the payout comparison.
 */
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useSettlementInfo } from '@/earn/dual/bot/autoHooks';
import { hasNextRound, isBetweenInvestments } from '@/earn/dual/bot/autoState';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { DCAutoStrategyState, TrueDCAutoStrategyState } from '@/earn/dual/bot/stateFields';
import { payoutOfBot } from '@/earn/dual/bot/userPayout';
import { phaseOf } from '@/earn/dual/orders/orderPhase';
import { DualSettlementStatus, placingStates } from '@/earn/dual/orders/orderTerms';
import { calculateDCFMReturnForOrder } from '@/earn/dual/orders/payouts';
import { PayoutComparison } from '@/earn/screens/dual/PayoutComparison';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useHideBalance } from '@/earn/views/useHideBalance';
import { now } from '@/network/clock/now';

interface Props {
  bot: DualAutoBotOrder;
  /** Current price of the base coin. */
  price: string | undefined;
}

/**
 * For a bot that invests in one dual investment after another: the current one, called a round, with its possible payouts.
 * Between two rounds, shows the state of the bot.
 */
export const CurrentRound = ({ bot, price }: Props) => {
  const { st, amountText, title } = useDualTexts();
  const style = useStyle(styles);
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  // This hook runs before the early returns, even if its texts aren't needed, since React needs
  // the same hooks in the same order on each render.
  const [end, remainingTime] = useSettlementInfo(bot);
  const { current_invest: round, strategy_state, true_strategy_state } = bot;

  const renderMessage = (text: string, details?: string) => (
    <View style={style.card}>
      <View>
        <Text style={style.title}>{text}</Text>
        {details !== undefined && <Text style={style.about}>{details}</Text>}
      </View>
    </View>
  );
  if (strategy_state === DCAutoStrategyState.closed) {
    // A payout can have several parts, which are joined below: 1 BTC and 20 USDT become "1 BTC +
    // 20 USDT". Each part is masked separately.
    const received = payoutOfBot(bot).map(({ value, unit }) =>
      isHidden ? HIDDEN_TEXT : amountText(value, unit),
    );
    // Without any payout entries, a closed bot shows no card at all.
    return received.length > 0 ? renderMessage(received.join(' + '), st('dual_bot_received')) : null;
  }
  // The bot has ended, but its payout is pending. Only this second state field says so.
  if (true_strategy_state === TrueDCAutoStrategyState.waitRelease)
    return renderMessage(st('dual_bot_releasing'));
  // A record can still contain a round while the bot is between investments, so both conditions
  // are checked.
  if (!round || isBetweenInvestments(bot)) return renderMessage(st('dual_bot_searching'));

  // Payouts for a final price below or above the strike price.
  const { below, above } = calculateDCFMReturnForOrder(round);
  const stateText = () => {
    // Has to come first: further down, any settlement state other than `UNSETTLED` counts as
    // ending, so an unfamiliar one could be shown as settling.
    if (phaseOf(round) === 'unknown') return '--';
    if (placingStates.has(round.investment_state)) return st('dual_order_placing');
    // The time is compared too, because the end can pass before the loaded record shows a new
    // settlement state. A round that ends exactly now counts as ending.
    const isEnding = round.settlement_state !== DualSettlementStatus.UNSETTLED || round.expire_time <= now();
    if (isEnding) return st('dual_settling');
    return st('dual_bot_round_ends', { date: end, left: remainingTime });
  };
  // If balances are visible, this is `false`, and spreading `false` adds nothing. Otherwise it
  // overrides the amount in both payouts and leaves their other fields.
  const hiddenAmount = isHidden && { amount: undefined };
  return (
    <View style={style.card}>
      <View>
        <Text role="heading" style={style.title}>
          {title(round)}
        </Text>
        <Text style={style.about}>{stateText()}</Text>
      </View>
      <PayoutComparison
        type={round.dual_type}
        strike={round.strike}
        below={{ ...below, ...hiddenAmount }}
        above={{ ...above, ...hiddenAmount }}
        price={price}
        isReinvesting={hasNextRound(bot)}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { gap: 16, padding: 16, borderWidth: 1, borderRadius: corner.card, borderColor: t.divider },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  about: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
