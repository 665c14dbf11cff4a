/*
 * Shows a coin's transactions under a panel with its average cost. The page settles the coin, its
 * displayed name and the first type filter from the route. `Journal` then holds the filter as
 * state: the column titles change it, the request for the list is built from it, and the rows
 * follow. Costs appear in the panel, the column title and the rows alike, or in none of them.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PagedList } from '@/component/list/PagedList';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { omitEmptyFields } from '@/network/request/requests';
import { useCoinBizTypes } from '@/wallet/journal/coinBizTypes';
import { useCoinChangedStatus, useCostPriceText } from '@/wallet/worth/costPrices';
import { CoinJournalItemView, useCoinJournalData } from './CoinJournalItemView';
import { type JournalChoice, JournalFilter, noJournalFilter } from './JournalFilter';
import { showCostPriceSheet } from './showCostPriceSheet';

/**
 * Two touch areas side by side: the price leads to the past corrections, the button to the form.
 * Requests go by `coin`, while `displayCoin` is only passed on to the form for its label.
 */
const CostPrice = ({ coin, displayCoin }: { coin: string; displayCoin: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const costPrice = useCostPriceText(coin);
  // State of a cost price that the user has corrected: the server needs some time to apply it.
  const { loading, isFailed } = useCoinChangedStatus(coin);
  // The status line appears only while a correction is pending or has failed. If both flags are
  // set, the failure is what is shown.
  return (
    <View style={style.cost}>
      <TouchableOpacity
        // Opens the user's past corrections. The button beside it opens the form for a new one.
        onPress={() => navigate('SpotCoinPriceChangePage', { coin })}
        style={style.price}
      >
        <Text style={style.note}>{st('word_average_price')}</Text>
        <Text style={style.figure}>{costPrice}</Text>
        {(loading || isFailed) && (
          <Text role="status" style={[style.note, isFailed && style.wrong]}>
            {st(isFailed ? 'journal_cost_failed' : 'journal_cost_pending')}
          </Text>
        )}
      </TouchableOpacity>
      <TouchableOpacity onPress={() => showCostPriceSheet(coin, displayCoin)} style={style.edit}>
        <Text style={style.editText}>{st('journal_cost_edit')}</Text>
      </TouchableOpacity>
    </View>
  );
};

interface JournalProps {
  coin: string;
  displayCoin: string;
  /** Transaction types to which the list is limited at first, separated by commas. Empty for all. */
  initType: string;
}

const Journal = ({ coin, displayCoin, initType }: JournalProps) => {
  // `initType` counts on the first render only. Afterwards the filter belongs to the user, and
  // clearing it shows all types, not the initial ones.
  const [filter, setFilter] = useState<JournalChoice>({ type: initType });
  const { nameOf } = useCoinBizTypes();
  // These fields are also part of the list's key, so another filter means another list.
  // `startTime` must therefore be the fixed time stored in the filter: one computed on each render
  // would change the key each time.
  const list = useCoinJournalData(
    omitEmptyFields({ coin, biz_type: filter.type, start_time: filter.startTime }),
  );
  // Costs are in USDT, so USDT itself has none.
  const hasCost = coin !== 'USDT';
  return (
    <>
      {hasCost && <CostPrice coin={coin} displayCoin={displayCoin} />}
      <JournalFilter chosen={filter} onChange={setFilter} hasCost={hasCost} />
      <PagedList
        list={list}
        keyExtractor={({ id }) => id}
        renderItem={({ item: entry }) => (
          <CoinJournalItemView entry={entry} hasCost={hasCost} name={nameOf(entry.type)} />
        )}
      />
    </>
  );
};

/** Transactions of a coin in the spot account. */
export default function SpotCoinJournalPage() {
  const st = useStr();
  // A route without parameters falls back to USDT with no type filter, which also means no cost
  // panel. `displayCoin` has no default here because its fallback depends on `coin`.
  const {
    coin = 'USDT',
    displayCoin,
    initType = noJournalFilter.type,
  } = useParams('SpotCoinJournalPage') ?? {};
  const name = displayCoin ?? SymbolDataProvider.getCoinDisplay(coin);
  return (
    <SignedInPage title={st('journal_title', { coin: name })}>
      <Journal coin={coin} displayCoin={name} initType={initType} />
    </SignedInPage>
  );
}

/**
 * `price` takes all the width that `edit` leaves, so touching anywhere in that part opens the past
 * corrections.
 */
const styles = createStyles((t) => ({
  cost: {
    flexDirection: 'row',
    alignItems: 'center',
    marginHorizontal: 16,
    marginTop: 8,
    paddingStart: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgInfo,
  },
  price: { flex: 1, paddingVertical: 12, gap: 2 },
  figure: {
    ...font.large,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  edit: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 16 },
  editText: { ...font.body, fontWeight: '600', color: t.accent },
  note: { flexShrink: 1, ...font.label, color: t.secondary },
  wrong: { color: t.error },
}));
