/*
 * Shows the total rebate above a choice of three lists: rebates, cashbacks and monthly sums.
 * `Content` holds the choice and the total, so the total stays in place while the lists below are
 * swapped. Rebates and cashbacks share `Records`, which loads by type, whereas `Months` wraps its
 * own query in the shape that `PagedList` takes. Only the chosen list is mounted, and it loads its
 * data through its own hook.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useValueText } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isolatedName } from '@/community/people/isolatedName';
import { PagedList } from '@/component/list/PagedList';
import { RecordCard } from '@/component/row/RecordCard';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { CurrencyText } from '@/component/text/CurrencyText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { rebateKinds } from '@/rewards/referrals/products';
import type { RebateRecord } from '@/rewards/referrals/rebateRecords';
import {
  type CommissionType,
  useBoundShareCodeInfo,
  useCommissionRebates,
} from '@/rewards/referrals/rebates';
import { type Month, useMonthlyStats, useQueryTotalRebate } from '@/rewards/referrals/statistics';

/**
 * One rebate or cashback, as an amount of the coin it was paid in rather than in the display
 * currency that `valueText` gives elsewhere on the page.
 */
const Record = ({ record }: { record: RebateRecord }) => {
  const st = useStr();
  const num = useNum();
  const { coin, value, rebate_type, timestamp } = record;
  // Several values of `rebate_type` can belong to one kind, so the search looks inside `types`. A
  // type that no kind lists still gets a row, under the general title `rebate_records`.
  const kind = rebateKinds.find(({ types }) => types.includes(rebate_type));
  return (
    <RecordCard
      title={st(kind?.title ?? 'rebate_records')}
      time={timestamp}
      value={
        <CurrencyText
          text={num(value, { precision: 8, sign: 'always' })}
          currency={SymbolDataProvider.getCoinDisplay(coin)}
        />
      }
    />
  );
};

/** Names the user who invited the current one. Only invited users can get cashbacks, which are a part of their own fees. */
const Inviter = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { shareInfo } = useBoundShareCodeInfo();
  // Renders nothing until the info has loaded, and nothing for a user without an inviter's code.
  // The return has to stay below the hooks, which must run in the same order on each render.
  if (!shareInfo?.share_code) return null;
  // The inviter's nickname may be missing or empty. The share code, known to be non-empty here, is
  // then shown as the name.
  const { share_code, nickname } = shareInfo;
  return (
    <Text style={style.tip}>
      {st('rebate_invited_by', { name: isolatedName(nickname ?? '') || share_code })}
    </Text>
  );
};

/**
 * `type` selects both the query and the header. The parent also uses it as the `key`, so switching
 * between rebates and cashbacks mounts a new list, and state such as the scroll position doesn't
 * carry over.
 */
const Records = ({ type }: { type: CommissionType }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <PagedList
      list={useCommissionRebates(type)}
      header={type === 'cashback' ? <Inviter /> : <Text style={style.tip}>{st('rebate_history_tip')}</Text>}
      emptyState={st('future_no_data')}
      keyExtractor={({ rebate_id }) => rebate_id}
      renderItem={({ item }) => <Record record={item} />}
    />
  );
};

const MonthRow = ({ month }: { month: Month }) => {
  const st = useStr();
  const style = useStyle(styles);
  const valueText = useValueText();
  const { year_month } = useDateFormatter();
  // `date_time` is the month and the year, such as "3/2023".
  const [monthNumber = 1, year = 0] = month.date_time.split('/').map(Number);
  // `Date` counts months from 0, hence the subtraction: "3/2023" gives 3 and 2023, and `new
  // Date(2023, 2)` is 1 March 2023 in local time. Without it, the row would be labelled April.
  return (
    <View style={style.month}>
      <View>
        <Text style={style.name}>{year_month(new Date(year, monthNumber - 1).getTime())}</Text>
        <Text style={style.note}>{st('rebate_link_friends', { count: month.invite_count })}</Text>
      </View>
      <Text style={style.name}>{valueText(month.rebate_total)}</Text>
    </View>
  );
};

const Months = () => {
  const st = useStr();
  // The query's fields are renamed below to fit `PagedList`. `refresh` wraps `refetch` in a
  // function without parameters, so nothing the list might pass reaches the query.
  const { data, error, isFetching, refetch } = useMonthlyStats();
  return (
    <PagedList
      list={{ listData: data, error, refreshing: isFetching, refresh: () => refetch() }}
      emptyState={st('future_no_data')}
      keyExtractor={({ date_time }) => date_time}
      renderItem={({ item }) => <MonthRow month={item} />}
    />
  );
};

const Content = () => {
  const st = useStr();
  const style = useStyle(styles);
  const valueText = useValueText();
  // The user's rebate level isn't passed here: for level 0, the total would be 0, although the user may have earned rebates before.
  const rebateTotal = useQueryTotalRebate();
  // 'months' isn't a `CommissionType`. The comparison in the last part of the layout rules it out,
  // which is what lets `selectedList` be passed to `Records` as its type.
  const [selectedList, selectList] = useState<CommissionType | 'months'>('rebate');
  return (
    <>
      <View style={style.head}>
        <Text style={style.note}>{st('rebate_all_amount')}</Text>
        <Text style={style.total}>{valueText(rebateTotal?.total)}</Text>
      </View>
      <ChoicePills
        choices={[
          { key: 'rebate', title: st('rebate_records') },
          { key: 'cashback', title: st('rebate_cashback') },
          { key: 'months', title: st('rebate_months') },
        ]}
        chosen={selectedList}
        onChoose={selectList}
      />
      <View style={style.list}>
        {selectedList === 'months' ? <Months /> : <Records key={selectedList} type={selectedList} />}
      </View>
    </>
  );
};

/** All rebates and cashbacks of the user. */
export default function RebateHistoryPage() {
  return (
    <SignedInPage title={useStr()('word_history')}>
      <Content />
    </SignedInPage>
  );
}

/**
 * `list` takes the height left under the total and the pills, so the rows scroll while those two
 * stay visible.
 */
const styles = createStyles((t) => ({
  head: { paddingHorizontal: 16, paddingTop: 8 },
  total: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  list: { flex: 1 },
  tip: {
    paddingHorizontal: 16,
    paddingVertical: 12,
    ...font.label,
    color: t.secondary,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  month: {
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
    paddingHorizontal: 16,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  name: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  note: { ...font.label, color: t.secondary },
}));
