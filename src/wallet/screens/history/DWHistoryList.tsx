import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { appSheet } from '@/component/sheet/appSheet';
import { CheckItemSheet } from '@/component/sheet/CheckItemSheet';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { useDWCoins } from '../../coins/chainCoins';
import type { DWKind } from '../../coins/records';
import { useDWData } from '../../history/useDWData';
import { OrderItemView } from './OrderItemView';
import { StaleNotice } from './RecordList';

const all = '';

interface FilterProps {
  coins: readonly string[];
  coin: string;
  onChange: (coin: string) => void;
}

const CoinFilter = ({ coins, coin, onChange }: FilterProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const open = () =>
    appSheet.push({
      snapPoints: ['60%'],
      content: (
        <CheckItemSheet
          theme={theme}
          title={st('transfer_choose_coin')}
          itemList={[all, ...coins].map((id) => ({ id, title: id || st('dw_history_all_coins') }))}
          checkedId={coin}
          onCheck={({ id }) => {
            onChange(id);
            appSheet.dismiss();
          }}
          onClose={() => appSheet.dismiss()}
        />
      ),
    });
  return (
    <TouchableOpacity onPress={open} style={style.filter}>
      <Text style={style.filterText}>{coin || st('dw_history_all_coins')}</Text>
      <ChevronDown size={16} color={theme.secondary} />
    </TouchableOpacity>
  );
};

const DWHistoryList = ({ kind }: { kind: DWKind }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  const { historyList, mergeLoading, error, handleRefresh, handleScroll } = useDWData(kind);
  const [rows = []] = useDWCoins();
  const [chosen, setChosen] = useState(all);
  const chainOf = new Map(rows.map((row) => [row.currency, row]));
  const nameOf = (currency: string) => chainOf.get(currency)?.display_name ?? currency;
  const names = [...new Set(historyList?.map(({ currency }) => nameOf(currency)))].toSorted();
  const shown = historyList?.filter(({ currency }) => chosen === all || nameOf(currency) === chosen);

  const stateNow = () => {
    if (mergeLoading) return RefreshState.HeaderRefreshing;
    if (!historyList) return RefreshState.Failure;
    return RefreshState.Idle;
  };

  if (shown?.length === 0)
    return (
      <EmptyComponent
        text={st(kind === 'deposit' ? 'dw_history_no_deposit' : 'dw_history_no_withdrawal')}
        style={style.empty}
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
          {names.length > 1 && <CoinFilter coins={names} coin={chosen} onChange={setChosen} />}
          {Boolean(error && historyList) && <StaleNotice onRetry={handleRefresh} />}
        </>
      }
    />
  );
};

export const DepositHistoryList = () => <DWHistoryList kind="deposit" />;
export const WithdrawHistoryList = () => <DWHistoryList kind="withdraw" />;

const styles = createStyles((t) => ({
  empty: { paddingTop: '40%', paddingHorizontal: 16 },
  filter: {
    minHeight: 44,
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 16,
  },
  filterText: { fontSize: 14, lineHeight: 20, color: t.secondary },
}));
