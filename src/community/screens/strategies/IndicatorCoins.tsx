/*
 * Lists the coins of a strategy, first those with alerts and then the other traded ones, and lets
 * the user switch an alert or open a chart for each. The list reads the subscription once and
 * hands the same state object to its rows, which derive their icon and colours from it. A tap
 * passes the sign-in check first, then goes to a plain function that checks the state again and
 * either explains with a toast why nothing happens or carries out the action.
 */
import Bell from 'lucide-react-native/icons/bell';
import BellMinus from 'lucide-react-native/icons/bell-minus';
import BellOff from 'lucide-react-native/icons/bell-off';
import { Text, View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { accountInfo } from '@/account/state/accountInfo';
import { navigate } from '@/base/route/navigation';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import type { Pair, Strategy } from '@/community/strategies/strategy';
import {
  includesPair,
  isSubscriptionActive,
  strategyLockKey,
  type Subscription,
  switchAlert,
  useSubscription,
} from '@/community/strategies/subscription';
import { withSignInCheck } from '@/community/views/withSignInCheck';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { toast } from '@/component/toast/toast';
import { coinName } from '@/market/pair/coinName';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { report } from '@/network/report/analytics';

/**
 * Bundles what a row and its two tap handlers need, so that the drawing and the checks after a tap
 * work from the same values.
 */
interface StrategyState {
  strategy: Strategy;
  /** Undefined if there is no subscription. */
  subscription?: Subscription;
  /** The subscription hasn't loaded, so it can't be changed. */
  isLoading: boolean;
}

/**
 * Opens the chart of a pair in a web view, for active subscribers only. This is a plain function
 * that can't call hooks, so it takes texts from `$st` and the user from `accountInfo.read()`.
 */
const openChart = ({ strategy, subscription, isLoading }: StrategyState, { base, quote }: Pair) => {
  // Must come before the subscription check: while loading, `subscription` may be undefined, and a
  // subscriber would be told to subscribe.
  if (isLoading) return toast($st('strategy_unread'));
  if (!isSubscriptionActive(subscription))
    return toast($st('copy_trade_indicator_coin_notification_un_subscribe_1'));
  const { name, indicator } = strategy;
  // Sent after both checks, so that only taps that go on to the chart are counted.
  report('velkor_indicator_check_signal', {
    strategy_name: name,
    coin: base,
    uid: accountInfo.read().userId,
  });
  // The indicator is encoded because characters such as `&` would otherwise end the parameter:
  // `A&B` becomes `A%26B`. For base BTC and quote USDT, the path ends in `/tradingview/BTC_USDT`.
  const url = `${getHostConfig().webHost}/tradingview/${base}_${quote}?indicator=${encodeURIComponent(indicator)}`;
  return navigate('webview', { url });
};

/**
 * Turns the alert of a pair on or off. The checks run in order: loaded, subscribed, supported.
 * Only a tap that passes them all reaches `switchAlert`.
 */
const toggleAlert = ({ strategy, subscription, isLoading }: StrategyState, pair: Pair) => {
  if (isLoading) return toast($st('strategy_unread'));
  const isSupported = includesPair(strategy.pairsWithAlerts, pair);
  const unsupportedText = $st('copy_trade_indicator_coin_notification_un_support');
  if (!isSubscriptionActive(subscription))
    // Asks the user to subscribe only if that would help.
    return toast(isSupported ? $st('copy_trade_indicator_coin_notification_un_subscribe') : unsupportedText);
  // Reading `subscription.pairs` depends on the check above, as there may be no subscription at
  // all.
  const isAlertOn = includesPair(subscription.pairs, pair);
  // Describes the alert before the change. If it is on, the report says `Enable`, while the same
  // tap calls `switchAlert` with `false`.
  const statusBeforeTap = isAlertOn ? 'Enable' : 'Disable';
  report('velkor_indicator_alert', {
    strategy_name: strategy.name,
    coin: pair.base,
    Alert_supported: isSupported,
    status: isSupported ? statusBeforeTap : 'Not_supported',
  });
  // Comes after the report, so that subscribers' taps on unsupported pairs are recorded too, as
  // `Not_supported`.
  if (!isSupported) return toast(unsupportedText);
  return void switchAlert(strategy, pair, !isAlertOn);
};

const CoinRow = ({ state, pair }: { state: StrategyState; pair: Pair }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  const { strategy, subscription, isLoading } = state;
  // The lock belongs to the strategy and not to the pair, so one pending change disables the
  // switches in all of its rows. The subscribe button in the footer watches the same key.
  const isBusy = useBusy(strategyLockKey(strategy.id));
  const isSubscribed = isSubscriptionActive(subscription);
  const isSupported = includesPair(strategy.pairsWithAlerts, pair);
  // A pair without alert support shows as off even if the subscription lists it.
  const isAlertOn = isSubscribed && isSupported && includesPair(subscription.pairs, pair);
  const SwitchIcon = isAlertOn ? Bell : BellOff;
  // Support decides first: an unsupported pair gets `BellMinus` whether or not the user has
  // subscribed. Otherwise the icon follows the switch.
  const Icon = isSupported ? SwitchIcon : BellMinus;
  const coin = coinName(pair.base);
  return (
    <View style={style.row}>
      <TouchableOpacity
        role="switch"
        aria-label={st('strategy_alert', { coin })}
        aria-checked={isLoading ? 'mixed' : isAlertOn}
        disabled={isBusy}
        onPress={withSignInCheck(() => toggleAlert(state, pair))}
        style={style.alert}
      >
        {isLoading ? (
          <View style={style.unread} />
        ) : (
          <Icon size={20} color={isAlertOn ? accent : secondary} />
        )}
      </TouchableOpacity>
      <TouchableOpacity
        role="link"
        onPress={withSignInCheck(() => openChart(state, pair))}
        style={style.chart}
      >
        <IconCoinMarket target={coin} size={24} style={!isSubscribed && style.pale} />
        <Text style={[style.coin, !isSubscribed && style.quiet]}>{coin}</Text>
        <Text style={style.look}>{st('copy_trade_indicator_check_signals')}</Text>
        <ForwardArrow size={16} color={secondary} />
      </TouchableOpacity>
    </View>
  );
};

/** Coins of a strategy, with switches for their alerts. */
export const IndicatorCoins = ({ strategy }: { strategy: Strategy }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { data: subscription, isSuccess } = useSubscription(strategy.id);
  const isGuest = useAccountInfoUserId() === undefined;
  // For guests `isLoading` is false whatever the query reports, so they see switches that are off
  // instead of placeholders.
  const state = { strategy, subscription, isLoading: !isGuest && !isSuccess };
  const { pairsWithAlerts, tradedPairs } = strategy;
  // Keeps the order of `tradedPairs`. With BTC, ETH and SOL traded and alerts for BTC only, ETH
  // and SOL go below the second heading. A pair with alerts is listed above even if it isn't
  // traded.
  const pairsWithoutAlerts = tradedPairs.filter((pair) => !includesPair(pairsWithAlerts, pair));
  return (
    <View>
      {pairsWithAlerts.map((pair) => (
        <CoinRow key={pair.base} {...{ state, pair }} />
      ))}
      {pairsWithoutAlerts.length > 0 && (
        <Text role="heading" style={style.title}>
          {st('dual_v2_coin_fm_details_other')}
        </Text>
      )}
      {pairsWithoutAlerts.map((pair) => (
        <CoinRow key={pair.base} {...{ state, pair }} />
      ))}
    </View>
  );
};

/**
 * The alert button is 44 wide around an icon of 20, which leaves 12 on each side. The start margin
 * of -12 cancels this, so the icon lines up with the edge of the row. The `unread` placeholder has
 * the icon's size, so nothing moves once loading ends.
 */
const styles = createStyles((t) => ({
  title: { paddingTop: 16, ...font.label, color: t.secondary },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center' },
  alert: { width: 44, height: 44, marginStart: -12, alignItems: 'center', justifyContent: 'center' },
  unread: { width: 20, height: 20, borderRadius: 10, backgroundColor: t.bgSub },
  chart: { flex: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  pale: { opacity: 0.6 },
  coin: { flex: 1, ...font.large, fontWeight: '600', color: t.accent },
  quiet: { color: t.secondary },
  look: { flexShrink: 1, ...font.label, textAlign: 'right', color: t.secondary },
}));
