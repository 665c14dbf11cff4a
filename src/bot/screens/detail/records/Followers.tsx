/*
 * Two tabs for a bot that others copy: one lists its followers, the other the profit shares paid
 * to its leader. Both load pages with `useRecords`, convert the raw items with `toPage`, and
 * identify each record by a combination of its fields. Followers can also be sorted on the device.
 * Any order but the first makes an effect request page after page, and the list is sorted again as
 * they arrive.
 */
import ArrowDownWideNarrow from 'lucide-react-native/icons/arrow-down-wide-narrow';
import { useEffect, useState } from 'react';
import { map } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { TabProps } from '@/bot/detail/BotDetail';
import { toPage } from '@/bot/detail/records/recordPage';
import {
  getCopyBotOrderFollowers,
  getCopyBotOrderShareSettledProfit,
} from '@/bot/detail/records/recordRequests';
import { useRecords } from '@/bot/detail/records/useRecords';
import { ListButton } from '@/component/choice/ListButton';
import { ParamsList } from '@/component/row/ParamsList';
import { RecordCard } from '@/component/row/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { coinName } from '@/market/pair/coinName';
import {
  type Data,
  toDecimalText,
  toNumberOrZero,
  toOptionalText,
  toTimestamp,
} from '@/network/answer/fields';
import { omitEmptyFields } from '@/network/request/requests';
import { ProfitAmount } from './ProfitAmount';
import { RecordList, type RecordProps, recordRow } from './RecordList';
import { RecordsHeader } from './RecordsHeader';

/**
 * Missing amounts stay undefined here instead of becoming 0, so a row can tell "unknown" from
 * "nothing". Only sorting treats them as 0.
 */
const toFollower = (data: Data) => ({
  /** Masked id, such as "10****". */
  name: toOptionalText(data.user_id) ?? '',
  time: toTimestamp(data.create_time),
  investment: toOptionalText(data.investment),
  profit: toOptionalText(data.profit),
});
type Follower = ReturnType<typeof toFollower>;
/**
 * Masked names aren't unique, as several users can read "10****". The time at which they started
 * to copy tells them apart.
 */
const idOfFollower = ({ name, time }: Follower) => `${name}/${time}`;

const FollowerRow = recordRow(({ bot, record }: RecordProps<Follower>) => {
  const st = useStr();
  const num = useNum();
  const { name, time, investment, profit } = record;
  return (
    <RecordCard title={name} time={time} value={<ProfitAmount amount={profit} coin={bot.quote} />}>
      <ParamsList
        omitEmpty
        data={[
          {
            title: st('bot_grid_confirm_invest'),
            value: investment && num(investment, { coin: coinName(bot.quote) }),
          },
        ]}
      />
    </RecordCard>
  );
});

/** The first option must be the order of the server's list, which is shown before all pages are loaded. */
const sortOptions = [
  { title: 'bot_records_newest', sortValueOf: ({ time }: Follower) => time },
  {
    title: 'bot_records_most_invested',
    // Missing amounts must become a number, since subtracting `NaN` would make the order
    // unpredictable. As 0, a missing investment comes after every positive one, and a missing
    // profit comes before losses.
    sortValueOf: ({ investment }: Follower) => toNumberOrZero(investment),
  },
  { title: 'bot_records_most_gained', sortValueOf: ({ profit }: Follower) => toNumberOrZero(profit) },
] as const;

/** Users who copy a bot. */
export const Followers = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const num = useNum();
  // Index into `sortOptions`. The items of the button are mapped from the same array, so the index
  // it reports fits without conversion.
  const [sortIndex, setSortIndex] = useState(0);
  const pages = useRecords({
    botId: bot.id,
    isVisible,
    name: ['followers'],
    // The first page has no token, and `omitEmptyFields` keeps the absent field out of the
    // request.
    queryFn: (page_token) =>
      getCopyBotOrderFollowers({
        orderId: bot.id,
        orderType: bot.orderType,
        ...omitEmptyFields({ page_token }),
      }).pipe(map(toPage(toFollower))),
    idOf: idOfFollower,
  });
  const { listData, hasMore, refreshing, loading, error, loadMore } = pages;
  // The server can't sort, so all options except the first need all pages.
  const needsNextPage = sortIndex > 0 && hasMore && !refreshing && !loading && !error;
  // Loading clears the flag and a finished page sets it again, so the effect runs once per page.
  // With three pages of which one is loaded, it requests two more and stops when `hasMore` is
  // false. An error also stops it, which prevents an endless series of failing requests.
  useEffect(() => {
    if (needsNextPage) loadMore();
  }, [needsNextPage, loadMore]);
  const sortValueOf = sortOptions[sortIndex]?.sortValueOf;
  // Sorts in descending order. `toSorted` returns a copy, so the array that belongs to the query
  // keeps the server's order. Followers with equal values keep their relative order.
  const sorted =
    listData && sortValueOf ? listData.toSorted((a, b) => sortValueOf(b) - sortValueOf(a)) : listData;
  // `RecordList` gets the sorted records but the original paging state, so scrolling and
  // refreshing still act on the query. The count in the header covers loaded followers only: 50
  // with more to come reads "50+".
  return (
    <RecordList
      bot={bot}
      pages={{ ...pages, listData: sorted }}
      Row={FollowerRow}
      header={
        listData?.length ? (
          <RecordsHeader
            title={st('bot_records_followers')}
            total={<CurrencyText text={num(listData.length) + (hasMore ? '+' : '')} />}
          >
            <ListButton
              defaultIndex={0}
              items={sortOptions.map(({ title }) => ({ title: st(title) }))}
              onItemSelect={setSortIndex}
              icon={ArrowDownWideNarrow}
            />
          </RecordsHeader>
        ) : undefined
      }
    />
  );
};

const toShare = (data: Data) => ({ time: toTimestamp(data.create_time), amount: toDecimalText(data.amount) });
type Share = ReturnType<typeof toShare>;
/**
 * Time and amount are the only fields kept of a share, so together they have to serve as its id.
 */
const idOfShare = ({ time, amount }: Share) => `${time}/${amount}`;

const ShareRow = recordRow(({ bot, record: { time, amount } }: RecordProps<Share>) => {
  const st = useStr();
  return (
    <RecordCard
      title={st('bot_records_share')}
      time={time}
      value={<ProfitAmount amount={amount} coin={bot.quote} />}
    />
  );
});

/** Shares of the followers' profits that the leader has received. */
export const SharedProfits = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  // Uses the same bot id as the list of followers. The different name keeps the two sets of
  // records apart.
  const pages = useRecords({
    botId: bot.id,
    isVisible,
    name: ['sharedProfits'],
    queryFn: (page_token) =>
      getCopyBotOrderShareSettledProfit({
        orderId: bot.id,
        orderType: bot.orderType,
        ...omitEmptyFields({ page_token }),
      }).pipe(map(toPage(toShare))),
    idOf: idOfShare,
  });
  // This total comes from the bot's record and not from adding up the rows, so it is complete even
  // if only the first page has loaded. A total of 0 still shows the header.
  const received = bot.exchangeCopyBotOrder?.received_share_profit;
  return (
    <RecordList
      bot={bot}
      pages={pages}
      Row={ShareRow}
      header={
        // Only lead bots of the type `copy_bot` have the total in their record.
        received === undefined ? undefined : (
          <RecordsHeader
            title={st('bot_records_shared')}
            total={<ProfitAmount amount={received} coin={bot.quote} />}
          />
        )
      }
    />
  );
};
