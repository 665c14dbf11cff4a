/*
 * Shows who invested through the shared link of a futures grid, as a paged list below a summary.
 * The route parameters are parsed into a bot address, and its type decides between loading the
 * order and an "unknown bot" message. Once the order is there, `History` uses its id to get the
 * list and both totals from one hook, so the summary and the rows come from the same source. The
 * rows and their column labels share one set of width styles.
 */
import { Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { unknownText } from '@/bot/card/figureTexts';
import { parseBotAddress } from '@/bot/detail/botAddress';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { OwnBotLoader } from '@/bot/screens/detail/OwnBotLoader';
import { type InvitedUser, useLockedOrderShareHistory } from '@/bot/share/invitations';
import { isolatedName } from '@/community/people/isolatedName';
import { UserAvatar } from '@/community/views/UserAvatar';
import { PagedList } from '@/component/list/PagedList';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { DateUtils } from '@/network/date/DateUtils';
import { balanceFormat } from '@/network/number/moneyFormat';
import { GridFuturesLockedOrderShareHistoryHeader } from './GridFuturesLockedOrderShareHistoryHeader';

/**
 * A missing amount gives the unknown text, while a zero is still formatted as a number. The time
 * is tested for truthiness instead, so a time of 0 also counts as unknown. If nothing is left of
 * the name after `isolatedName`, a generic word stands in for it.
 */
const InvitedRow = ({ name, avatar, amount, time }: InvitedUser) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <View style={[style.wide, style.person]}>
        <UserAvatar person={{ avatar, isExpert: false }} size={20} />
        <Text numberOfLines={1} style={style.name}>
          {isolatedName(name) || st('community_somebody')}
        </Text>
      </View>
      <Text style={[style.wide, style.figure]}>
        {amount === undefined ? unknownText : num(amount, balanceFormat(amount, 'USDT'))}
      </Text>
      <Text style={[style.narrow, style.figure]}>
        {time ? DateUtils.dateFormatter(time, 'MONTH_DAY') : unknownText}
      </Text>
    </View>
  );
};

/**
 * Uses the same `wide` and `narrow` widths as `InvitedRow`, in the same order, so that the
 * headings stay above their columns. `labels` comes after `row` in the style array, so its minimum
 * height of 40 wins over 52.
 */
const Labels = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={[style.row, style.labels]}>
      <Text style={[style.wide, style.label]}>{st('share_history_who')}</Text>
      <Text style={[style.wide, style.label]}>{st('share_history_invested')}</Text>
      <Text style={[style.narrow, style.label]}>{st('share_history_since')}</Text>
    </View>
  );
};

const History = ({ order }: { order: ExchangeOrder }) => {
  const st = useStr();
  const { list, userCount, amount } = useLockedOrderShareHistory({ id: order.id });
  // Two entries can have the same name and time, so the index is added to keep the keys distinct:
  // "Ann/5/0" and "Ann/5/1". The labels are left out while the list is undefined or empty, but the
  // summary header is passed in either case.
  return (
    <PagedList
      list={list}
      keyExtractor={({ name, time }, index) => `${name}/${time}/${index}`}
      renderItem={({ item }) => <InvitedRow {...item} />}
      header={
        <>
          <GridFuturesLockedOrderShareHistoryHeader {...{ order, userCount, amount }} />
          {Boolean(list.listData?.length) && <Labels />}
        </>
      }
      emptyState={st('share_history_none')}
    />
  );
};

/**
 * Users who invested through the link of a futures grid. Links contain the name of the page, so it stays, although the page is for
 * all futures grids, not only for those with locked funds.
 */
export default function GridFuturesLockedOrderShareHistory() {
  const st = useStr();
  // Links can omit the type of the bot. `parseBotAddress` then uses the default type of the page in its first argument: a futures
  // grid.
  const bot = parseBotAddress('gridV4FuturesDetail', useParams('GridFuturesLockedOrderShareHistory'));
  // The address can be undefined or name another type of bot, as it comes from a link. Both cases
  // end in the message, so `History` is never rendered for anything but a futures grid address.
  return (
    <SignedInPage title={st('share_history')}>
      {bot?.type === 'future_grid_v4' ? (
        <OwnBotLoader {...bot}>{(order) => <History order={order} />}</OwnBotLoader>
      ) : (
        <EmptyComponent text={st('bot_detail_unknown')} style={{ paddingTop: 96 }} />
      )}
    </SignedInPage>
  );
}

/**
 * Two wide columns and a narrow one fill the row: 40% + 40% + 20%. Changing one width means
 * changing another.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16 },
  labels: { minHeight: 40, marginTop: 12 },
  wide: { width: '40%', paddingEnd: 8 },
  narrow: { width: '20%', textAlign: 'right' },
  person: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, ...font.body, color: t.accent },
  figure: { ...font.body, fontVariant: ['tabular-nums'], color: t.accent },
  label: { ...font.label, color: t.secondary },
}));
