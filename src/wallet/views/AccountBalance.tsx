import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import Plus from 'lucide-react-native/icons/plus';
import { Text, useWindowDimensions, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { toggleAmounts } from '@/base/currency/hiddenAmounts';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LineChart } from '@/component/drawing/LineChart';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { InlineLoadError } from '@/component/loading/InlineLoadError';
import { AnimatedNumberV2 } from '@/component/text/AnimatedNumberV2';
import { getFitFontSize } from '@/component/text/getFitFontSize';
import { returnFormat } from '@/network/number/moneyFormat';
import type { FullBalanceSnapshot } from '@/wallet/balances/balanceRecords';
import { RefreshBalancesFull, useBalancesStale } from '@/wallet/balances/fullBalance';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { useTodayPnl } from '@/wallet/worth/today';
import { useValueHistory, useValueHistoryText } from '@/wallet/worth/valueHistory';
import { AssetsLink } from './AssetsLink';
import { showDepositSheet } from './walletSheets';

const curveHeight = 72;
const totalFontSize = 36;
/**
 * Leaves totals of up to 14 characters at their full size. Wider than the real line, as `getFitFontSize` counts each character as
 * wide as high, but digits are narrower.
 */
const totalLineWidth = 530;
/** Font scale and window width that leave enough room for the period beside today's profit. Otherwise, it is shown below. */
const [roomyScale, roomyWidth] = [1.2, 380];

/** Today's profit, or an error with a retry button. */
const TodayProfit = ({ isFailed }: { isFailed: boolean }) => {
  const style = useStyle(styles);
  const { secondary, increase, decrease } = useTheme();
  const st = useStr();
  const num = useNum();
  const { valueText } = useAmountFormatters();
  const { profit, ratio } = useTodayPnl(usePageActive()) ?? {};
  if (isFailed) return <InlineLoadError onRetry={RefreshBalancesFull} />;
  const share = ratio && ` (${num(ratio, returnFormat)})`;
  const profitValue = Number(profit ?? 0);
  const gainOrLossColor = profitValue < 0 ? decrease : increase;
  const color = profitValue ? gainOrLossColor : secondary;
  return (
    <Text style={style.today}>
      <Text style={{ color }}>{`${valueText(profit, { sign: 'always' })}${share ?? ''}`}</Text>
      {`  ${st('assets_today_utc')}`}
    </Text>
  );
};

/** The total balance, today's profit, and a chart of the last 30 days. */
export const AccountBalance = ({ snapshot }: { snapshot?: FullBalanceSnapshot }) => {
  const style = useStyle(styles);
  const { accent, secondary, frame } = useTheme();
  const st = useStr();
  const { valueText, isHidden } = useAmountFormatters();
  const { fontScale, width } = useWindowDimensions();
  const hasRequestFailed = useBalancesStale();
  const { total_in_usdt, circuit_breaker_tag } = snapshot ?? {};
  // The server couldn't load some accounts.
  const hasMissingAccounts = Boolean(circuit_breaker_tag?.length);
  const total = total_in_usdt === undefined ? undefined : Number(total_in_usdt);
  const isLoading = total === undefined && !hasRequestFailed && !hasMissingAccounts;
  const monthValues = useValueHistory(total);
  const monthText = useValueHistoryText(monthValues);
  // One value for each of the last 30 days, and the current one. New accounts have fewer, so the label "30 days" would be wrong.
  const hasMonth = monthValues !== undefined && monthValues.length > 30;
  // On the first day, a flat line keeps the space, as the content below would otherwise move up.
  const isFirstDay = monthValues?.length === 0 && total !== undefined;
  const chartValues = isFirstDay ? [total, total] : monthValues;
  const isRoomy = fontScale < roomyScale && width >= roomyWidth;
  const periodLabel = hasMonth && total !== undefined && (
    <Text numberOfLines={1} style={style.periodLabel}>
      {st('word_30_days')}
    </Text>
  );
  const value = valueText(total);
  const size = getFitFontSize(totalLineWidth / fontScale, value.length, totalFontSize);
  const EyeIcon = isHidden ? EyeOff : Eye;
  return (
    <>
      <View style={style.titleRow}>
        <AssetsLink />
        <TouchableOpacity
          aria-label={st(isHidden ? 'assets_show' : 'assets_hide')}
          hitSlop={12}
          onPress={toggleAmounts}
        >
          <EyeIcon size={16} color={secondary} />
        </TouchableOpacity>
      </View>
      <View style={style.totalRow}>
        <View style={style.counterweight} />
        {isLoading ? (
          <View role="status" aria-label={st('common_loading')} style={style.skeleton} />
        ) : (
          <View style={isHidden && style.mask}>
            <AnimatedNumberV2
              text={value}
              textStyle={[style.total, { fontSize: size }]}
              signSize={Math.round(size * 0.6)}
            />
          </View>
        )}
        <TouchableOpacity
          aria-label={st('deposit_sheet_title')}
          hitSlop={12}
          onPress={() => showDepositSheet('home')}
          style={style.add}
        >
          <Plus size={14} color={accent} />
        </TouchableOpacity>
      </View>
      <View style={style.captions}>
        <View style={style.side} />
        {/* A known total stays when a later request fails, as it is repeated soon. */}
        <TodayProfit isFailed={total === undefined && hasRequestFailed} />
        <View style={style.side}>{isRoomy && periodLabel}</View>
      </View>
      {!isRoomy && periodLabel}
      {/* The text is "Figures may be missing or out of date." */}
      {hasMissingAccounts && <Text style={style.missingAccounts}>{st('assets_stale')}</Text>}
      <LeftToRight>
        <View style={style.chart}>
          {chartValues && chartValues.length > 1 && (
            <LineChart
              values={chartValues}
              height={curveHeight}
              color={isFirstDay ? frame : accent}
              strokeWidth={2}
              endColor={accent}
              label={isFirstDay ? undefined : monthText}
            />
          )}
        </View>
      </LeftToRight>
    </>
  );
};

const styles = createStyles((t) => ({
  titleRow: {
    height: 28,
    marginTop: 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
  },
  totalRow: { minHeight: 48, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  // As wide as the button, to keep the total centered.
  counterweight: { width: 20 },
  total: { ...font.hero, fontWeight: '700', color: t.accent },
  // Asterisks are at the top of their line.
  mask: { top: 8 },
  skeleton: { width: 184, height: 32, borderRadius: corner.control, backgroundColor: t.fill },
  add: {
    width: 20,
    height: 20,
    borderRadius: 10,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderColor: t.frame,
    backgroundColor: t.isDark ? '#0C0D0F50' : '#FFFFFF50',
  },
  captions: { minHeight: 20, flexDirection: 'row', alignItems: 'center', gap: 8 },
  // Equal widths center the text between them.
  side: { flex: 1, alignItems: 'flex-end' },
  periodLabel: { alignSelf: 'flex-end', ...font.label, color: t.secondary },
  today: {
    flexShrink: 1,
    ...font.body,
    color: t.secondary,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
  missingAccounts: { marginTop: 4, ...font.label, color: t.secondary, textAlign: 'center' },
  // The height is reserved while the chart loads.
  chart: { height: curveHeight, marginTop: 12, marginBottom: 8, marginStart: -16 },
}));
