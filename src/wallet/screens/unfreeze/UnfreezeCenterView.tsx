import type { ComponentProps } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { Card, CardItem } from '@/component/layout/Card';
import { PagedList } from '@/component/list/PagedList';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import {
  frozenCoinToJson as frozenTotalsOf,
  type FrozenRecord,
  frozenType2Descrition as freezeReasonText,
  isCardDebt,
  isStillFrozen,
  useGetFreezeRecords,
} from './frozenRecords';
import { showReleaseSheet } from './showReleaseSheet';

const FrozenItem = ({ record }: { record: FrozenRecord }) => {
  const st = useStr();
  const { balanceText } = useAmountFormatters();
  const style = useStyle(styles);
  const { year_minute } = useDateFormatter();
  const { id, coin, amount, time, isSubmitted } = record;
  const isFrozen = isStillFrozen(record);
  const statusText = () => {
    // `isSubmitted`: the user has answered the questionnaire for the release. The exchange reviews it, and can refuse the release.
    if (isFrozen) return st(isSubmitted ? 'unfreeze_submitted' : 'unfreeze_held');
    // The state is `NaN` if the server omits it.
    return Number.isNaN(record.state) ? '--' : st('unfreeze_released');
  };
  return (
    <View style={style.item}>
      <View style={style.line}>
        <Text style={style.amount}>{balanceText(amount, coin, SymbolDataProvider.getCoinDisplay(coin))}</Text>
        <Text style={style.note}>{statusText()}</Text>
      </View>
      {/* The reasons are about the present, such as an unpaid debt. */}
      {isFrozen && <Text style={style.text}>{freezeReasonText(record, st)}</Text>}
      <Text style={style.note}>{year_minute(time)}</Text>
      {isFrozen && !isSubmitted && !isCardDebt(record) && (
        <VButton text={st('unfreeze_ask')} onPress={() => showReleaseSheet(id)} style={{ marginTop: 8 }} />
      )}
    </View>
  );
};

/** Coins that the exchange has frozen, with the reason and a way to request their release. */
export const UnfreezeCenterView = ({
  emptyState,
}: {
  emptyState?: ComponentProps<typeof EmptyComponent>;
}) => {
  const { balanceText } = useAmountFormatters();
  const style = useStyle(styles);
  const list = useGetFreezeRecords();
  const { listData = [] } = list;
  // Amounts that are still frozen, by the coin's display name. Empty until all pages are loaded, as they would be too low.
  const totals = list.hasMore ? [] : frozenTotalsOf(listData);
  // If no coins are frozen any more, the empty state appears above the list of released ones.
  const areAllReleased = listData.length > 0 && !list.hasMore && !listData.some(isStillFrozen);
  return (
    <PagedList
      list={list}
      emptyState={emptyState}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <FrozenItem record={item} />}
      header={
        totals.length ? (
          <Card style={style.totals}>
            {totals.map(([coin, total]) => (
              <CardItem key={coin} title={coin} subTitle={balanceText(total, coin)} />
            ))}
          </Card>
        ) : (
          (areAllReleased && emptyState && <EmptyComponent {...emptyState} />) || undefined
        )
      }
    />
  );
};

const styles = createStyles((t) => ({
  totals: { margin: 16, padding: 16 },
  item: { gap: 4, paddingHorizontal: 16, paddingVertical: 12 },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  amount: {
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  text: { ...font.body, color: t.accent },
  note: { ...font.label, color: t.secondary },
}));
