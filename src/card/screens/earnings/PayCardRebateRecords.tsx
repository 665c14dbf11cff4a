/*
 * Lists rebates page by page, with a heading where a new day begins. As headings are found by
 * comparing neighbours, the rebates of a day must be next to each other.
 */
import { Text, View } from 'react-native';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { payCardApi } from '@/card/requests';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { PageHeader } from '@/component/page/PageHeader';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { RebateRecord } from './RebateRecord';

const Rebates = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { year_day } = useDateFormatter();
  const rebates = usePagedList(payCardApi.getRebates());
  // Returns undefined for an index outside the list. The row at index 0 is therefore compared with
  // undefined and gets a heading. Comparing the formatted days, not the times, puts two rebates of
  // the same day under one heading.
  const dayOf = (index: number) => {
    const rebate = rebates.listData?.[index];
    return rebate && year_day(rebate.create_at);
  };
  return (
    <PagedList
      list={rebates}
      emptyState={st('card_rebates_none')}
      keyExtractor={({ id }) => id}
      renderItem={({ item, index }) => (
        <>
          {dayOf(index) !== dayOf(index - 1) && <Text style={style.day}>{dayOf(index)}</Text>}
          <RebateRecord {...item} />
        </>
      )}
    />
  );
};

/** Rebates on payments with Mastercards, grouped by day. */
export default function PayCardRebateRecords() {
  // The request is made in `Rebates`, not here, so it starts only once `SignedInOnly` renders its
  // content.
  const st = useStr();
  return (
    <View style={useStyle(styles).page}>
      <PageHeader title={st('card_rebates_title')} />
      <SignedInOnly>
        <Rebates />
      </SignedInOnly>
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  day: {
    paddingHorizontal: 16,
    paddingTop: 16,
    ...font.label,
    fontWeight: '600',
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
}));
