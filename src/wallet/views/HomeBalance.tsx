import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { botCounts, countBots } from '@/trade_api/bots/botCounts';
import { useAmountTexts } from '../balances/accountCurrency';
import { botGroups, type FullBalanceSnapshot } from '../balances/balanceRecords';
import { useAwaitsDeposit } from '../balances/firstDeposit';
import { useBalancesFull } from '../balances/fullBalance';
import { AccountBalance } from './AccountBalance';
import { FirstDeposit } from './FirstDeposit';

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
        {st('bc_bot')} <Text style={style.botsCount}>{count ?? '--'}</Text>
      </Text>
      <Text style={style.botsValue}>{valueText(value)}</Text>
      <ForwardArrow size={16} color={secondarySub} />
    </TouchableOpacity>
  );
};

/** What the user has, or the way to have something; `children` are for those who have. */
export const HomeBalance = ({ children }: { children: ReactNode }) => {
  const snapshot = useBalancesFull(useLocale(), usePageActive());
  if (useAwaitsDeposit(snapshot)) return <FirstDeposit />;
  return (
    <View>
      <AccountBalance snapshot={snapshot} />
      {children}
      <Bots snapshot={snapshot} />
    </View>
  );
};

const styles = createStyles((t) => ({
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
  botsCount: { fontWeight: '400', color: t.secondary },
  botsValue: {
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
}));
