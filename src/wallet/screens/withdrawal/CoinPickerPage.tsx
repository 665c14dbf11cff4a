/*
 * Lets the user find and pick the coin to withdraw. The rows are reduced to one per coin, and this
 * single list feeds both the shortcut chips in the header and the lettered sections below it.
 * Tapping a chip or a row ends in the same `onChoose` callback. Balances come from a separate hook
 * and are joined to the rows by coin name, for display only.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { SheetTitle } from '@/component/sheet/SheetTitle';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { oneRowPerCoin } from '@/wallet/coins/chainCoins';
import { plainLetterSort } from '@/wallet/coins/letterSections';
import { CoinRow } from '@/wallet/screens/deposit/CoinRow';
import { SearchableLetterList } from '@/wallet/views/SearchableLetterList';
import { useDWCoinsBalance as useWithdrawableCoins } from '@/wallet/withdrawal/withdrawable';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/** Most frequently used coins, shown above the list. */
const frequentCoins = ['USDT', 'BTC', 'ETH', 'SOL', 'DOGE'];

interface Props {
  /** Each coin has one row per chain. */
  rows: readonly ChainCoin[];
  /**
   * Gets `coinName`, the identifier, rather than the `display_name` that the user sees. No chain
   * is passed along.
   */
  onChoose: (coin: string) => void;
}

const FrequentCoins = ({ coins, onChoose }: { coins: readonly ChainCoin[]; onChoose: Props['onChoose'] }) => {
  const style = useStyle(styles);
  // Walks the fixed names rather than `coins`, so the chips keep that order. A name without a
  // match yields `[]`, which `flatMap` drops: if only ETH and BTC are listed, the chips are BTC,
  // then ETH.
  const listedCoins = frequentCoins.flatMap((name) => coins.find(({ coinName }) => coinName === name) ?? []);
  return (
    <View style={style.chips}>
      {listedCoins.map(({ coinName, display_name }) => (
        <TouchableOpacity key={coinName} onPress={() => onChoose(coinName)} style={style.chip}>
          <IconCoinMarket target={coinName} size={20} />
          <Text style={style.name}>{display_name}</Text>
        </TouchableOpacity>
      ))}
    </View>
  );
};

/** Selects a coin to withdraw, with its balance. */
export const CoinPickerPage = ({ rows, onChoose }: Props) => {
  const st = useStr();
  const { balanceText } = useAmountFormatters();
  const [, balances] = useWithdrawableCoins();
  // Keyed by `base`, and read with `coinName` below. Until balances have arrived the map is empty,
  // so a row gets `undefined` as its state instead of a zero.
  const balanceByCoin = new Map(balances?.map(({ base, available }) => [base, balanceText(available, base)]));
  const coins = oneRowPerCoin(rows);
  // Sections follow the displayed name, while the search also gets `coinName` and `fullName`.
  const [sections] = plainLetterSort(coins, 'display_name');
  return (
    <View style={{ flex: 1 }}>
      <SheetTitle title={st('deposit_select_coin')} />
      <SearchableLetterList
        sections={sections}
        wordsOf={({ display_name, coinName, fullName }) => [display_name, coinName, fullName]}
        hint={st('deposit_search')}
        noneText={st('deposit_search_none')}
        header={<FrequentCoins coins={coins} onChoose={onChoose} />}
        renderRow={(row) => (
          <CoinRow
            item={row}
            state={balanceByCoin.get(row.coinName)}
            onPress={() => onChoose(row.coinName)}
          />
        )}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  // The padding at the end leaves space for the alphabet index.
  chips: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 8,
    paddingStart: 16,
    paddingEnd: 48,
    paddingVertical: 8,
  },
  chip: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 12,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  name: { ...font.body, fontWeight: '600', color: t.accent },
}));
