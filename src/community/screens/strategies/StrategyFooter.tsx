import { Text } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import type { Strategy } from '@/community/strategies/strategy';
import {
  isSubscriptionActive,
  strategyLockKey,
  subscribe,
  useSubscription,
} from '@/community/strategies/subscription';
import { withSignInCheck } from '@/community/views/withSignInCheck';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useRetry } from '@/component/hooks/useRetry';
import { PageFooter } from '@/component/page/PageFooter';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { startSmartCopy } from './startSmartCopy';

const showFailure = () => openLazySheet(() => import('./StrategySubFailedSheet'), {});

/** The next step with a strategy: subscribe to it, or create a bot that trades by it. */
export const StrategyFooter = ({ strategy }: { strategy: Strategy }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { year_day, year_minute } = useDateFormatter();
  const isGuest = useAccountInfoUserId() === undefined;
  const isBusy = useBusy(strategyLockKey(strategy.id));
  const { data: subscription, isSuccess, isError: hasFailed, refetch } = useSubscription(strategy.id);
  const [isRetrying, retry] = useRetry(refetch);
  const isSubscribed = isSubscriptionActive(subscription);
  // 0 for subscriptions without an end.
  const endTime = subscription?.endTime ?? 0;
  /** Text above the buttons, if there is anything to explain. */
  const getNote = () => {
    if (hasFailed) return st('strategy_unread');
    if (!strategy.canBeCopied) return st('smart_copy_strategy_forbidden_2');
    if (!endTime) return undefined;
    if (isSubscribed) return st('strategy_until', { date: year_minute(endTime) });
    // A subscription without coins isn't active either, although it may not have ended.
    return endTime <= now() ? st('strategy_expired', { date: year_day(endTime) }) : undefined;
  };
  const note = getNote();
  // Subscribers get alerts for the pairs of their previous subscription, or else for all pairs for which the strategy has alerts.
  // Without any, there is nothing to subscribe to.
  const hasPairs = strategy.pairsWithAlerts.length > 0 || Boolean(subscription?.pairs.length);
  const canSubscribe = !hasFailed && !isSubscribed && hasPairs;
  const canCopy = isSubscribed && strategy.canBeCopied;
  if (note === undefined && !canSubscribe && !canCopy) return null;
  return (
    <PageFooter style={style.foot}>
      {note !== undefined && <Text style={style.note}>{note}</Text>}
      {hasFailed && (
        <VButton block text={st('common_try_again')} loading={isRetrying} onPress={() => void retry()} />
      )}
      {canSubscribe && (
        <VButton
          type={VButtonType.primary}
          block
          // Guests have no subscription to wait for.
          loading={isBusy || !(isGuest || isSuccess)}
          text={st(subscription ? 'strategy_subscribe_again' : 'strategy_subscribe')}
          onPress={withSignInCheck(() => void subscribe(strategy, showFailure))}
        />
      )}
      {canCopy && (
        <VButton
          type={VButtonType.primary}
          block
          text={st('strategy_copy')}
          onPress={() => startSmartCopy(strategy, subscription)}
        />
      )}
    </PageFooter>
  );
};

const styles = createStyles((t) => ({
  note: { ...font.label, color: t.secondary, textAlign: 'center' },
  foot: { gap: 8 },
}));
