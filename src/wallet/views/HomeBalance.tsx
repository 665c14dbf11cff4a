import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import type { ReactNode } from 'react';
import { Text, useWindowDimensions, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useTranslators } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { ForwardArrow } from '@/component/icon/arrows';
import { AnimatedNumberV2 } from '@/component/text/AnimatedNumberV2';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { getFitFontSize } from '@/component/text/AutoFitText';
import { Curve } from '@/component/view/Curve';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { botCounts, countBots } from '@/trade_api/bots/botCounts';
import { useAmountTexts } from '../balances/accountCurrency';
import { botGroups, type FullBalanceSnapshot } from '../balances/balanceRecords';
import { useAwaitsDeposit } from '../balances/firstDeposit';
import { useBalancesFull } from '../balances/fullBalance';
import { toggleAmounts } from '../balances/hiddenAmounts';
import { useTodayPnl } from '../balances/today';
import { useValueHistory } from '../balances/valueHistory';
import { showDepositSheet } from './walletSheets';

const curveHeight = 72;
const none: readonly number[] = [];

const AssetsLink = ({ value = '' }: { value?: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TouchableOpacity hitSlop={12} onPress={() => navigate('AccountPageV2')} style={style.open}>
      <Text style={style.title}>{`${st('assets_title')} ${value}`.trim()}</Text>
      <ForwardArrow size={14} color={secondary} />
    </TouchableOpacity>
  );
};

/** There is nothing to look at yet: what leads on takes its place. */
const FirstDeposit = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { valueText } = useAmountTexts();
  return (
    <View>
      <View style={style.titleRow}>
        <AssetsLink value={valueText(0)} />
      </View>
      <Text style={style.headline}>{st('home_first_deposit')}</Text>
      <Text style={style.hint}>{st('home_first_deposit_text')}</Text>
      <VButton
        block
        type={VButtonType.primary}
        text={st('assets_deposit')}
        onPress={() => showDepositSheet('home')}
        style={style.deposit}
      />
    </View>
  );
};

/** What all of it is worth, how the day goes, and the way of the last weeks. */
const Worth = ({ total }: { total?: number }) => {
  const style = useStyle(styles);
  const { accent, secondary, increase, decrease } = useTheme();
  const { $st, $num } = useTranslators();
  const { valueText, isHidden } = useAmountTexts();
  const { gain, ratio } = useTodayPnl(usePageActive()) ?? {};
  const month = useValueHistory(total);
  // Its place is kept until it is known.
  const hasMonth = !month || month.length > 1;
  const share = ratio && ` (${$num(ratio, { style: 'percent', precision: 2, pad: true, sign: 'always' })})`;
  const way = Math.sign(Number(gain ?? 0));
  const color = way ? (way < 0 ? decrease : increase) : secondary;
  const { fontScale } = useWindowDimensions();
  const value = valueText(total);
  const EyeIcon = isHidden ? EyeOff : Eye;
  return (
    <>
      <View style={style.titleRow}>
        <AssetsLink />
        <TouchableOpacity
          aria-label={$st(isHidden ? 'assets_show' : 'assets_hide')}
          hitSlop={12}
          onPress={toggleAmounts}
        >
          <EyeIcon size={16} color={secondary} />
        </TouchableOpacity>
      </View>
      <AnimatedNumberV2
        text={value}
        textStyle={[style.total, { fontSize: getFitFontSize(590 / fontScale, value.length, 36) }]}
      />
      <View style={style.captions}>
        <Text style={style.today}>
          <Text style={{ color }}>{`${valueText(gain, { sign: 'always' })}${share ?? ''}`}</Text>
          {`  ${$st('assets_today')}`}
        </Text>
        {hasMonth && <Text style={style.span}>{$st('home_month')}</Text>}
      </View>
      <LeftToRight>
        <View style={[style.month, hasMonth && { height: curveHeight }]}>
          {hasMonth && (
            <Curve
              values={month ?? none}
              height={curveHeight}
              color={accent}
              strokeWidth={2}
              endColor={color}
              label={$st('assets_chart')}
            />
          )}
        </View>
      </LeftToRight>
    </>
  );
};

const openBots = () =>
  navigate('main', { screen: 'TRADE', params: { screen: 'bot', params: { screen: 'botOrderList' } } });

/** What works for the user, in one line. */
const Bots = ({ snapshot }: { snapshot?: FullBalanceSnapshot }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondarySub } = useTheme();
  const { valueText } = useAmountTexts();
  const groups = snapshot?.bot_account?.detail?.filter(({ type }) => botGroups.has(type)) ?? [];
  const isActive = usePageActive();
  const hasSome = groups.some(({ count }) => count);
  // The account's groups hold the money of stop-limit orders, too: what counts as a bot is told by their list.
  const { data: counts } = useQuery({
    ...botCounts('running'),
    enabled: isActive && hasSome,
    pollEvery: 15_000,
  });
  const count = counts && countBots(counts);
  if (!hasSome || count === 0) return null;
  const value = groups.reduce((sum, group) => sum.plus(group.total_in_usdt ?? 0), new SafeDecimal(0));
  return (
    <TouchableOpacity onPress={openBots} style={style.bots}>
      <Text style={style.botsTitle}>
        {st('bc_bot')} <Text style={style.title}>{count ?? '--'}</Text>
      </Text>
      <Text style={style.botsValue}>{valueText(value)}</Text>
      <ForwardArrow size={16} color={secondarySub} />
    </TouchableOpacity>
  );
};

/** What the user has, or the way to have something; `children` are for those who have. */
export const HomeBalance = ({ children }: { children: ReactNode }) => {
  const snapshot = useBalancesFull(useLocale(), usePageActive());
  const total = snapshot?.total_in_usdt;
  if (useAwaitsDeposit(snapshot)) return <FirstDeposit />;
  return (
    <>
      <Worth total={total === undefined ? undefined : Number(total)} />
      {children}
      <Bots snapshot={snapshot} />
    </>
  );
};

const styles = createStyles((t) => ({
  titleRow: { flexDirection: 'row', alignItems: 'center', gap: 12, height: 28, marginTop: 8 },
  open: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '400', color: t.secondary },
  total: { fontSize: 36, lineHeight: 44, fontWeight: '700', color: t.accent },
  captions: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  span: { fontSize: 12, lineHeight: 16, color: t.secondary },
  today: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: t.secondary, fontVariant: ['tabular-nums'] },
  month: { marginTop: 12, marginBottom: 8, marginStart: -16 },
  headline: { marginTop: 4, fontSize: 28, lineHeight: 36, fontWeight: '600', color: t.accent },
  hint: { marginTop: 8, fontSize: 14, lineHeight: 20, color: t.secondary },
  deposit: { marginTop: 24 },
  bots: {
    minHeight: 48,
    marginTop: 20,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 16,
    borderRadius: 12,
    backgroundColor: t.bgInfo,
  },
  botsTitle: { marginEnd: 'auto', fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  botsValue: {
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
}));
