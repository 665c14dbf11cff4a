import { Text } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { botCounts, countBots } from '@/bot/list/botCounts';
import { botsTotal } from '@/bot/list/botsTotal';
import { openBotTab } from '@/bot/list/openBotTab';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { toOptionalNumber } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { botGroups, MainGroupTypeEnum } from '@/wallet/balances/balanceRecords';
import { polledBalances, useBalancesFull } from '@/wallet/balances/fullBalance';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/** Number and total value of the user's running bots in one row, as in their list. */
export const BotsLine = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondarySub } = useTheme();
  const { valueText } = useAmountFormatters();
  const isActive = usePageActive();
  const locale = useLocale();
  const groups = useBalancesFull(locale, isActive)?.bot_account?.detail ?? [];
  const hasBotGroups = groups.some(({ type, count }) => botGroups.has(type) && count);
  // Bots that invest in earn products are in the group of these products. Only `botCounts` shows whether there are any.
  const mayHaveLendingBots = groups.some(({ type, count }) => type === MainGroupTypeEnum.lending && count);
  const mayHaveBots = hasBotGroups || mayHaveLendingBots;
  const enabled = isActive && mayHaveBots;
  const countsQuery = botCounts('running');
  // Part of the query's key: when the size of a group changes, a bot has started or ended, and the bots are counted again.
  const groupSizes = groups.map(({ type, count }) => `${type} ${count}`).join();
  const { data: counts } = useQuery({
    ...countsQuery,
    key: [...countsQuery.key, groupSizes],
    enabled,
    refetchInterval: 5 * minute,
    keepPreviousData: true,
  });
  const totalQuery = botsTotal(locale, polledBalances);
  const { data: total } = useQuery({
    ...totalQuery,
    // Not cached together with the total in the list of bots, which loads the balances itself: polled ones can be older than a bot
    // that has just started.
    key: [...totalQuery.key, 'polled'],
    enabled,
    refetchInterval: minute,
  });
  const count = counts && toOptionalNumber(countBots(counts));
  if (!mayHaveBots) return null;
  // While the number of bots is unknown, the row is shown if the balances contain any.
  const hasBots = count === undefined ? hasBotGroups : count > 0;
  if (!hasBots) return null;
  return (
    <TouchableOpacity onPress={() => openBotTab('botOrderList')} style={style.bots}>
      <Text style={style.title}>
        {st('bc_bot')} <Text style={style.count}>{count ?? '--'}</Text>
      </Text>
      <Text style={style.value}>{valueText(total?.value)}</Text>
      <ForwardArrow size={16} color={secondarySub} />
    </TouchableOpacity>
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
    borderRadius: corner.card,
    backgroundColor: t.bgInfo,
  },
  title: { marginEnd: 'auto', ...font.body, fontWeight: '600', color: t.accent },
  count: { fontWeight: '400', color: t.secondary },
  value: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'], color: t.accent },
}));
