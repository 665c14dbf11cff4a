/*
 * Builds the futures section of the assets page: figures or a guide for an empty account, then
 * rows for bonus funds, then the open positions. `Account` calls `useFuturesAssets` once and hands
 * the result down, so all parts show the same state of the account and share one sort order. The
 * exported component wraps this in `WithFuturesAccount`, so the data is only requested once the
 * account is known to be open. `total` comes from the caller and is merely passed through to the
 * figures.
 */
import Gift from 'lucide-react-native/icons/gift';
import GraduationCap from 'lucide-react-native/icons/graduation-cap';
import Ticket from 'lucide-react-native/icons/ticket';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { AlertOb } from '@/component/alert/AlertOb';
import { VButton } from '@/component/button/VButton';
import { ListLoadingOrError } from '@/component/loading/ListLoadingOrError';
import { SettingItem, SettingItemRight } from '@/component/row/SettingItem';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import { getDisplayCurrency } from '@/futures/account/hiddenDemoMode';
import { allManualLockKey, closeAllManual } from '@/futures/screens/close/closeAllManual';
import { useMarginRateTip } from '@/futures/screens/liquidation/useMarginRateTip';
import { EmptyAccountGuide } from '@/futures/screens/positions/EmptyAccountGuide';
import { usePendingReward } from '@/futures/trialFund/coupons';
import { useFuturesTrialBalance } from '@/futures/trialFund/trialBalance';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { SortItemView } from '@/market/views/SortItemView';
import { toNumberOrZero } from '@/network/answer/fields';
import { rateFormat } from '@/network/number/moneyFormat';
import type { Numeric } from '@/network/number/SafeDecimal';
import { changeFuturesPageSymbol } from '@/order/tradePage';
import { useBonusesFor } from '@/rewards/bonuses/bonuses';
import { useAmountFormatters, useSyncCurrency } from '@/wallet/worth/accountCurrency';
import { AssetsPositionItem } from './AssetsPositionItem';
import { useFuturesAssets } from './useFuturesAssets';
import { WithFuturesAccount } from './WithFuturesAccount';

/**
 * Derived from the hook, so a field added there is available to the components below without a
 * second declaration.
 */
type Assets = ReturnType<typeof useFuturesAssets>;

/**
 * Shows the account's value, today's profit, and the margin rates: the maintenance margin of each coin ÷ its equity.
 */
const Figures = ({ total, assets }: { total?: Numeric; assets: Assets }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { syncCurrency } = useSyncCurrency();
  const { valueText } = useAmountFormatters();
  // `marginRates` has a row only for coins whose total margin isn't 0. Without such a coin, no
  // rate is displayed.
  const { todayPnl, marginRates } = assets;
  // One handler for all the rates: the explanation doesn't depend on the coin.
  const explainRate = useMarginRateTip();
  // Only selects the colour. An unknown profit becomes 0 here and stays neutral like a real 0,
  // while -3.2 is shown in the falling colour. The text below gets the original value, not this
  // one.
  const todayProfit = toNumberOrZero(todayPnl);
  // Margin rates are rounded up, so that the displayed risk is never lower than the actual one:
  // with two decimals, 12.341 would become 12.35.
  return (
    <View style={style.figures}>
      <View style={style.line}>
        <View>
          {/* Despite its id, this text says "Account value". */}
          <Text style={style.caption}>{`${st('futures_account_profit')} (${syncCurrency})`}</Text>
          <Text style={style.total}>{valueText(total)}</Text>
        </View>
        <View style={style.end}>
          <Text style={style.caption}>{st('today_pnl')}</Text>
          <Text style={[style.total, todayProfit !== 0 && (todayProfit < 0 ? style.down : style.up)]}>
            {valueText(todayPnl, { sign: 'always' })}
          </Text>
        </View>
      </View>
      {marginRates.map(({ quote, marginRate }) => (
        <View key={quote} style={style.line}>
          <DottedUnderlineText
            value={`${st('margin_rate_title')} (${getDisplayCurrency(quote)})`}
            onPress={explainRate}
            textStyle={style.caption}
          />
          <Text style={style.rate}>{num(marginRate, { ...rateFormat, rounding: 'ceil' })}</Text>
        </View>
      ))}
    </View>
  );
};

/**
 * Rows for money that the exchange provides: trial funds, which it lends for futures trading, bonuses that pay for one-click
 * positions, and demo money. If the user can redeem coupons for trial funds, their value replaces that of current trial funds.
 */
const BonusFunds = ({ practiceMoney }: Pick<Assets, 'practiceMoney'>) => {
  // Each of the three rows has its own condition, so any combination can appear, including none.
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { hide, valueText } = useAmountFormatters();
  // `??` below falls back to the current trial funds only if this is missing. With "5" pending and
  // a balance of "20", the row shows 5 and the tag for redeeming; a pending "0" would also take
  // precedence over the 20.
  const pending = usePendingReward();
  const { trialBalance } = useFuturesTrialBalance();
  // `true` loads them immediately.
  const { bonuses = [] } = useBonusesFor('futures_lite', true);
  // Explains the demo currency first. The trade page only switches to the demo pair if the user
  // confirms; cancelling leaves everything as it is.
  const openDemoPair = () =>
    AlertOb({
      title: st('vusd_intro_title'),
      content: st('vusd_tooltip'),
      cancelText: st('got_it_title'),
      okText: st('mock_trading_ok'),
    }).subscribe((isConfirmed) => isConfirmed && changeFuturesPageSymbol(`BTC.PERP/${VIRTUAL_CURRENCY}`));
  // For trial funds, which are in USDT. The number is formatted before it is masked, so the mask
  // replaces the coin too. Demo money has its own label and is therefore formatted separately.
  const formatAmount = (amount: string) => hide(num(amount, { precision: 2, coin: 'USDT' }));
  // `practiceMoney` is undefined without a demo balance. `Number` turns that into `NaN`, which
  // isn't greater than 0, so the row is left out just as for a balance of 0.
  return (
    <>
      {(pending !== undefined || trialBalance !== '') && (
        <SettingItem
          icon={Ticket}
          title={st('futures_trial_type_manual')}
          tag={pending === undefined ? undefined : st('futures_trial_pending_redeem')}
          right={
            <SettingItemRight>
              <View style={style.end}>
                <Text style={style.trialAmount}>{formatAmount(pending ?? trialBalance)}</Text>
                <Text style={style.caption}>{`≈ ${valueText(pending ?? trialBalance)}`}</Text>
              </View>
            </SettingItemRight>
          }
          onPress={() => navigate('FuturesTrialFundPage')}
        />
      )}
      {bonuses.length > 0 && (
        <SettingItem
          icon={Gift}
          title={st('sf_bonus_title')}
          value={String(bonuses.length)}
          onPress={() => navigate('SFBonusListPage')}
        />
      )}
      {Number(practiceMoney) > 0 && (
        <SettingItem
          icon={GraduationCap}
          title={st('futures_practice_money')}
          value={hide(num(practiceMoney, { precision: 2, coin: st('vusd_tag') }))}
          onPress={openDemoPair}
        />
      )}
    </>
  );
};

const Positions = ({ assets }: { assets: Assets }) => {
  const st = useStr();
  const style = useStyle(styles);
  // The key comes from the same module as `closeAllManual`, so the button shows the progress of
  // that action even if this component was mounted after it began.
  const isClosing = useBusy(allManualLockKey);
  // Already sorted by the hook, with the demo positions after the others. Sorting the list again
  // here would mix the two groups. "Close all" receives this same list, so it includes demo
  // positions.
  const { positions, sorting, sort, isActive } = assets;
  if (!positions.length) return null;
  // Sorting and "close all" need at least two positions; a single one has neither. The rows are
  // keyed by position id, so a new order moves them instead of giving a row the state of another
  // position.
  return (
    <>
      <View style={style.header}>
        <Text role="heading" style={style.title}>
          {st('history_positions')}
          <Text style={style.count}>{`  ${positions.length}`}</Text>
        </Text>
        {positions.length > 1 && (
          <>
            <SortItemView title={st('position_open_pnl')} method={sorting} onPress={sort} />
            <VButton
              text={st('close_all')}
              loading={isClosing}
              onPress={() => void closeAllManual(positions)}
              style={style.all}
              textStyle={style.allText}
            />
          </>
        )}
      </View>
      {positions.map((position) => (
        <AssetsPositionItem key={position.position_id} position={position} isActive={isActive} />
      ))}
    </>
  );
};

const Account = ({ total }: { total?: Numeric }) => {
  // Must stay the only call in this tree: the sort order is local state of the hook, and a second
  // call would have its own, which the sort button doesn't change.
  const assets = useFuturesAssets();
  // Has to come before `isEmpty` is read. Without loaded data that is true as well, and users with
  // funds would briefly see the guide for empty accounts.
  if (assets.isLoading) return <ListLoadingOrError onRetry={refreshAccountDetail} />;
  // Bonus funds are displayed even for an empty account, because demo money doesn't count as
  // funds: with nothing but a demo balance of 1000, the guide appears together with the row for
  // practice money. `Positions` renders nothing if the list is empty.
  return (
    <>
      {assets.isEmpty ? (
        <View style={{ paddingHorizontal: 16 }}>
          <EmptyAccountGuide />
        </View>
      ) : (
        <Figures total={total} assets={assets} />
      )}
      <BonusFunds {...assets} />
      <Positions assets={assets} />
    </>
  );
};

/** The futures account on the assets page, above its coins. `total`: its value in USDT. */
export const FuturesAccount = (props: { total?: Numeric }) => (
  <WithFuturesAccount>
    <Account {...props} />
  </WithFuturesAccount>
);

/**
 * Amounts use digits of equal width, so they don't shift sideways when a value is updated.
 * `header` can wrap, which moves its buttons to a second line on narrow screens.
 */
const styles = createStyles((t) => ({
  figures: { paddingHorizontal: 16, paddingVertical: 12, gap: 12 },
  line: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', gap: 12 },
  end: { alignItems: 'flex-end' },
  trialAmount: { ...font.body, color: t.secondary, fontVariant: ['tabular-nums'] },
  caption: { ...font.label, color: t.secondary },
  total: {
    ...font.title,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  rate: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
  up: { color: t.increase },
  down: { color: t.decrease },
  header: {
    minHeight: 44,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 12,
    paddingHorizontal: 16,
    paddingTop: 8,
  },
  title: { flex: 1, ...font.large, fontWeight: '600', color: t.accent },
  count: { fontSize: 12, fontWeight: '400', color: t.secondary },
  all: { minHeight: 32, height: 32, paddingHorizontal: 12 },
  allText: { fontSize: 12 },
}));
