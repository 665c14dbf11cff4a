/*
 * Shows the deposits or withdrawals of the user, with a menu that narrows them to one coin.
 * Records come from `useDWData` and coin names from `useDWCoins`; the two load independently, so
 * names, choice and visible rows are derived anew at each render. Only the chosen name is kept as
 * state.
 */
import { useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStr } from '@/base/texts/translate';
import { MenuButton } from '@/component/choice/MenuButton';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { useDWCoins } from '../../coins/chainCoins';
import type { DWKind } from '../../history/records';
import { useDWData } from '../../history/useDWData';
import { OrderItemView } from './OrderItemView';
import { filterPlace, StaleNotice } from './RecordList';

/**
 * Choice that turns the filter off, also used when the chosen name isn't among the records.
 */
const all = '';

const DWHistoryList = ({ kind }: { kind: DWKind }) => {
  const st = useStr();
  const { bottom } = useSafeAreaInsets();
  const { historyList, mergeLoading, error, handleRefresh, handleScroll } = useDWData(kind);
  const [rows = []] = useDWCoins();
  const [coin, setCoin] = useState(all);
  const chainOf = new Map(rows.map((row) => [row.currency, row]));
  // Falls back to the code of the record until the coins are loaded, or if the coin isn't listed.
  const nameOf = (currency: string) => chainOf.get(currency)?.display_name ?? currency;
  // Currencies with the same display name become one menu item. If "USDT_TRC20" and another code
  // are both named "USDT", choosing it shows the records of both.
  const names = [...new Set(historyList?.map(({ currency }) => nameOf(currency)))].toSorted();
  // Coins get their names late, on a slow line.
  const chosen = names.includes(coin) ? coin : all;
  // Stays `undefined` without a history, so that a failed load isn't taken for an empty list
  // below.
  const shown = historyList?.filter(({ currency }) => chosen === all || nameOf(currency) === chosen);

  const coins = [all, ...names].map((id) => ({ id, title: id || st('dw_history_all_coins') }));
  const choose = () =>
    showChoice({ title: st('transfer_choose_coin'), items: coins, chosen, onChoose: setCoin });

  const stateNow = () => {
    // Must come first: during the first load there may be no history either, which would read as a
    // failure.
    if (mergeLoading) return RefreshState.HeaderRefreshing;
    if (!historyList) return RefreshState.Failure;
    // Also covers a failed refresh with earlier records, which stay visible below a notice.
    return RefreshState.Idle;
  };

  // A filter can't cause this, as a chosen name belongs to at least one record.
  if (shown?.length === 0)
    return (
      <EmptyComponent
        drawing="clock"
        text={st(kind === 'deposit' ? 'dw_history_no_deposit' : 'dw_history_no_withdrawal')}
        style={{ paddingTop: '40%', paddingHorizontal: 16 }}
      />
    );
  return (
    <RefreshFlatList
      data={shown ?? []}
      extraData={rows}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <OrderItemView record={item} coin={chainOf.get(item.currency)} />}
      refreshState={stateNow()}
      onHeaderRefresh={handleRefresh}
      onScroll={handleScroll}
      contentContainerStyle={{ paddingBottom: bottom + 24 }}
      ListHeaderComponent={
        <>
          {names.length > 1 && (
            <MenuButton text={chosen || st('dw_history_all_coins')} onPress={choose} style={filterPlace} />
          )}
          {Boolean(error && historyList) && <StaleNotice onRetry={handleRefresh} />}
        </>
      }
    />
  );
};

export const DepositHistoryList = () => <DWHistoryList kind="deposit" />;
export const WithdrawHistoryList = () => <DWHistoryList kind="withdraw" />;
