/*
 * Shows the deposits or the withdrawals, with card purchases drawn by `PurchaseRow` and other
 * records by `OrderItemView`. `useDWData` supplies the records and `useDWCoins` the names of their
 * coins. The filter works on these display names, and its choices come from the records
 * themselves, so that a coin without records isn't offered.
 */
import { useState } from 'react';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { MenuButton } from '@/component/choice/MenuButton';
import { PagedList } from '@/component/list/PagedList';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { useDWCoins } from '@/wallet/coins/chainCoins';
import type { DWKind } from '@/wallet/history/records';
import { useDWData } from '@/wallet/history/useDWData';
import { OrderItemView } from './OrderItemView';
import { PurchaseRow } from './PurchaseRow';

/**
 * The choice that filters nothing. It has no name of its own, so the button and the sheet show the
 * text for "all" instead.
 */
const allCoins = '';
const filterMargins = { alignSelf: 'flex-start', marginHorizontal: 16, marginVertical: 8 } as const;

/** Deposits or withdrawals ("DW"), with a filter by coin. `handleScroll` pauses the polling while the top isn't visible. */
const DWHistoryList = ({ kind }: { kind: DWKind }) => {
  const st = useStr();
  const { historyList, mergeLoading, error, handleRefresh, handleScroll } = useDWData(kind);
  // Empty until the coins are loaded. Also passed as `extraData`, since the rows must be drawn
  // again with the names of their coins even if the records are the same.
  const [rows = []] = useDWCoins();
  /** Display name of the selected coin. */
  const [coin, setCoin] = useState(allCoins);
  const coinById = new Map(rows.map((row) => [row.currency, row]));
  // A currency that isn't in the list of coins goes by its own code.
  const nameOf = (currency: string) => coinById.get(currency)?.display_name ?? currency;
  // Chains of a coin that share a display name become one choice: if USDT_TRC20 and USDT_ERC20 are
  // both named USDT, it is offered once and selects both. Before the records are loaded, the set
  // is empty.
  const names = [...new Set(historyList?.map(({ currency }) => nameOf(currency)))].toSorted();
  // Names can change when the coins are loaded: without a match, all records are shown.
  const selectedCoin = names.includes(coin) ? coin : allCoins;
  // Stays undefined while there are no records to filter yet, which `PagedList` can tell from an
  // empty result.
  const displayedRecords = historyList?.filter(
    ({ currency }) => selectedCoin === allCoins || nameOf(currency) === selectedCoin,
  );

  const coins = [allCoins, ...names].map((id) => ({ id, title: id || st('wallet_all') }));
  // `setCoin` receives the `id` of the item, which is the display name and not the currency.
  const choose = () =>
    showChoice({ title: st('deposit_select_coin'), items: coins, chosen: selectedCoin, onChoose: setCoin });

  return (
    <PagedList
      list={{ listData: displayedRecords, error, refreshing: mergeLoading, refresh: handleRefresh }}
      extraData={rows}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) =>
        item.purchase ? (
          <PurchaseRow purchase={item.purchase} />
        ) : (
          <OrderItemView record={item} coin={coinById.get(item.currency)} />
        )
      }
      onScroll={handleScroll}
      header={
        names.length > 1 ? (
          <MenuButton text={selectedCoin || st('wallet_all')} onPress={choose} style={filterMargins} />
        ) : undefined
      }
      emptyState={{
        drawing: 'clock',
        text: st(kind === 'deposit' ? 'dw_history_no_deposit' : 'dw_history_no_withdrawal'),
        ...(kind === 'deposit' && {
          buttonText: st('word_deposit'),
          // Only the empty list of deposits has a button. For withdrawals, the spread of `false`
          // adds nothing.
          onPress: () => navigate('Deposit'),
        }),
      }}
      stale={st('records_stale')}
    />
  );
};

export const DepositHistoryList = () => <DWHistoryList kind="deposit" />;
export const WithdrawHistoryList = () => <DWHistoryList kind="withdraw" />;
